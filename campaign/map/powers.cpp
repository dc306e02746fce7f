#include "campaign/map/powers.h"

#include <utility>

#include "platform/game.h"
#include "platform/utf8.h"
#include "store/run.h"

namespace {

// What the painter draws for a terrain; assets/painter/shapes/map.txt has the shapes. Open ground says nothing of what
// stands on it.
std::string_view shapeOf(std::string_view look) {
  static constexpr std::pair<std::string_view, std::string_view> shapes[] = {
      {"城", "castle"},      {"吸血鬼城", "castle"}, {"军营", "barracks"},    {"兵营", "barracks"}, {"碉堡", "bunker"},
      {"瞭望塔", "tower"},   {"据点", "outpost"},    {"农场", "farm"},        {"森林", "forest"},   {"樱花之地", "blossom"},
      {"山地", "mountain"},  {"野战_草地", "plain"}, {"野战_荒地", "waste"},  {"斗技场", "arena"},  {"竞技场", "arena"},
      {"关隘", "pass"},      {"浅海", "harbour"},    {"深海", "harbour"},     {"试练塔", "pagoda"}};
  for (const auto& [terrain, shape] : shapes)
    if (terrain == look) return shape;
  return look;
}

}  // namespace

Color powers::colorOf(const std::string& power) {
  const Theme& theme = Game::current().theme;
  if (power == run::ourPower().get()) return theme.color("ours");
  const auto found = theme.colors.find(power);
  return found != theme.colors.end() ? found->second : theme.color("nobody");
}

Picture powers::flagOf(const std::string& power) {
  std::string_view name = power;
  if (name.ends_with("叛军")) name = "叛军";  // before it stands whom they left, and these have their own flag
  if (name == "赵宇军") name = "宇军";  // the prince against his brother, whose flag says 赵
  const std::string sign = name.empty() ? "" : utf8(takeCharacter(name));
  return Game::current().pictures.find("paint:banner/plain " + colorOf(power).hex() + " #e3b654 " + sign);
}

Picture powers::placeOf(const std::string& power, std::string_view look) {
  const std::string shape(shapeOf(look));
  return Game::current().pictures.find("paint:item/map-" + shape + " " + colorOf(power).hex() + " #e3b654");
}
