// What the statuses of both units and the effect make of a hit before its damage is worked out. The order of the rules
// matters; each may change the hit-local rate, the power, or whether the hit lands at all.
#include <algorithm>

#include "combat/skill/effects/effects.h"
#include "store/record.h"

using namespace verbs;

namespace {

int luck99() { return rng().between(1, 99); }

}  // namespace

// The skill has no effect any more, not even on units that it touches later.
void SkillAnimation::dodge(VariableController& target) {
  _state.clear();
  ShanBi = true;
  word(target, Word::dodged);
}

bool SkillAnimation::applyRules(VariableController& attacker, VariableController& target, bool critical) {
  VariableController& touched = *MuBiaoCollider->object().get<VariableController>();
  float& rate = ShangHaiZengJiaLv;
  const bool physical = ScopeKind == DamageKind::physical;
  if (target.has(Status::thorny) && physical && !target.numb() && !target.has(Status::afraid)) {
    rate -= 0.3f;
    FuJiaShangHai(attacker, Scope / 2);
    word(target, Word::thorns);
  }
  if (const auto act = Effects::find(_state).aims) {
    Cast cast{*this, attacker, target, _stateNumber, _stateProbability, critical};
    act(cast);
    critical = cast.critical;
  }
  if (LiuXueShangHaiJiaShen) {
    rate += LiuXueShangHaiJiaShenShuZhi * static_cast<float>(target._state[Status::bleeding]);
    word(target, Word::deeperWounds);
  }
  if (std::exchange(attacker.LinShiFuJiaZhuangTai[Flag::drunk], false) && critical) rate += 3;
  if (target.LinShiFuJiaZhuangTai[Flag::fateShared]) {  // all of its side bear the blow together
    const Units all = foesNow(attacker);
    const int share = all.empty() ? 0 : Scope / static_cast<int>(all.size());
    each(all, [share](VariableController& unit) { hurt(unit, share, shown::shared); });
    Scope = CurrentScope = 0;
  }
  if (target.has(Status::watching) &&
      !QuanTuSkill) {  // whoever watched and waited is roused, and with it the whole camp
    setStatus(target, Status::watching, 0);
    battlefield().alarm();
    for (const Ref<VariableController>& unit : findAll<VariableController>())
      if (unit->side() == "Enemy" && unit->has(Status::watching)) setStatus(*unit, Status::watching, 0);
  }
  if (attacker.has(Status::empowered)) {
    rate += 0.2f;
    status(attacker, Status::empowered, -1);
  }
  if (target.has(Status::shocked)) {
    FuJiaShangHai(target, partOf(attacker.INT, 0.2f), "需要平衡");
    word(target, Word::shocked);
  }
  if (target.has(Status::immune) || target.has(Status::invincible)) {
    _state.clear();
    ShanBi = true;
    if (target.has(Status::immune)) --target._state[Status::immune];
    word(target, Word::unharmed);
  }
  if (target.has(Status::slowed)) rate += 0.3f;
  if (attacker.has(Status::binding) && leads() && GJNumber < 1) {
    status(target, Status::rooted, 2);
    status(attacker, Status::binding, -10);
  }
  if (charmed > 0) status(target, Status::charmed, -charmed);  // but not the charm that came with this hit
  if (target.has(Status::asleep)) status(target, Status::asleep, -99);
  if (target.has(Status::parrying) && ScopeKind == DamageKind::physical && !target.numb()) {
    FanJi = FanJi_Skill = false;
    if (distance(target.place(), attacker.place()) <= grid::cell) FuJiaShangHai(attacker, target.ATK);
    ShanBi = true;
    word(target, Word::parried);
    target._state[Status::parrying] = 0;
    grid::put(target, grid::behind(target, attacker.place()));
    status(target, Status::parrying, 0);
  }
  if (target.has(Status::focused)) {
    status(target, Status::focused, -1);
    if (luck99() > 65) dodge(target);
  }
  if (target.has(Status::evasive)) {
    if (luck99() > 50) dodge(target);
    status(target, Status::evasive, -1);
  }
  if (target.ShiFouZaiCaoCong && luck99() > 70) dodge(target);
  if (target.has(Status::behindShield) && ScopeKind == DamageKind::physical && !WuShiDunPai) {
    if (luck99() > 50) {
      rate -= 0.6f;
      word(target, Word::shieldHolds);
    }
    status(target, Status::behindShield, -1);
  }
  if (target.has(Status::blocking) && ScopeKind == DamageKind::physical) {
    rate -= 0.8f;
    status(target, Status::blocking, -1);
    word(touched, Word::blocked);
  }
  if (target.has(Status::covered)) {
    rate -= 0.25f;
    status(target, Status::covered, -1);
    word(touched, Word::covered);
  }
  if (target.has(Status::vulnerable)) rate += 0.3f;
  if (target.has(Status::undying)) {  // undead: only magic breaks it
    if (ScopeKind == DamageKind::magic) {
      status(target, Status::undying, -99);
      std::ranges::replace(target.BeiDongSkill_Tag, 139, 0);  // 不死之身
      word(target, Word::undyingBroken);
    } else {
      Scope = CurrentScope = 0;
      ShanBi = true;
      word(target, Word::immune);
    }
  }
  const std::string& type = SkillRecord(JueSeJiNeng).text("SKILLTYPE");
  if (attacker.LinShiFuJiaZhuangTai[Flag::trueAim] && (type == "弓" || type == "火器")) {
    rate += 0.5f;
    word(target, Word::trueAim);
    attacker.LinShiFuJiaZhuangTai[Flag::trueAim] = false;
  }
  // Whoever waited at ease turns the strength of a foe against it.
  if (std::exchange(attacker.LinShiFuJiaZhuangTai[Flag::rested], false))
    FuJiaShangHai(target, partOf(target.ATK, 0.8f));
  return critical;
}
