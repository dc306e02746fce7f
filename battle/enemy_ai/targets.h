// Whom a unit of the enemy's phase goes for, whom it hits once it stands, and why. These are questions: nothing on the
// battlefield changes by them.
#pragma once

#include <vector>

#include "combat/unit/variable_controller.h"

namespace targets {

enum class Why {
  nobody,        // there is nobody to choose
  itself,        // the skill works on whoever uses it
  worstWounded,  // has the smallest part of its health left
  nearest,       // the nearest foe that it sees
  unseen,        // all foes are hidden: any of them
  keepsAway,     // nobody needs its help: it only walks away from the nearest foe
  healthy,       // whoever its help reaches does not need it
};

struct Choice {
  Why why = Why::nobody;
  VariableController* unit = nullptr;
};

// Whoever taunts it, if he stands and it sees him: it must strike him, and nobody else.
VariableController* taunter(const VariableController& who);
// The skills that a unit can use now, by their slots.
std::vector<int> ready(const VariableController& who);
// Before it moves, with the skill of this slot.
Choice toApproach(VariableController& who, int slot);
// Once it stands, of those on the cells that its skill reaches.
Choice toHit(VariableController& who, int slot, const std::vector<Vec2>& cells);

}  // namespace targets
