// What a run needs next, as a thoughtful player judges it: whether to save, to prepare or to march.
#pragma once

#include <algorithm>
#include <vector>

#include "battle/item_bar.h"
#include "campaign/chapters/attacks.h"
#include "campaign/chapters/chapter.h"
#include "campaign/run/development.h"
#include "campaign/run/node.h"
#include "campaign/run/settlement.h"
#include "campaign/run/training.h"
#include "campaign/shops/drill_ground.h"
#include "campaign/shops/hiring_screen.h"
#include "store/formulas.h"
#include "store/legion.h"
#include "store/run.h"
#include "tests/lineup.h"
#include "tests/strength.h"
#include "tests/thrift.h"

namespace needs {

// What a day brings, without the trainings that add to it.
inline run::Yield dailyYield() {
  run::Yield sum;
  for (const chapters::Spot& spot : chapters::country(run::chapter())) {
    const run::Node place(spot.node);
    if (!place.ours()) continue;
    const run::Yield yield = run::yieldOf(place);
    sum.funds += yield.funds;
    sum.grain += yield.grain;
  }
  return sum;
}

// Each battle raises the legion, and only bombs fell the lords from chapter 3 on. So where the garrisons follow the
// legion, he prepares in peace, keeps it low, and then marches straight for their capitals.
inline bool marches() {
  return run::chapter() >= 2 && run::garrisonsFollowLegion();
}

// In the last chapter, some capitals have a marshal, and others nobody worse than any general.
inline bool hasMarshal(const run::Node& capital) {
  return Record(capital.commander().get()).text("PRO") == "YuanShuai";
}

// The last commander of chapter 4 can't be beaten before hunger has had him for most of a hundred rounds, nor can the
// marshals of chapter 5.
inline bool longSiege() {
  if (run::chapter() < 4) return run::chapter() == 3;
  for (int k = 0; k < run::goals; ++k)
    if (run::isGoal(run::goal(k)) && hasMarshal(run::Node(run::goal(k)))) return true;
  return false;
}

// What the army eats in a round of battle.
inline int meal() {
  int sum = 0;
  JueSeShuXingGuanLi numbers;
  for (const int place : lineup(true)) {
    numbers.HuoQuZuiDaZhaungTai(place);
    sum += numbers.JS_MHP;
  }
  return sum;
}

// What a common soldier costs, roughly.
inline int recruitFee() { return 700 + 180 * legion::level(); }

// Whether there is enough to eat for an attack on this place.
inline bool canFeed(const run::Node& place, bool goal) {
  if (!thrifty() || run::day() > run::dayLimit() - 6) return true;
  const int siege = goal ? thrift().siegeFood * 4 / 5 : place.terrain() == "城" ? thrift().cityFood : 0;
  return run::grain() >= std::max(thrift().meals * meal(), siege);
}

// Whether food and bombs are at hand for this capital.
inline bool readyFor(const run::Node& capital) {
  if (!marches() || run::day() > run::dayLimit() - 5) return true;
  if (run::chapter() == 4 && !hasMarshal(capital)) return true;
  if (longSiege()) return bombs::count() >= bombs::forStarSoul && run::grain() > 80 * meal();
  return bombs::count() >= 6 + capital.level() / 2 && bombs::fell(capital) && run::grain() > 15 * meal();
}

// The same for the way there. Those who attack grow with the days, so he does not wait for ever.
inline bool readyForWar() {
  if (run::chapter() < 4 && attacks::possible()) return bombs::count() >= 12;  // for a second one
  if (run::day() >= 35) return true;
  return longSiege() ? bombs::count() >= 38 && run::grain() > 90 * meal() : bombs::count() >= 30;
}

// Whether the army has a ground to drill on.
inline bool canDrill() {
  return std::ranges::any_of(chapters::country(run::chapter()), [](const chapters::Spot& spot) {
    return run::Node(spot.node).ours() && drill::standsAt(spot.node);
  });
}

// Whether an enemy's city could be besieged next.
inline bool seesCity() {
  return std::ranges::any_of(chapters::country(run::chapter()), [](const chapters::Spot& spot) {
    const run::Node place(spot.node);
    return place.terrain() == "城" && !place.ours() && run::anyOurs(spot.roads);
  });
}

// Whether their capital is the next one.
inline bool seesCapital() {
  const std::vector<chapters::Spot>& country = chapters::country(run::chapter());
  const auto capital = std::ranges::find(country, attacks::capital(0), &chapters::Spot::node);
  return capital != country.end() && !run::Node(capital->node).ours() && run::anyOurs(capital->roads);
}

inline bool lacksHero() { return thrifty() && development::stepsADay() < 3; }

inline bool lacksBombs() {
  return thrifty() && run::day() >= 3 && headCount() >= thrift().men && bombs::count() < thrift().bombs;
}

// For a third hero; or for an adviser, as soon as there are an army and enough points for the trainings before him.
inline bool saves(const HiringPlace& from = recruitmentOffice) {
  if (thrifty())
    return !from.heroes() && lacksHero() && headCount() >= thrift().men && run::funds() < thrift().hero;
  int points = 0;
  for (const int step : {34, 36, 35}) points += !run::trained(step);
  return !marches() && points <= training::pointsLeft() && !formation::adviserAllowed() && run::day() > 4 &&
         run::funds() < 40000 && headCount() >= 10;
}

}  // namespace needs
