// What a day brings: to the player, and to everybody else on the map.
#pragma once

#include "campaign/run/node.h"

namespace run {

struct Income {
  int funds = 0, grain = 0;            // booked; extras included
  int extraFunds = 0, extraGrain = 0;  // from training, events and friends
  int coke = 0, crystals = 0;          // from the smiths
  int legion = 0;                      // experience
};

// What trainings in farming and trade add to such an income.
Yield extraByTraining(const Yield& income);

// The nodes yield or grow, the legion learns, smiths and shops do their work.
Income bookIncome();

}  // namespace run
