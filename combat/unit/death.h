// What becomes of a hero who falls.
#pragma once

#include "store/battle_kind.h"

// In percent, how often he is dead, not just wounded. What the troops have learned helps, but not in a duel.
int chanceOfDeath(bool duel = kind::duel());
