#include "combat/unit/bonuses.h"

#include <algorithm>

#include "combat/unit/variable_controller.h"
#include "platform/numbers.h"

namespace {

void add(VariableController& unit, const Bonus& bonus, int sign) {
  unit.ATK = saturatingAdd(unit.ATK, sign * bonus.ATK);
  unit.INT = saturatingAdd(unit.INT, sign * bonus.INT);
  unit.DEF = saturatingAdd(unit.DEF, sign * bonus.DEF);
  unit.MAC = saturatingAdd(unit.MAC, sign * bonus.MAC);
  unit.BaoJi += sign * bonus.BaoJi;
  unit.ShangHaiZengJiaLv += static_cast<float>(sign) * bonus.damage;
  unit.WuShangJianMianLv += static_cast<float>(sign) * bonus.physicalGuard;
  unit.FaShangJianMianLv += static_cast<float>(sign) * bonus.magicGuard;
  unit._BaoJiShangHaiJiaCheng += static_cast<float>(sign) * bonus.critical;
  unit._DiaoBaoLv += static_cast<float>(sign) * bonus.drops;
  unit._ZhuangTaiDiKang += sign * bonus.resistance;
  for (size_t slot = 0; slot < bonus.reach.size(); ++slot) unit.AttackRange[slot] += sign * bonus.reach[slot];
  if (bonus.ATK != 0 || bonus.INT != 0 || bonus.damage != 0) unit.ShuaXinJiNengShangHai();
}

}  // namespace

const Bonus* Bonuses::find(Giver giver) const {
  const auto found = std::ranges::find(entries_, giver, &Entry::giver);
  return found == entries_.end() ? nullptr : &found->bonus;
}

void Bonuses::give(VariableController& unit, Giver giver, const Bonus& bonus) {
  takeBack(unit, giver);
  giveMore(unit, giver, bonus);
}

void Bonuses::giveMore(VariableController& unit, Giver giver, const Bonus& bonus) {
  entries_.push_back({giver, bonus});
  add(unit, bonus, 1);
}

void Bonuses::takeBack(VariableController& unit, Giver giver) {
  std::vector<Entry> old;
  std::ranges::copy_if(entries_, std::back_inserter(old), [giver](const Entry& entry) { return entry.giver == giver; });
  forget(giver);
  for (const Entry& entry : old) add(unit, entry.bonus, -1);
}

void Bonuses::forget(Giver giver) {
  std::erase_if(entries_, [giver](const Entry& entry) { return entry.giver == giver; });
}

void Bonuses::giveAgain(VariableController& unit) const {
  for (const Entry& entry : entries_) add(unit, entry.bonus, 1);
}
