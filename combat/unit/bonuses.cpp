#include "combat/unit/bonuses.h"

#include <algorithm>
#include <utility>

#include "combat/unit/variable_controller.h"
#include "platform/numbers.h"

namespace {

using Unit = VariableController;

constexpr std::pair<int Bonus::*, int Unit::*> points[] = {
    {&Bonus::ATK, &Unit::ATK},
    {&Bonus::INT, &Unit::INT},
    {&Bonus::DEF, &Unit::DEF},
    {&Bonus::MAC, &Unit::MAC},
    {&Bonus::CS, &Unit::CS},
    {&Bonus::resistance, &Unit::_ZhuangTaiDiKang},
    {&Bonus::ShengMing, &Unit::ShengMing},
    {&Bonus::WuLi, &Unit::WuLi},
    {&Bonus::ZhiLi, &Unit::ZhiLi},
    {&Bonus::WuFang, &Unit::WuFang},
    {&Bonus::MoFang, &Unit::MoFang},
    {&Bonus::healthEachTurn, &Unit::HpHuiFuLiang},
    {&Bonus::manaEachTurn, &Unit::MpHuiFuLiang},
    {&Bonus::healthPerKill, &Unit::_JiShaHuiXue},
    {&Bonus::manaPerKill, &Unit::_JiShaHuiLan},
};
constexpr std::pair<float Bonus::*, float Unit::*> rates[] = {
    {&Bonus::damage, &Unit::ShangHaiZengJiaLv},
    {&Bonus::physicalGuard, &Unit::WuShangJianMianLv},
    {&Bonus::magicGuard, &Unit::FaShangJianMianLv},
    {&Bonus::critical, &Unit::_BaoJiShangHaiJiaCheng},
    {&Bonus::drops, &Unit::_DiaoBaoLv},
};

// Its skills know of it, too.
void change(Unit& unit, const Bonus& bonus, int sign) {
  for (const auto& [part, value] : points) unit.*value = saturatingAdd(unit.*value, sign * bonus.*part);
  for (const auto& [part, value] : rates) unit.*value += static_cast<float>(sign) * bonus.*part;
  unit.ChuShi_Locomoyivity += sign * bonus.move;
  for (size_t slot = 0; slot < bonus.reach.size(); ++slot) {
    unit.AttackRange[slot] += sign * bonus.reach[slot];
    unit.ScopeRange[slot] += sign * bonus.area[slot];
  }
  if (bonus.MaxHp != 0) unit.health().raiseMaxHp(sign * bonus.MaxHp);
  if (bonus.MaxMp != 0) unit.health().raiseMaxMp(sign * bonus.MaxMp);
  if (bonus.ATK != 0 || bonus.INT != 0 || bonus.damage != 0) unit.ShuaXinJiNengShangHai();
}

void sum(Bonus& all, const Bonus& more) {
  for (const auto& [part, value] : points) all.*part = saturatingAdd(all.*part, more.*part);
  for (const auto& [part, value] : rates) all.*part += more.*part;
  for (size_t slot = 0; slot < all.reach.size(); ++slot) {
    all.reach[slot] += more.reach[slot];
    all.area[slot] += more.area[slot];
  }
  all.move += more.move;
  all.MaxHp = saturatingAdd(all.MaxHp, more.MaxHp);
  all.MaxMp = saturatingAdd(all.MaxMp, more.MaxMp);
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
  change(unit, bonus, 1);
}

void Bonuses::takeBack(VariableController& unit, Giver giver) {
  for (const Entry& entry : take(giver)) change(unit, entry.bonus, -1);
}

void Bonuses::keep(VariableController& unit, const Bonus& bonus) {
  sum(kept_, bonus);
  change(unit, bonus, 1);
}

void Bonuses::keep(Giver giver) {
  for (const Entry& entry : take(giver)) sum(kept_, entry.bonus);
}

std::vector<Bonuses::Entry> Bonuses::take(Giver giver) {
  const auto others = std::stable_partition(entries_.begin(), entries_.end(),
                                            [giver](const Entry& entry) { return entry.giver != giver; });
  std::vector<Entry> taken(others, entries_.end());
  entries_.erase(others, entries_.end());
  return taken;
}

void Bonuses::giveAgain(VariableController& unit) const {
  change(unit, kept_, 1);
  for (const Entry& entry : entries_) change(unit, entry.bonus, 1);
}
