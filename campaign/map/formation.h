// Who may stand where in the formation, and what it takes to lead it.
#pragma once

#include <string_view>

#include "roster/roster.h"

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

// What the units in the formation cost, and what this member could lead.
int pointsUsed();
int pointsOf(int place);
// What the whole army costs without its animals, and what the best leader in it could lead.
int pointsOfAll();
int mostPoints();
// What they all eat in a round.
int grainUsed();
// Fights bring loot: three cells of the warehouse have to be free.
bool roomForLoot();

}  // namespace formation
