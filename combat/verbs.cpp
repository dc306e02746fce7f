#include "combat/verbs.h"

#include <algorithm>
#include <utility>

#include "platform/game.h"
#include "store/bands.h"

namespace verbs {

void moveAgain(VariableController& unit, int cells) {
  unit.Locomoyivity = unit.IsMove ? std::max<int>(unit.Locomoyivity, cells) : cells;
  unit.IsMove = true;
}

bool actAgain(VariableController& unit) {
  if (unit.XingDongCiShu < 1 || unit.IsFire) return false;
  --unit.XingDongCiShu;
  unit.IsFire = true;
  return true;
}

bool actOn(VariableController& unit, Word::Id notice) {
  const bool again = actAgain(unit);
  if (again) word(unit, notice);
  return again;
}

bool actFreely(VariableController& unit) {
  if (std::exchange(unit.IsFire, true)) return false;
  word(unit, Word::actsAgain);
  return true;
}

bool moveOn(VariableController& unit, int cells, Word::Id notice) {
  // Whoever has gone his way, and was already given a few cells more, still gets the better of the two.
  if (unit.IsMove && (unit.YiDongJuLi == 0 || unit.Locomoyivity >= cells)) return false;
  moveAgain(unit, cells);
  if (notice != Word::none) word(unit, notice);
  return true;
}

void ready(VariableController& unit) {
  unit.IsFire = true;
  moveAgain(unit, unit.ChuShi_Locomoyivity);
}

bool isReady(const VariableController& unit) {
  return unit.IsFire && unit.IsMove && unit.Locomoyivity >= unit.ChuShi_Locomoyivity;
}

void comeAlong(VariableController& unit) {
  unit.ShiFouWeiZhongLiDanWei = false;
  setStatus(unit, Status::watching, 0);
  status(unit, Status::charmed, -10);  // it would turn him against his new friends
  unit.LinShiFuJiaZhuangTai[Flag::charmedAway] = false;
}

int slotOf(const VariableController& unit, int skill) {
  return firstSlot(unit.bondSlot, [&](int slot) { return unit.SkillTag[slot] == skill; });
}

bool setCooldown(VariableController& unit, int skill, int turns) {
  const int slot = slotOf(unit, skill);
  if (slot >= 0) unit.SkillCD[slot] = turns;
  return slot >= 0;
}

void clink() { battlefield().playSound(Game::current().looks.below(0, 100) < 51 ? 24 : 17, 1); }

void changeDamage(VariableController& unit, float amount) {
  gain(unit, {.damage = amount});
}

void changeGuard(VariableController& unit, float amount) {
  gain(unit, {.physicalGuard = amount, .magicGuard = amount});
}

void changeStrength(VariableController& unit, int attack, int mind) {
  gain(unit, {.ATK = attack, .INT = mind});
}

}  // namespace verbs
