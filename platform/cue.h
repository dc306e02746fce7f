// A short sound that answers the player, over whatever else is heard:
//
//   cue("buy");           // the sound cue/buy: a row of data/sounds.tsv, or a file under assets/
//   cue("battle/phase");  // one of another family
//
// Nothing is heard while the player has sounds off.
#pragma once

#include <string_view>

void cue(std::string_view sound, float volume = 1);
