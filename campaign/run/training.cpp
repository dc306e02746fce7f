#include "campaign/run/training.h"

#include <algorithm>
#include <array>
#include <initializer_list>

#include "campaign/map/formation.h"
#include "campaign/members/smith.h"
#include "campaign/run/development.h"
#include "campaign/run/income.h"
#include "campaign/shops/stocks.h"
#include "combat/attributes/calculator.h"
#include "combat/unit/death.h"
#include "store/cost.h"
#include "store/legion.h"
#include "store/run.h"
#include "store/trial.h"

namespace training {
namespace {

struct Lesson {
  int tier;
  int before = none;
};

// By the numbers of data/trainings.tsv.
constexpr std::array<Lesson, count> lessons = std::to_array<Lesson>({
    {1}, {2, 0}, {3, 1}, {4, 2},        // strength
    {2, 0}, {3, 4}, {4, 5},             // magic
    {2, 0}, {3, 7}, {4, 8},             // recovery
    {1}, {2, 10}, {3, 11}, {4, 12},     // first aid
    {1}, {2, 14}, {3, 15}, {4, 16},     // forging
    {1}, {2, 18}, {3, 19}, {4, 20},     // mining
    {1}, {2, 22}, {3, 23}, {4, 24},     // catapults
    {1}, {2, 26}, {3, 27}, {4, 28},     // farming
    {1}, {2, 30}, {3, 31}, {4, 32},     // trade
    {1}, {3, 36}, {2, 34}, {3, 36},     // the army's order: 35 and 37 both follow 36
    {1}, {2, 38}, {3, 39}, {4, 40},     // barracks
    {1}, {2, 42}, {3, 43}, {4, 44},     // command
});

Cost costOf(int training) { return Cost().add(money::warFunds, price(training)); }

struct Number {
  const char* label;
  int value;
  bool cost = false;  // the less, the better
};

// All that trainings change, each in its own words. The leader stands for all troops.
std::vector<Number> numbers() {
  JueSeShuXingGuanLi leader;
  leader.HuoQuZuiDaZhaungTai(0);
  JueSeShuXingGuanLi catapult;
  catapult.HuoQuZuiDaZhaungTai("TouShiChe", legion::level(), "", 0, "", 0, "", 0, false, false);
  JueSeShuXingGuanLi barracks;
  barracks.HuoQuZuiDaZhaungTai("BingYing", legion::level(), "", 0, "", 0, "", 0, false, false);
  const auto sends = [](int skill) { return skill >= 327 && skill <= 330; };  // a soldier, a better one each
  const auto all = [](std::initializer_list<int> trainings) {
    return static_cast<int>(std::ranges::count_if(trainings, run::trained));
  };
  const equipmentStock::Craft craft = equipmentStock::craft();
  const run::Income day = run::bookIncome();
  return {{"生命", leader.JS_MHP},
          {"法力", leader.JS_MMP},
          {"物攻", leader.JS_ATK},
          {"魔攻", leader.JS_INT},
          {"物防", leader.JS_DEF},
          {"魔防", leader.JS_MAC},
          {"暴击", leader.luck()},
          {"技能伤害%", percentOf(leader.TFShangHaiZengJiaLv)},
          {"每回合生命", leader.JS_HpHuiFu},
          {"每回合法力", leader.JS_MpHuiFu},
          {"阵亡率%", chanceOfDeath(), true},
          {"升级费用%", percentOf(smith::priceFactor()), true},
          {"新货精炼%", craft.refinement - 1},  // what is drawn stays below
          {"新货强化", craft.stars - 1},
          {"每日焦炭", day.coke},
          {"每日水晶", day.crystals},
          {"投石车", all({23, 25})},
          {"投石车移动", catapult.JS_MOVE},
          {"投石车伤害%", percentOf(catapult.TFShangHaiZengJiaLv)},
          {"每日军粮", day.grain},
          {"每日军资", day.funds},
          {"每日军团经验", day.legion},
          {"军师位置", all({35})},
          {"行军兵营", all({38})},
          {"兵营兵种", static_cast<int>(std::ranges::count_if(barracks.JS_JiNengDaiHao, sends))},
          {"统帅点", formation::pointsOf(0)}};
}

}  // namespace

int skillFor(int training) { return skills[size_t(lessons.at(size_t(training)).tier - 1)]; }
int before(int training) { return lessons.at(size_t(training)).before; }
int price(int training) { return store().getInt(Key(training, "_BuDuiXunLianXiaoHAo")); }
int pointsLeft() { return legion::level() - pointsUsed(); }

Answer ask(int training) {
  if (run::trained(training) != 0) return Answer::learned;
  if (pointsLeft() < 1) return Answer::noPoints;
  if (!costOf(training).canPay()) return Answer::noFunds;
  if (development::militarySkill() < skillFor(training)) return Answer::noSkill;
  return open(training) ? Answer::allowed : Answer::notYet;
}

bool open(int training) {
  return development::militarySkill() >= skillFor(training) &&
         (before(training) == none || run::trained(before(training)));
}

Answer learn(int training) {
  const Answer answer = ask(training);
  if (answer != Answer::allowed) return answer;
  costOf(training).pay();
  run::trained(training) = 1;
  pointsUsed() += 1;
  return answer;
}

bool anyAllowed() {
  for (int training = 0; training < count; ++training)
    if (ask(training) == Answer::allowed) return true;
  return false;
}

std::vector<Change> preview(int training) {
  const auto with = [&](bool it) {
    const Trial trial;
    if (it) run::trained(training) = 1;
    return numbers();
  };
  const auto now = with(false), then = with(true);
  std::vector<Change> changes;
  for (size_t k = 0; k < now.size(); ++k)
    if (now[k].value != then[k].value) changes.push_back({now[k].label, now[k].value, then[k].value, now[k].cost});
  return changes;
}

}  // namespace training
