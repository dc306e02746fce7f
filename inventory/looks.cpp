#include "inventory/looks.h"

#include "platform/game.h"
#include "platform/utf8.h"

Picture thingPicture(std::string_view name) {
  constexpr std::string_view nothing = "ZhuangBei/EQUIP/Null";
  return Game::current().pictures.find("ZhuangBei/EQUIP/" + std::string(name), nothing);
}

std::string onCard(const std::string& name) {
  std::string_view rest = name;
  size_t characters = 0, four = 0;
  for (; !rest.empty(); takeCharacter(rest))
    if (characters++ == 4) four = name.size() - rest.size();
  return characters <= 7 ? name : name.substr(0, four) + "\n" + name.substr(four);
}

Color itemColor(std::string_view quality) {
  if (quality == "高级") return {0, 255, 0};
  if (quality == "稀有") return {0, 0, 255};
  if (quality == "史诗") return {255, 235, 4};
  if (quality == "传承") return {255, 0, 0};
  if (quality == "神器") return Color::hsv(0.875f, 1, 1);
  return {};
}
