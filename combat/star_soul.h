// 星魂, a trait of armour: a light hit takes nothing from its wearer, and a heavy one no more than the heaviest light one.
#pragma once

#include <algorithm>

#include "combat/unit/variable_controller.h"

namespace starSoul {

inline constexpr int trait = 73;

inline bool guards(const VariableController& unit) {
  return std::ranges::find(unit.BodyTeXing, trait) != unit.BodyTeXing.end();
}
inline int limit(const VariableController& wearer) { return wearer.LV * 8 + 80; }
// What is left of a hit.
inline int left(const VariableController& wearer, int damage) { return damage > limit(wearer) ? limit(wearer) : 0; }

}  // namespace starSoul
