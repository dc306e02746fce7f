// How health, mana and tactic points come back.
#include <algorithm>

#include "combat/triggers/triggers.h"
#include "combat/verbs.h"

using namespace verbs;

// Returns how much fitted.
int PlayerHealth::restore(int amount) {
  const int restored = std::max(0, std::min(amount, missingHealth(unit())));
  CurrentHp += restored;
  return restored;
}

void PlayerHealth::DamageA(int damage) {
  if (damage <= 0 || unit().fallen()) return;
  const int restored = restore(HuiFuLiangPanDuan(partOf(damage, unit().HpHuiFuXiaoGuo), true));
  battlefield().showRestored(unit(), restored, shown::plain);
  unit().countDeed(0, restored, 0);
  battlefield().unitChanged(unit());
  battlefield().unitLabel(unit(), true);
  battlefield().JunLiGengXin(0, nullptr);
}

void PlayerHealth::DamageA(int damage, bool, bool, bool ExpHuoQu, Ref<Object> AttackPlayer) {
  if (damage <= 0 || !AttackPlayer) return;
  AttackPlayerVariableController = AttackPlayer->get<VariableController>();
  VariableController& healer = *AttackPlayerVariableController;
  const int restored = restore(HuiFuLiangPanDuan(partOf(damage, unit().HpHuiFuXiaoGuo), false));
  battlefield().showRestored(unit(), restored, shown::plain);
  healer.countDeed(0, restored, 0);
  if (ExpHuoQu) {
    const int ahead = healer.LV - unit().LV;
    int experience = ahead >= 3 ? 1 : ahead <= -3 ? rng().between(10, 14) : rng().between(5, 9);
    healer.EXP = saturatingAdd(healer.EXP, experience);
    if (&healer == &unit()) {  // a little more for oneself, and only that is shown
      experience = 1;
      healer.EXP = saturatingAdd(healer.EXP, experience);
    }
    battlefield().showNumber(healer, experience, shown::experience, false);
    healer.ExpUp();
  }
  battlefield().unitChanged(healer);
  battlefield().unitLabel(unit(), true);
  battlefield().JunLiGengXin(0, nullptr);
}

int PlayerHealth::HuiFuLiangPanDuan(int HuiFuLiang, bool ZhiJieHuiFu) {
  VariableController& own = unit();
  VariableController* healer = ZhiJieHuiFu ? nullptr : AttackPlayerVariableController.get();
  CombatEvent event{.attacker = healer, .target = &own, .damage = HuiFuLiang};
  const auto run = [&event](Kind kind, Holder holder, int id) {
    Triggers::run(Occasion::healed, kind, holder, id, event);
  };
  for (int slot = 0; slot < 6; ++slot) {
    if (healer) run(Kind::passive, Holder::attacker, healer->BeiDongSkill_Tag[slot]);
    run(Kind::passive, Holder::target, own.BeiDongSkill_Tag[slot]);
  }
  for (int place = 0; place < VariableController::traitPlaces; ++place) {
    if (healer) run(Kind::trait, Holder::attacker, healer->trait(place));
    run(Kind::trait, Holder::target, own.trait(place));
  }
  return own.has(Status::cursed) ? partOf(event.damage, 0.5f) : event.damage;
}

void PlayerHealth::DamageB(int damage) {
  if (unit().fallen()) return;
  const int changed = std::min(damage, MaxMp - CurrentMp);
  CurrentMp = std::clamp(saturatingAdd(CurrentMp, damage), 0, std::max(MaxMp, 0));
  battlefield().showRestored(unit(), changed, shown::mana);
  battlefield().unitLabel(unit(), true);
}

void PlayerHealth::DamageB(int damage, bool, bool, Ref<Object>) { DamageB(damage); }

void PlayerHealth::MeiHuiHeZhuangTaiHuiFu(int hphuifu, int mphuifu, int zhanshudianHuiFu) {
  if (unit().has(Status::cursed)) hphuifu = partOf(hphuifu, 0.5f);
  CurrentHp = std::min(MaxHp, saturatingAdd(CurrentHp, hphuifu));
  CurrentMp = std::min(MaxMp, saturatingAdd(CurrentMp, mphuifu));
  if (hphuifu > 0) battlefield().showRestored(unit(), hphuifu, shown::plain);
  if (mphuifu > 0) battlefield().showRestored(unit(), mphuifu, shown::mana);
  if (zhanshudianHuiFu > 0)
    CurrentZhanShuDian = std::min(MaxZhanShuDian, saturatingAdd(CurrentZhanShuDian, zhanshudianHuiFu));
  if (hphuifu > 0) battlefield().JunLiGengXin(0, nullptr);
}
