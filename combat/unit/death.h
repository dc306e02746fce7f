// What becomes of a hero who falls.
#pragma once

// In percent, how often he is dead, not just wounded. What the troops have learned helps, but not in a duel.
int chanceOfDeath();
