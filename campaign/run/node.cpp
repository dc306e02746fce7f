#include "campaign/run/node.h"

#include <algorithm>

#include "campaign/run/development.h"
#include "platform/random.h"
#include "store/legion.h"

// Products are counted as double: exact for whole numbers, and too wide for what a damaged save may hold to overflow.
namespace run {

Yield yieldOf(const Node& node) {
  const float skill = 1 + static_cast<float>(development::militarySkill()) / 100;
  Yield yield{whole(skill * static_cast<float>(50.0 * node.trade())),
              whole(skill * static_cast<float>(280.0 * node.farming()))};
  if (rule(rules::yields) == 0) {
    yield.funds = partOf(yield.funds, 1.3f);
    yield.grain = partOf(yield.grain, 1.3f);
  }
  return yield;
}

namespace {

// A part of a store; parts below the whole number are lost.
int drawnPart(double store, float from, float to) { return whole(rng().between(from, to) * static_cast<float>(store)); }

// What the run's strength lets an enemy earn.
float earned(float amount) { return amount * static_cast<float>(enemyStrength()) / 300; }

}  // namespace

void grow(const Node& node) {
  const double level = node.level(), funds = node.funds(), grain = node.grain();
  const double fundsLimit = 1000 * level + 10000, grainLimit = 3500 * level * node.soldiers() + 200000;

  const int wage = funds < fundsLimit ? rng().between(8000, 9999) : rng().between(4000, 4999);
  node.funds() = whole(whole(earned(static_cast<float>(wage)) + static_cast<float>(funds)) + 50.0 * node.tradeLimit());
  const float harvest = grain < grainLimit ? rng().between(0.2f, 0.3f) : rng().between(0.05f, 0.1f);
  node.grain() = whole(earned(harvest * static_cast<float>(grainLimit)) + static_cast<float>(grain));

  // What is too much of one is turned into the other.
  if (grain > grainLimit) {
    node.grain() = drawnPart(grainLimit, 0.9f, 1.0f);
    node.funds() += drawnPart(grain - grainLimit, 0.02f, 0.1f);
  }
  if (const int held = node.funds(); held > fundsLimit) {
    node.funds() = drawnPart(fundsLimit, 0.9f, 1.0f);
    node.grain() += drawnPart(held - fundsLimit, 5.0f, 10.0f);
  }
}

void promote(const Node& node) {
  const double level = node.level(), ours = legion::level();
  if (level > 29) return;
  if (garrisonsFollowLegion()) {
    if (level >= ours) return;
  } else {
    if (level >= ours + 5) return;
    if (level > day() / 2 && level >= ours - rng().between(0, 2)) return;
  }
  const int funds = whole(200 * level + 1000), grain = whole(2000 * level + 10000);
  if (node.funds() <= funds || node.grain() <= grain) return;
  node.level() += 1;
  node.funds() -= funds;
  node.grain() -= grain;
}

void recruit(const Node& node) {
  const double soldiers = std::max<int>(0, node.soldiers());
  const double room = 3.0 + whole(1.5f * static_cast<float>(node.level())) - soldiers;
  if (room > 0) {
    const double price = 100 * soldiers + 500;
    const int most = whole(std::min(room, node.funds() / price));
    const int recruits = most >= 3 ? rng().between(1, most - 1) : 1;
    if (recruits * price < node.funds()) {
      node.soldiers() += recruits;
      node.funds() -= whole(recruits * price);
    }
  }
  node.funds() = std::max<int>(0, node.funds());
  node.grain() = std::max<int>(0, node.grain());
}

void copyForce(const Node& from, const Node& to) {
  to.power() = from.power();
  to.level() = from.level();
  to.commander() = from.commander();
  for (int k = 1; k <= 4; ++k) to.officer(k) = from.officer(k);
  to.troops() = from.troops();
}

void moveIn(const Node& node) {
  copyForce(enemyArmy(), node);
  node.trade() = std::max<int>(10, node.trade()) - 10;
  node.farming() = std::max<int>(10, node.farming()) - 10;
}

void occupy(const Node& node) {
  moveIn(node);
  node.soldiers() = enemyArmy().soldiers();
}

}  // namespace run
