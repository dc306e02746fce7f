// How health, mana and tactic points come back.
#include <algorithm>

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
  if (unit().players()) unit().countDeed(0, restored, 0);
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
  if (healer.players()) healer.countDeed(0, restored, 0);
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
  const VariableController* healer = ZhiJieHuiFu ? nullptr : AttackPlayerVariableController.get();
  const auto holds = [](const VariableController* who, int slot, int passive) {
    return who && who->BeiDongSkill_Tag[slot] == passive;
  };
  const auto trait = [](const VariableController* who, size_t k) {
    return who && k < who->ZhuangBeiTeXing.size() ? who->ZhuangBeiTeXing[k] : 0;
  };
  int amount = HuiFuLiang;
  for (int slot = 0; slot < 6; ++slot) {
    if (holds(healer, slot, 128) || holds(healer, slot, 79)) {
      cleanse(own, 2);
      if (holds(healer, slot, 128)) word(own, Word::purified);
    }
    if (holds(healer, slot, 32)) amount = partOf(amount, 1.5f);
    // Buildings and engines are mended, not healed.
    for (const int dead : {147, 148, 150, 151, 220, 224}) {
      if (amount < 1 || !holds(&own, slot, dead)) continue;
      word(own, Word::noHealing);
      amount = 0;
    }
  }
  const auto held = [&own] { return own.hasAny({Status::stunned, Status::frozen, Status::rooted, Status::charmed}); };
  for (size_t k = 0; k < 15; ++k) {
    if (trait(healer, k) == 71) {
      const bool before = held();
      cleanse(own, 2);
      if (before && !held()) ready(own);
      word(own, Word::purified);
      amount = partOf(amount, 1.2f);
    }
    if (trait(&own, k) == 196) amount = partOf(amount, 0.5f);
    if (trait(&own, k) == 65) {
      word(own, Word::moreHealing);
      amount = partOf(amount, 2);
    }
  }
  return own.has(Status::cursed) ? partOf(amount, 0.5f) : amount;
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
