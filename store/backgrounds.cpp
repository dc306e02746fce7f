// What the painter draws for the wide pictures behind a screen, by the words in their names.
#include <utility>

#include "platform/pictures.h"

namespace {

std::optional<Emblem> background(std::string_view path) {
  constexpr std::string_view folder = "JuDianBeiJing/";
  if (!path.starts_with(folder)) return std::nullopt;
  static constexpr std::pair<std::string_view, const char*> words[] = {
      {"地牢", "dungeon"}, {"城堡", "castle"}, {"雪", "snow"}, {"沙", "desert"},
      {"森林", "forest"},  {"夜", "night"},    {"营", "camp"}, {"城", "town"},
  };
  Emblem emblem;
  emblem.kind = "scene";
  emblem.shape = "fields";
  for (const auto& [word, shape] : words) {
    if (path.find(word) != std::string_view::npos) {
      emblem.shape = shape;
      break;
    }
  }
  return emblem;
}

const bool known = Pictures::addMakerEverywhere(background);

}  // namespace
