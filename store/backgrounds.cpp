// The wide pictures behind a screen: assets/painter/scenes.txt tells which landscape belongs to the words in their names.
#include "platform/pictures.h"

namespace {

const bool known = Pictures::addMakerEverywhere([](std::string_view path) -> std::optional<Emblem> {
  constexpr std::string_view folder = "JuDianBeiJing/";
  if (!path.starts_with(folder)) return std::nullopt;
  return emblemOf("scene", {path.substr(folder.size())});
});

}  // namespace
