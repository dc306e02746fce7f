// The change of phases, as the units feel it. What the player sees and hears of it belongs to the battle scene.
#pragma once

namespace turns {

// Bodies of the enemy lie for some phases; those of the player stay.
void clearBodies();
// One side's phase ends, and the turns of the other side's units begin. Call it once before the first phase too, as if
// the enemy's had ended.
void change(bool playersPhaseEnds);

}  // namespace turns
