// 星魂, a trait of armour: a light hit takes nothing from its wearer, and a heavy one no more than the heaviest light one.
#pragma once

#include <algorithm>

#include "combat/unit/variable_controller.h"
#include "store/record.h"
#include "store/run.h"

namespace starSoul {

inline constexpr int trait = 73;

inline bool guards(const VariableController& unit) {
  return std::ranges::find(unit.BodyTeXing, trait) != unit.BodyTeXing.end();
}
// Whoever comes in such armour.
inline bool protects(const Record& unit) { return GearRecord(unit.text("BODY")).integer("SKILL") == trait; }
// Whether hunger wears down what blows don't: only where wounds lower the greatest health.
inline bool starves(const Record& unit) { return run::rule(run::rules::wounds) == 1 && protects(unit); }
inline int limit(const VariableController& wearer) { return wearer.LV * 8 + 80; }
// What is left of a hit.
inline int left(const VariableController& wearer, int damage) { return damage > limit(wearer) ? limit(wearer) : 0; }

}  // namespace starSoul
