#include "combat/skill/effects/effects.h"

#include <stdexcept>
#include <string>
#include <unordered_map>

namespace {

std::unordered_map<std::string_view, Effect>& table() {
  static std::unordered_map<std::string_view, Effect> rows;
  return rows;
}

}  // namespace

Effects::Effects(std::initializer_list<Effect> rows) {
  for (const Effect& row : rows)
    if (!table().emplace(row.name, row).second) throw std::logic_error("two effects called " + std::string(row.name));
}

const Effect& Effects::find(std::string_view name) {
  static constexpr Effect none;
  const auto found = table().find(name);
  return found == table().end() ? none : found->second;
}

void SkillAnimation::FuDaiZhuangTai(VariableController& variableController, const std::string& stateTag, int CengShu,
                                    int JiLv) {
  if (const auto act = Effects::find(stateTag).strikes; act && hasCaster()) {
    Cast cast{*this, caster(), variableController, CengShu, JiLv};
    act(cast);
  }
  KeFouBaoZha = BaoZhaChuFaQianTi == 0 || variableController._state[BaoZhaChuFaQianTi] > 0;
}

namespace effects {

void leap(Cast& on) {
  const Vec2 target = on.target.place();
  grid::put(on.caster, target + Vec2{target.x >= on.caster.place().x ? -grid::cell : grid::cell, 0});
}

bool guard(VariableController& unit, int points, int limit) {
  if (unit.health().HuDun >= limit) return false;
  verbs::shield(unit, points);
  return true;
}

}  // namespace effects
