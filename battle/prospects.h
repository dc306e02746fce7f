// What an order would come to, for the player to see before he gives it.
#pragma once

#include <string>

#include "combat/unit/variable_controller.h"

class SkillAnimation;

namespace prospects {

// What this skill lets loose on its cells; none for an empty place.
Ref<SkillAnimation> objectOf(const VariableController& unit, size_t slot);
// Whether this skill does anything to him, where he stands, if it is aimed at this cell: no summon does, nor a leap or
// a trap; a cure helps friends only.
bool reaches(const VariableController& unit, size_t slot, Vec2 cell, const VariableController& other);

// Who or what a shot of this skill would strike before it reaches the cell: for certain, or if it strays. None when the
// way is free.
struct Obstacle {
  Ref<VariableController> unit;
  bool certain = false;
};
Obstacle inTheWay(const VariableController& unit, size_t slot, Vec2 cell);

// What an attack on this cell comes to: in words what it takes from the foe who stands there, and what may go wrong, if
// there is anything to tell; whether something stops it for certain; and whether nobody is there to be struck.
struct Outlook {
  std::string text;
  bool blocked = false, empty = false;
};
Outlook outlook(const VariableController& unit, size_t slot, Vec2 cell, const VariableController* foe);

// How many steps a foe will have in his phase: whoever stands beside him may hearten him when it begins.
int stepsToCome(const VariableController& foe);

// Whether this foe can be talked into coming over, and in how many of 100 cases he does.
bool listens(const VariableController& foe);
int persuasion(const VariableController& foe);
// Those whom this unit can talk to.
Units listeners(const VariableController& unit);

}  // namespace prospects
