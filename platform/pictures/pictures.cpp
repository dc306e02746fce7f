#include "platform/pictures/pictures.h"

#include <sstream>

#include "platform/content.h"

namespace {

std::vector<Pictures::Maker>& makers() {
  static std::vector<Pictures::Maker> list;
  return list;
}

// "paint:kind/shape #main #accent sign"; the shape may have several words.
std::optional<Emblem> ordered(std::string_view path) {
  constexpr std::string_view mark = "paint:";
  if (!path.starts_with(mark)) return std::nullopt;
  std::istringstream words{std::string(path.substr(mark.size()))};
  Emblem emblem;
  std::getline(words >> std::ws, emblem.kind, '/');
  words >> emblem.shape;
  int colors = 0;
  for (std::string word; words >> word;) {
    if (const auto color = word[0] == '#' ? Color::parse(word) : std::nullopt) {
      (colors++ == 0 ? emblem.main : emblem.accent) = *color;
    } else if (colors == 0) {
      emblem.shape += ' ' + word;
    } else {
      emblem.sign = word;
    }
  }
  return emblem;
}

}  // namespace

const std::string& Picture::path() const {
  static const std::string none;
  return source_ ? source_->path : none;
}

bool Pictures::addMaker(Maker maker) {
  makers().push_back(std::move(maker));
  return true;
}

Picture Pictures::find(std::string_view path) {
  if (path.empty()) return {};
  std::string key = inSmallLetters(path);
  if (const auto known = known_.find(key); known != known_.end()) return Picture(known->second.get());

  if (!listed_) {
    listed_ = true;
    files_ = contentFiles("assets", {".png", ".jpg", ".jpeg"});
  }
  PictureSource source{std::string(path), {}, {}, {}};
  if (const auto file = files_.find(key); file != files_.end()) {
    source.file = file->second;
  } else {
    std::optional<Emblem> emblem = ordered(path);
    for (auto maker = makers().begin(); !emblem && maker != makers().end(); ++maker) emblem = (*maker)(path);
    // Nothing is remembered about a path that names nothing: the record that it waits for may still come.
    if (!emblem) return {};
    source.emblem = std::move(*emblem);
  }
  return Picture((known_[std::move(key)] = std::make_unique<PictureSource>(std::move(source))).get());
}

Picture Pictures::find(std::string_view path, std::string_view otherwise) {
  const Picture first = find(path);
  return first ? first : find(otherwise);
}

Picture Pictures::add(Bitmap pixels) {
  added_.push_back(std::make_unique<PictureSource>());
  added_.back()->pixels = std::move(pixels);
  return Picture(added_.back().get());
}
