#include "inventory/looks.h"

#include <string>

#include "platform/game.h"

Picture thingPicture(std::string_view name) {
  constexpr std::string_view nothing = "ZhuangBei/EQUIP/Null";
  return Game::current().pictures.find("ZhuangBei/EQUIP/" + std::string(name), nothing);
}

Color itemColor(std::string_view quality) {
  if (quality == "高级") return {0, 255, 0};
  if (quality == "稀有") return {0, 0, 255};
  if (quality == "史诗") return {255, 235, 4};
  if (quality == "传承") return {255, 0, 0};
  if (quality == "神器") return Color::hsv(0.875f, 1, 1);
  return {};
}
