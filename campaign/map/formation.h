// Who may stand where in the formation, and what it takes to lead it.
#pragma once

#include <string_view>

#include "store/roster.h"

namespace formation {

inline constexpr int leader = 0, pet = 9, adviser = 10;

// An animal; soldiers and heroes stand elsewhere.
inline bool isPet(std::string_view unit) { return Record(unit).integer("IFYX") == 2; }
bool adviserAllowed();
// Where this member of the roster stands; -1: nowhere.
int positionOf(int place);
// Whether anybody who could lead has not fought today.
bool anyLeaderLeft();
void withdraw(int place);
// Takes out whoever may not fight: gone, in a wrong position, or tired.
void tidy();
// For the arena: one position, the others are empty.
void onlyLeader();
// For a duel: whoever was challenged stands there, tired or not, and nobody else anywhere.
void onlyDuellist();

// What the units in the formation cost, and what this member could lead.
int pointsUsed();
int pointsOf(int place);
// What the whole army costs, with the dearest of its animals, since one of them can come along; and what its leader can
// lead, or if none stands, the best whom it has.
int pointsOfAll();
int pointsToLead();
// How many more could come along, all of them together: by their points, and by the positions that are left.
int roomForMore();
// What they all eat in a round.
int grainUsed();
// Fights bring loot: a cell of the warehouse has to be free.
bool roomForLoot();

}  // namespace formation
