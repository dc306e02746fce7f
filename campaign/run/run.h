// What happens to a campaign run as a whole. What the save keeps of it is store/run.h.
#pragma once

#include "store/run.h"

namespace run {

// Set up but not entered: the game was left during the opening dialogue ...
bool prepared();
// ... or before that, while a companion was chosen.
bool lacksCompanion();
// The protagonist has fallen for good.
bool leaderless();

// Sets everything back for a run of the chosen chapter, by the rules that were chosen for it.
void begin();
// The supplies of a new day: what can be redrawn, who can act. The calendar goes on by one.
void nextDay();
// Counts what the player's strongholds offer: each city and each camp improves the services of all. The first time in a
// run, the garrisons of the whole map are filled up too.
void surveyMap();
void drawWeather();
// Today's opponent in the arena.
void drawArenaOpponent();

}  // namespace run
