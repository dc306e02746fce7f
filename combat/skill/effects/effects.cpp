#include "combat/skill/effects/effects.h"

#include <stdexcept>
#include <string>
#include <unordered_map>

namespace {

std::unordered_map<std::string_view, Effects::Act>& table() {
  static std::unordered_map<std::string_view, Effects::Act> rows;
  return rows;
}

}  // namespace

Effects::Effects(std::initializer_list<std::pair<std::string_view, Act>> rows) {
  for (const auto& [name, act] : rows)
    if (!table().emplace(name, act).second) throw std::logic_error("two effects called " + std::string(name));
}

Effects::Act Effects::find(std::string_view name) {
  const auto found = table().find(name);
  return found == table().end() ? nullptr : found->second;
}

void SkillAnimation::FuDaiZhuangTai(VariableController& variableController, const std::string& stateTag, int CengShu,
                                    int JiLv) {
  if (const Effects::Act act = Effects::find(stateTag); act && hasCaster()) {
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
