// Ordinary equipment that fits a unit's type and level.
#pragma once

#include <string>
#include <string_view>

// Replaces the gear of recruits and enemies that is not precious: draws a tag from the type's ladder of tiers, by level
// or by dungeon floor. A type that it does not know gives "". Static members only; reads and writes nothing.
class ZhuangBeiGuanLi {
 public:
  static std::string HuoQuWuQi(std::string_view WuQiType, int RoleLv);
  static std::string HuoQuHuJia(std::string_view HuJiaType, int RoleLv);
  // Only a shield stays a shield: other accessories change to any kind that goes with the weapon.
  static std::string HuoQuShiPin(std::string_view ShiPinType, std::string_view WuQiType, int RoleLv);

  static std::string HuoQuWuQi_DiLao(std::string_view WuQiType, int CengShu);
  static std::string HuoQuHuJia_DiLao(std::string_view HuJiaType, int CengShu);
  static std::string HuoQuShiPin_DiLao(std::string_view ShiPinType, int CengShu);
};
