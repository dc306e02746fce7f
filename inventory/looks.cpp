#include "inventory/looks.h"

#include <algorithm>
#include <cstdlib>
#include <utility>
#include <vector>

#include "platform/game.h"
#include "platform/utf8.h"
#include "store/formulas.h"
#include "store/piece.h"
#include "store/record.h"

Picture thingPicture(std::string_view name) {
  constexpr std::string_view nothing = "ZhuangBei/EQUIP/Null";
  return Game::current().pictures.find("ZhuangBei/EQUIP/" + std::string(name), nothing);
}

std::string onCard(const std::string& name) {
  constexpr int line = 15;  // in Latin letters, of which two are as wide as a character
  constexpr std::u32string_view wordEnds = U".-)之的";
  int width = 0;
  std::vector<std::pair<size_t, int>> breaks;  // where they are, and how wide the name is up to there
  char32_t before = 0;
  for (std::string_view rest = name; !rest.empty();) {
    const size_t at = name.size() - rest.size();
    const char32_t letter = takeCharacter(rest);
    const bool number = before >= U'0' && before <= U'9' && letter > 0xff;
    if (number || wordEnds.find(before) != wordEnds.npos) breaks.emplace_back(at, width);
    width += letter > 0xff ? 2 : 1;
    before = letter;
  }
  if (width <= line || breaks.empty()) return name;
  const auto fromMiddle = [&](const std::pair<size_t, int>& each) { return std::abs(width - 2 * each.second); };
  const size_t at = std::ranges::min_element(breaks, {}, fromMiddle)->first;
  return name.substr(0, at) + "\n" + name.substr(at);
}

Color itemColor(std::string_view quality) {
  if (quality == "高级") return {0, 255, 0};
  if (quality == "稀有") return {0, 0, 255};
  if (quality == "史诗") return {255, 235, 4};
  if (quality == "传承") return {255, 0, 0};
  if (quality == "神器") return Color::hsv(0.875f, 1, 1);
  return {};
}

size_t weaponIcon(std::string_view type) {
  constexpr std::array<std::string_view, 10> types = {"剑", "刀", "枪", "斧", "弓", "杖", "兵书", "", "重盾", "火器"};
  const auto found = std::ranges::find(types, type);
  return found == types.end() ? 7 : size_t(found - types.begin());
}

void showWeapon(const std::array<Ref<Object>, 11>& icons, std::string_view type) {
  const size_t icon = weaponIcon(type), own = icon < 8 ? icon : icon + 1, family = icon == 5 || icon == 6 ? 7 : 8;
  for (size_t k = 0; k < icons.size(); ++k)
    if (icons[k]) icons[k]->show(k == own || k == family);
}

std::string aboutHeirloom(std::string_view tag) {
  const GearRecord gear(tag);
  const auto [ATK, INT, DEF, MAC, CS, HP, MP, MOVE] =
      YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(tag, 0, static_cast<float>(accountCopy(tag).read().refine));
  const std::array<std::pair<const char*, int>, 8> numbers = {{{"物理攻击", ATK},
                                                               {"魔法攻击", INT},
                                                               {"物理防御", DEF},
                                                               {"魔法防御", MAC},
                                                               {"生命值", HP},
                                                               {"魔法值", MP},
                                                               {"暴击", CS},
                                                               {"移动", MOVE}}};
  std::string text = "<color=red>" + gear.name() + "</color>\n\r类型:" + gear.kind() + "(" + gear.type() +
                     ")\n\r品质:" + gear.quality();
  for (const auto& [label, number] : numbers) text += std::string("\n\r") + label + ":" + std::to_string(number);
  const int effect = gear.integer("SKILL");
  return effect == 0 ? text : text + "\n\r\n\r<color=red>" + std::string(traitText(effect)) + "</color>\r\n";
}
