// What the nodes of a campaign's map are worth, and what becomes of them. What the save keeps of them is store/node.h.
#pragma once

#include "store/node.h"

namespace run {

struct Yield {
  int funds = 0, grain = 0;
};
// What the land and the market of a node yield in a day. What they bring its owner is incomeOf, in income.h.
Yield yieldOf(const Node& node);

// The day of a node: its stores fill if it is not the player's, and it may train and recruit.
void grow(const Node& node);
void promote(const Node& node);
void recruit(const Node& node);

// Whoever leads this force, and the kind of its men, is written into another record.
void copyForce(const Node& from, const Node& to);
// The attacker moves in: he holds the node, and a part of what was built there is lost.
void moveIn(const Node& node);
// ... without a fight, with all his men.
void occupy(const Node& node);

}  // namespace run
