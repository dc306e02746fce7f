// What happens to the party of a dungeon run: who joins, and how fit everybody is.
#pragma once

#include <algorithm>
#include <string_view>

#include "platform/numbers.h"
#include "store/dungeon.h"

namespace dungeon {

struct Strength {
  int health, mana;
};
// As much as whoever stands there can have.
Strength strengthOf(int place);
// So much more, up to `most`. What he has beyond it in gear that he has taken off stays his.
inline int raised(int now, int gain, int most) { return std::max(now, std::min(saturatingAdd(now, gain), most)); }
// Fully fit again.
void restore(int place);
// Everybody gets this part of what he can have, 1 for all.
void heal(float part);

bool inParty(std::string_view hero);
// The first place where nobody stands; -1 when the party is full.
int freePlace();
// A hero joins with the gear of his record, fully fit; false when the party is full.
bool join(std::string_view hero, int level);
// A hero leaves, with what he wears; false for the player's own character.
bool dismiss(int place);

}  // namespace dungeon
