#include "campaign/run/settlement.h"

#include <iterator>

#include "hub/achievements.h"
#include "store/account.h"
#include "store/arena.h"
#include "store/cost.h"
#include "store/daily.h"
#include "store/node.h"
#include "store/record.h"
#include "store/run.h"

namespace run {
namespace {

void pay(const Spoils& spoils) {
  account::gain(spoils.experience);
  SavedInt(money::gold) += spoils.gold;
  SavedInt(money::coupons) += spoils.coupons;
  SavedInt(money::medals) += spoils.medals;
  SavedInt(money::skillPoints) += spoils.skillPoints;
  ItemRecord("MaoXianBaoXiang").owned() += spoils.chests;
  soldiersKilled() = 0;
  commandersKilled() = 0;
}

Spoils spoilsOfKills() {
  const int soldiers = soldiersKilled(), commanders = commandersKilled();
  Spoils spoils;
  spoils.kills = soldiers + commanders;
  spoils.gold = 5 * soldiers + 10 * commanders;
  spoils.coupons = whole(0.1f * static_cast<float>(soldiers) + static_cast<float>(commanders));
  return spoils;
}

constexpr int manyKills = 1000;

struct Grade {
  int score;
  float factor, chests;
  std::string_view shown;
};
constexpr Grade grades[] = {{16000, 2.0f, 2.0f, "<color=red>SSS</color>"}, {15000, 1.7f, 1.5f, "<color=yellow>SS</color>"},
                            {14000, 1.4f, 1.0f, "<color=blue>S</color>"},  {13000, 1.1f, 0.8f, "<color=green>A</color>"},
                            {12000, 0.9f, 0.6f, "<color=white>B</color>"}, {0, 0.7f, 0.4f, "<color=white>C</color>"}};

// What the difficulty brings.
Spoils prizes(int difficulty, const Grade& grade) {
  return {.medals = partOf(difficulty / 500 * 3000, grade.factor),
          .skillPoints = partOf(difficulty / 500 * 2000, grade.factor),
          .chests = partOf(difficulty / 100, grade.chests)};
}

// The first achievement of a chapter comes with difficulty 100, the others with 300, 500 ... up to 2500.
void unlockAchievements() {
  const int first = achievements::firstClear.at(static_cast<size_t>(chapter()));
  for (int k = 0; k <= 12 && difficulty() >= 100 + 200 * k; ++k) {
    if (achievements::clear(first + k) == achievements::open) achievements::clear(first + k) = achievements::reached;
  }
}

}  // namespace

bool unpaidKills() { return soldiersKilled() != 0; }

Spoils payUnpaidKills() {
  Spoils spoils = spoilsOfKills();
  spoils.experience = partOf(spoils.kills, 1.5f);
  if (spoils.kills > manyKills) {
    spoils.gold = 15000;
    spoils.coupons = 200;
  }
  pay(spoils);
  return spoils;
}

Spoils settleDefeat() {
  Spoils spoils = spoilsOfKills();
  spoils.experience = soldiersKilled() + 5 * commandersKilled();
  if (spoils.kills > manyKills) {
    spoils.gold += 15000;
    spoils.coupons += 200;
  }
  pay(spoils);
  active() = 0;
  return spoils;
}

Victory settleVictory() {
  const int soldiers = soldiersKilled(), commanders = commandersKilled(), hard = difficulty();
  Victory victory;
  victory.score = 13600 - 180 * day() + 12 * commanders + 2 * soldiers - 80 * heroesLost() -
                  10 * soldiersLost() - 20 * timesBeaten();
  const Grade* grade = grades;
  while (grade->score > 0 && victory.score < grade->score) ++grade;
  victory.grade = grade->shown;

  Spoils& spoils = victory.spoils;
  spoils = prizes(hard, *grade);
  spoils.kills = soldiers + commanders;
  spoils.coupons = partOf(couponsFound(), grade->factor);
  spoils.gold = partOf(goldFound(), grade->factor);
  spoils.experience = partOf((hard / 300 + 1) * (soldiers + 5 * commanders), grade->factor);
  pay(spoils);

  arena::shopFilled() = 0;
  SavedInt{daily::victories} = 1;
  active() = 0;
  unlockAchievements();
  account::victories() += 1;
  return victory;
}

Prospect prospect(int difficulty) {
  return {prizes(difficulty, *std::rbegin(grades)), prizes(difficulty, *std::begin(grades))};
}

bool isGoal(int node) {
  const Node held(node);
  if (node < 0 || held.ours() || held.allied()) return false;
  for (int k = 0; k < neededGoals(); ++k)
    if (goal(k) == node) return true;
  return false;
}

bool mustHold(int node) {
  return node == capital() || node == guarded(1);
}

}  // namespace run
