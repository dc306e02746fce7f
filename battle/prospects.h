// What an order would come to, for the player to see before he gives it.
#pragma once

#include <string>
#include <vector>

#include "combat/unit/variable_controller.h"

namespace prospects {

// Who or what a shot of this skill would strike before it reaches the cell; none when the way is free.
Ref<VariableController> inTheWay(const VariableController& unit, size_t slot, Vec2 cell);

// What a blow of this skill takes from the foe, as far as nothing special happens; 0 when it does no harm.
int harm(const VariableController& unit, size_t slot, const VariableController& foe);
// The same in words, with what his armour leaves of it; empty when it does no harm.
std::string outlook(const VariableController& unit, size_t slot, const VariableController& foe);

// Whether this foe can be talked into coming over, and in how many of 100 cases he does.
bool listens(const VariableController& foe);
int persuasion(const VariableController& foe);
// Those whom this unit can talk to.
std::vector<Ref<VariableController>> listeners(const VariableController& unit);

}  // namespace prospects
