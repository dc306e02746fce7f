#include "campaign/run/income.h"

#include <initializer_list>
#include <tuple>
#include <utility>

#include "campaign/chapters/country.h"
#include "campaign/run/node.h"
#include "campaign/shops/stocks.h"
#include "roster/affinity.h"
#include "store/legion.h"
#include "store/record.h"
#include "store/run.h"

namespace run {
namespace {

// Trainings that add a part of an income each.
int extraOf(int income, std::initializer_list<std::pair<int, float>> trainings) {
  int extra = 0;
  for (const auto& [training, part] : trainings)
    if (trained(training)) extra += partOf(income, part);
  return extra;
}

int legionLearns() {
  const int level = legion::level();
  if (trained(37)) return level * 2 + 20;
  if (trained(36)) return whole(1.5f * static_cast<float>(level) + 15);
  return trained(34) ? level + 10 : 0;
}

// Coke and crystals.
std::pair<int, int> mined() {
  constexpr std::pair<int, int> each[] = {{0, 0}, {1, 1}, {2, 1}, {3, 2}, {4, 3}};
  return each[stepsLearned(trainings::mining)];
}

// What comes of a yield on its way to the player: trainings and one event add a part of it.
Yield raised(const Yield& yield) {
  const int grain = effect(7) == 1 ? partOf(yield.grain, 1.05f) : yield.grain;
  return {yield.funds + extraOf(yield.funds, {{30, 0.1f}, {31, 0.15f}, {32, 0.15f}, {33, 0.2f}}),
          grain + extraOf(yield.grain, {{26, 0.1f}, {27, 0.15f}, {28, 0.15f}, {29, 0.2f}})};
}

}  // namespace

Yield incomeOf(const Node& node) { return raised(yieldOf(node)); }

Income bookIncome() {
  Yield yields;
  for (const chapters::Spot& spot : chapters::country(chapter())) {
    const Node node(spot.node);
    if (node.ours()) {
      const Yield yield = yieldOf(node);
      yields.funds = saturatingAdd(yields.funds, yield.funds);
      yields.grain = saturatingAdd(yields.grain, yield.grain);
    } else {
      grow(node);
    }
    promote(node);
    recruit(node);
    if (node.barracksRest() != 0) node.barracksRest() -= 1;
  }

  const affinity::Help friends = affinity::dailyHelp();
  const Yield brought = raised(yields);
  Income income{.funds = brought.funds + moreFunds() + friends.funds,
                .grain = brought.grain + friends.grain};

  income.legion = legionLearns();
  legion::gain(income.legion);
  itemStock::redraw();
  equipmentStock::redraw();
  std::tie(income.coke, income.crystals) = mined();
  income.coke += friends.coke + moreCoke();

  SavedInt("JunZiShouRu") = income.funds;
  SavedInt("JunLiangShouRu") = income.grain;
  SavedInt("QiangHuaJiaoTanShouRu") = income.coke;
  SavedInt("JingLianShuiJingShouRu") = income.crystals;
  SavedInt("JunTuanJingYanShouRu") = income.legion;
  funds() += income.funds;
  grain() += income.grain;
  ItemRecord("QiangHuaJiaoTan").owned() += income.coke;
  ItemRecord("JingLianShuiJing").owned() += income.crystals;
  eventToday() = 0;
  return income;
}

}  // namespace run
