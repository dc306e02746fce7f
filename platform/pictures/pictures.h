// Pictures by path. A file under assets/ comes first; where there is none, the painter draws what the path names.
// Scene files may order a picture from the painter directly: "paint:item/sword", with colours and a sign if they like:
// "paint:item/sword #aabbcc #ddeeff 剑".
#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/pictures/bitmap.h"
#include "platform/pictures/emblem.h"

// What stands behind a picture: a file, an emblem for the painter, or its pixels.
struct PictureSource {
  std::string path;  // as it was first asked for
  std::filesystem::path file;
  Emblem emblem;                 // counts when file is empty
  std::optional<Bitmap> pixels;  // of a picture that came from elsewhere

  // The colour of one that has no other: "paint:mark/flat #aabbcc".
  std::optional<Color> plain() const {
    const bool is = emblem.shape == "flat" && emblem.kind == "mark" && file.empty() && !pixels;
    return is ? std::optional(emblem.main) : std::nullopt;
  }
};

// A picture that can be drawn, or none. Cheap to copy and compare.
class Picture {
 public:
  Picture() = default;
  explicit Picture(const PictureSource* source) : source_(source) {}
  explicit operator bool() const { return source_ != nullptr; }
  friend bool operator==(Picture a, Picture b) = default;
  const PictureSource* source() const { return source_; }
  const std::string& path() const;  // "" for none

 private:
  const PictureSource* source_ = nullptr;
};

class Pictures {
 public:
  // Says what to paint for a path without a file ("TouXiang/<name>"), or nothing when the path names nothing.
  using Maker = std::function<std::optional<Emblem>(std::string_view path)>;

  // Without regard to letter case; reads as none when there is neither a file nor anything to paint.
  Picture find(std::string_view path);
  // The first that exists, for a path and its fallbacks.
  Picture find(std::string_view path, std::string_view otherwise);
  // A picture that came from elsewhere.
  Picture add(Bitmap pixels);
  // For every game of this program; returns true, so that a source file can do it before the program begins:
  //   static const bool known = Pictures::addMaker(...);
  static bool addMaker(Maker maker);

 private:
  bool listed_ = false;
  std::unordered_map<std::string, std::filesystem::path> files_;  // by path in small letters, without the ending
  std::unordered_map<std::string, std::unique_ptr<PictureSource>> known_;
  std::vector<std::unique_ptr<PictureSource>> added_;
};
