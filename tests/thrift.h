// What a player does otherwise while works are limited: each hero sees to one a day, so that money is short for weeks.
// It goes to what pays back, then to an army that is not lost, and then to food and bombs for the capital.
#pragma once

#include "campaign/run/development.h"
#include "store/run.h"

// Found by letting campaigns draw their habits by chance; docs/balance.md tells what each is worth.
struct Thrift {
  int men = 9;              // first an army; then a third hero, and bombs instead of more recruits
  int hero = 16000;         // funds that nothing else gets before he has been hired
  int bombs = 44;           // more than any capital takes
  int bombsFirst = 100;     // from this day on they come before the trainings
  bool onlyForLord = true;  // no bomb is thrown at anybody but the commander of the capital
  int siegeFood = 250000;   // grain
  int cityFood = 100000;
  float walls = 2.2f;       // times as likely as it looks is a defeat before a city
  float daring = 0.4f;      // so much less hope is enough for the capital
  int meals = 0;            // rounds of food with which he attacks at all
  float toll = 6000;        // funds that an attack costs, in food and in whoever falls
  float road = 0;           // what the next place on the way to the capital is worth, if that matters
  float quiet = 0;          // the same, in the first days, for one from which an enemy could strike
  bool oneWar = false;      // the second enemy has to wait
};

inline bool thrifty() { return run::chapter() < 4 && development::needsHeroes(); }
inline const Thrift& thrift() {
  static constexpr Thrift first,
      later{.bombsFirst = 8, .onlyForLord = false, .siegeFood = 450000, .meals = 12,
            .road = 25000, .quiet = 20000, .oneWar = true};
  return run::chapter() == 0 ? first : later;
}
