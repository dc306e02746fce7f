// What the statuses of both units, and a few skills by name, make of a hit before its damage is worked out. The order
// of the rules matters; each may change the hit-local rate, the power, or whether the hit lands at all.
#include <algorithm>

#include "combat/field/lasting.h"
#include "combat/grid.h"
#include "combat/skill/skill_animation.h"
#include "combat/verbs.h"
#include "store/record.h"

using namespace verbs;

namespace {

int luck99() { return rng().between(1, 99); }

}  // namespace

// The skill has no effect any more, not even on units that it touches later.
void SkillAnimation::dodge(VariableController& target) {
  _state.clear();
  ShanBi = true;
  word(target, 7);
}

// The first rules are those of skills with a name. Returns whether the hit is still critical.
static bool namedSkill(SkillAnimation& shot, VariableController& attacker, VariableController& target, bool critical) {
  const std::string& name = shot._state;
  const float hits = static_cast<float>(shot.MingZhongShuLiang);
  if (name == "电龙飞枪") {
    if (target.DEF < target.MAC) shot.ScopeKind = 0;
    status(target, 0, 2, 30);
  } else if (name == "秘境之触") {
    status(attacker, 5, 3);
    shot.ShangHaiZengJiaLv -= 0.1f * hits;
    if (target.has(24)) {
      shot.FuJiaShangHai(target, partOf(attacker.ATK, 0.3f));
      if (roll() < 8 * target._state[24] && !target.health()._ifBoss) {
        word(target, 120);
        shot.FuJiaShangHai(target, target.health().MaxHp);
      }
    }
    lasting::lay(battlefield().jiNengGuanLi.lasting(4), shot.MuBiaoCollider->object().worldPlace(), nullptr, 3,
                 rng().below(whole(shot.Scope * 0.1), whole(shot.Scope * 0.2)));
  } else if (name == "暗月邪光斩") {
    return false;
  } else if (name == "飞索横灭") {
    shot.ShangHaiZengJiaLv += 0.1f * hits;
  } else if (name == "火力压制") {
    shot.ShangHaiZengJiaLv += rng().between(-0.7f, 0.0f);
    if (shot.MingZhongShuLiang > 2) {
      status(target, 0, 1, 20);
      status(target, 19, 1, 20);
    }
  }
  return critical;
}

bool SkillAnimation::applyRules(VariableController& attacker, VariableController& target, bool critical) {
  VariableController& touched = *MuBiaoCollider->object().get<VariableController>();
  float& rate = ShangHaiZengJiaLv;
  const bool physical = ScopeKind == 0;
  if (target.has(7) && physical && !target.has(0) && !target.has(1) && !target.has(24) && !target.has(19)) {
    rate -= 0.3f;
    FuJiaShangHai(attacker, Scope / 2);
    word(target, 8);
  }
  critical = namedSkill(*this, attacker, target, critical);
  if (LiuXueShangHaiJiaShen) {
    rate += LiuXueShangHaiJiaShenShuZhi * static_cast<float>(target._state[5]);
    word(target, 25);
  }
  if (std::exchange(attacker.LinShiFuJiaZhuangTai[0], false) && critical) rate += 3;
  if (target.LinShiFuJiaZhuangTai[28]) {  // all of its side bear the blow together
    const Units all = battlefield().healths(!attacker.players());
    const int share = all.empty() ? 0 : Scope / static_cast<int>(all.size());
    each(all, [share](VariableController& unit) { hurt(unit, share, shown::shared); });
    Scope = CurrentScope = 0;
  }
  if (target.has(14) && !QuanTuSkill) {  // whoever watched and waited is roused, and with it the whole camp
    setStatus(target, 14, 0);
    battlefield().alarm();
    for (const Ref<VariableController>& unit : findAll<VariableController>())
      if (unit->side() == "Enemy" && unit->has(14)) setStatus(*unit, 14, 0);
  }
  if (attacker.has(33)) {
    rate += 0.2f;
    status(attacker, 33, -1);
  }
  if (target.has(32)) {
    FuJiaShangHai(target, partOf(attacker.INT, 0.2f), "需要平衡");
    word(target, 95);
  }
  if (target.has(30) || target.has(58)) {  // immune, or invincible
    _state.clear();
    ShanBi = true;
    if (target.has(30)) --target._state[30];
    word(target, 74);
  }
  if (target.has(29)) rate += 0.3f;
  if (attacker.has(31) && Noumenon && GJNumber < 1) {
    status(target, 4, 2);
    status(attacker, 31, -10);
  }
  for (const int woken : {24, 42})
    if (target.has(woken)) status(target, woken, -99);
  if (target.has(17) && ScopeKind == 0 && !target.has(0) && !target.has(1) && !target.has(24)) {
    FanJi = FanJi_Skill = false;
    if (distance(target.place(), attacker.place()) <= grid::cell) FuJiaShangHai(attacker, target.ATK);
    ShanBi = true;
    word(target, 9);
    // It slips past the attacker, toward the side from which the blow came.
    const Vec2 place = target.place(), from = attacker.place();
    Vec2 aside{place.x > from.x ? -grid::cell : grid::cell, 0};
    if (place.x == from.x) aside = {0, place.y > from.y ? grid::cell : -grid::cell};
    target._state[17] = 0;
    grid::put(target, place + aside);
    status(target, 17, 0);
  }
  if (target.has(8)) {
    status(target, 8, -1);
    if (luck99() > 65) dodge(target);
  }
  if (target.has(43)) {
    if (luck99() > 50) dodge(target);
    status(target, 43, -1);
  }
  if (target.ShiFouZaiCaoCong && luck99() > 70) dodge(target);
  if (target.has(49) && ScopeKind == 0 && !WuShiDunPai) {
    if (luck99() > 50) {
      rate -= 0.6f;
      word(target, 2);
    }
    status(target, 49, -1);
  }
  if (target.has(16) && ScopeKind == 0) {
    rate -= 0.8f;
    status(target, 16, -1);
    word(touched, 5);
  }
  if (target.has(52)) {
    rate -= 0.25f;
    status(target, 52, -1);
    word(touched, 237);
  }
  if (target.has(40)) rate += 0.3f;
  if (target.has(34)) {  // undead: only magic breaks it
    if (ScopeKind == 1) {
      status(target, 34, -99);
      std::ranges::replace(target.BeiDongSkill_Tag, 139, 0);
      word(target, 106);
    } else {
      Scope = CurrentScope = 0;
      ShanBi = true;
      word(target, 55);
    }
  }
  const std::string& type = SkillRecord(JueSeJiNeng).text("SKILLTYPE");
  if (attacker.LinShiFuJiaZhuangTai[13] && (type == "弓" || type == "火器")) {
    rate += 0.5f;
    word(target, 140);
    attacker.LinShiFuJiaZhuangTai[13] = false;
  }
  // Whoever waited at ease turns the strength of a foe against it.
  if (std::exchange(attacker.LinShiFuJiaZhuangTai[27], false)) FuJiaShangHai(target, partOf(target.ATK, 0.8f));
  return critical;
}
