// What a picture shows, part by part, as the text files under assets/painter/ tell it:
//
//   archer: gear=hood bust=leather held=bow back=quiver
//   sniper: archer gear=beret held=rifle
//   ~snow: color.main=#ffffff
//
// docs/pictures.md and people.txt explain it to designers.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/pictures/emblem.h"

using Look = std::map<std::string, std::string, std::less<>>;

class Looks {
 public:
  // The files, each read once.
  static const Looks& people();
  static const Looks& things();
  static const Looks& signs();
  static const Looks& effects();
  static const Looks& cells();

  // A fault names the file and the line.
  void read(std::string_view text, const std::string& file);
  bool has(std::string_view name) const { return lines_.contains(name); }
  // All parts of the words, from left to right. A word without a line gets what is told for parts of it.
  Look find(std::string_view words, int variant) const;

 private:
  void take(std::string_view words, uint32_t seed, Look& look) const;

  std::map<std::string, std::string, std::less<>> lines_;
  std::vector<std::pair<std::string, std::string>> hints_;  // "~snow", in the file's order
};
