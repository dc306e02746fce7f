// What a day brings: to the player, and to everybody else on the map.
#pragma once

#include "campaign/run/node.h"

namespace run {

// What one place brings the player in a day. What comes from no place, such as the gifts of friends, the day adds.
Yield incomeOf(const Node& node);

struct Income {
  int funds = 0, grain = 0;
  int coke = 0, crystals = 0;
  int legion = 0;  // experience
};

// The nodes yield or grow, the legion learns, smiths and shops do their work.
Income bookIncome();

}  // namespace run
