#include "battle/supplies.h"

#include <algorithm>

#include "battle/deeds.h"
#include "battle/looks.h"
#include "combat/verbs.h"
#include "platform/game.h"
#include "store/account.h"
#include "store/battle.h"
#include "store/player_name.h"
#include "store/record.h"
#include "store/run.h"

namespace {

// What a phase eats: the health of everybody who needs food.
int64_t appetite(const Units& side, bool players) {
  int64_t sum = 0;
  for (const Ref<VariableController>& unit : side) {
    if (unit->ShiFouWeiZhaoHuanDanWei) continue;
    if (players && (unit->ShiFouWeiQiXie || unit->ShiFouWeiZhongLiDanWei)) continue;
    sum += unit->health().CurrentHp;
  }
  return sum;
}

void starve(const Units& side, bool players, double part) {
  verbs::each(side, [&](VariableController& unit) {
    if (unit.ShiFouWeiZhaoHuanDanWei || unit.ShiFouWeiBaoXiang || (players && unit.ShiFouWeiZhongLiDanWei)) return;
    unit.health().Damage(whole(unit.health().MaxHp * part), false, false, shown::extra);
  });
}

// How many fight for a side. Wild animals do so for none.
auto fighters(const char* side) {
  return std::ranges::count_if(unitsOf(side), [](const auto& unit) { return !unit->ShiFouWeiZhongLiDanWei; });
}

constexpr int mealsToWarn = 5;  // fewer are left: the food is shown in red

}  // namespace

void Supplies::onStart() {
  const auto element = [this](size_t k, const std::string& text) { ZhanDouShaungFangInterText[k]->text = text; };
  if (kind::dungeon()) {
    element(Line::ourName, "冒险队");
    element(Line::theirName, "地牢敌人");
    element(Line::ourCount, "--");
    element(Line::theirCount, "--");
    return;
  }
  element(Line::ourName, run::ourPower());
  element(Line::theirName, battle::power().get());
  element(Line::ourCount,
          playerName().get() + "Lv:" + std::to_string(store().getInt("Player_NanZhanShi_LV")));
  element(Line::theirCount, Record(battle::commander().get()).text("NAME") + "Lv:" + std::to_string(battle::level()));
}

void Supplies::onFrame() {
  Battlefield& field = battlefield();
  field.weigh();
  if (!field.playerHealths.empty() || !field.enemyHealths.empty()) GoldShowUpdate();  // until then it names the leaders
}

void Supplies::GoldShowUpdate() {
  const Battlefield& field = battlefield();
  const auto number = [this](size_t k, auto value) { ZhanDouShaungFangInterText[k]->text = std::to_string(value); };
  number(Line::ourCount, fighters("Player"));
  number(Line::theirCount, fighters("Enemy"));
  number(Line::ourStrength, field.PlayerJunLi);
  number(Line::theirStrength, field.EnemyJunLi);
  const float ours = static_cast<float>(field.PlayerJunLi);
  ShuangFangZhanLiDuiBi->value = ratio(ours, ours + static_cast<float>(field.EnemyJunLi));
  if (kind::dungeon()) return;
  number(Line::funds, field.WanJiaJunZi);
  number(Line::theirFunds, field.DiRenJunZi);
  const auto food = [this](size_t k, int left) {
    ZhanDouShaungFangInterText[k]->text = left > 0 ? std::to_string(left) : "断粮!";
  };
  food(Line::food, field.WanJiaJunLiang);
  food(Line::theirFood, field.DiRenJunLiang);
}

void Supplies::JunLiangUpdate() {
  Battlefield& field = battlefield();
  const Units side = unitsOf("Player");
  const int eaten = whole((1 - account::talent("LiangCaoGuanLi")) * static_cast<double>(appetite(side, true)));
  const bool low = int64_t{field.WanJiaJunLiang} - eaten < mealsToWarn * int64_t{eaten};
  ZhanDouShaungFangInterText[Line::food]->color = Game::current().theme.color(low ? "bad" : "text");
  if (int64_t{field.WanJiaJunLiang} - eaten > 0) {
    field.WanJiaJunLiang -= eaten;
    return popUp(Line::foodEaten, "-" + std::to_string(eaten));
  }
  field.WanJiaJunLiang = 0;
  ++WanJiaDuanLiangHuiHe;
  std::string& cause = findOne<Deeds>()->nobodysHand;
  cause = "断粮";
  starve(side, true, WanJiaDuanLiangHuiHe / 10 + 0.2);
  cause.clear();
}

void Supplies::E_JunLiangUpdate() {
  Battlefield& field = battlefield();
  const Units side = unitsOf("Enemy");
  const int strength = run::enemyStrength();
  const double part = strength > 300 ? 0.4 : strength > 200 ? 0.6 : strength > 100 ? 0.8 : 1;
  const int eaten = whole(part * static_cast<double>(appetite(side, false)));
  if (int64_t{field.DiRenJunLiang} - eaten > 0) {
    field.DiRenJunLiang -= eaten;
    return popUp(Line::theirFoodEaten, "-" + std::to_string(eaten));
  }
  field.DiRenJunLiang = 0;
  starve(side, false, 0.1);
}

void Supplies::JunZiZengJia(int ZengJiaJunZi) {
  int& funds = battlefield().WanJiaJunZi;
  funds = saturatingAdd(funds, ZengJiaJunZi);
}

void Supplies::JunZiHuoQu(int JunZi) { popUp(Line::fundsGained, "+" + std::to_string(JunZi)); }

void Supplies::popUp(size_t element, const std::string& text) {
  ZhanDouShaungFangInterText[element]->text = text;
  looks::showFor(ZhanDouShaungFangInterText[element]->object(), 2);
}

COMPONENT(Supplies, ShuangFangZhanLiDuiBi, ZhanDouShaungFangInterText)
