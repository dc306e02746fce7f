// What the battles of a campaign's army have in common. Each kind has a file of its own here: how it is asked for, and
// what its end means for the run.
#pragma once

#include "store/battle.h"
#include "store/node.h"

namespace army {

// Who holds a place, or marches.
battle::Force forceOf(const run::Node& node);
// A force on the march carries what its size needs.
inline int fundsOf(int level, int soldiers) { return (level * 50 + 150) * soldiers + 500; }
void supply(battle::Request& request, int level, int soldiers);
// The player strikes this place, and meets this force there ...
battle::Request strike(const run::Node& place, const run::Node& force);
// ... or the army that marches against him, before the place that it strikes, whichever was chosen on the map.
battle::Request meet(int);

// The fallen count for the run, and whoever wins takes a part of what the other has.
void plunder(battle::End& end, float grainShare = 0.2f);
// After a fight for a place, sometimes a ticket for the arena.
void findTicket(battle::End& end);
// What is left of the enemy stays in the place.
void leaveGarrison(const run::Node& node, const battle::End& end);

}  // namespace army
