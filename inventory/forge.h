// What a smith does to a piece of gear, wherever it lies: in a warehouse, on a hero, or as the account's own copy. Each
// smith has his own prices; nothing is paid for nothing.
#pragma once

#include "store/cost.h"
#include "store/piece.h"

namespace forge {

inline constexpr int mostStars = 5;
inline constexpr int fullyRefined = 150;  // the last refinement may go beyond it

enum class Answer { done, nothing, finished, unskilled, tooPoor };

// One star more.
Answer enhance(const Place& place, const Cost& cost);
// `least` to `most` percent more.
Answer refine(const Place& place, const Cost& cost, int least, int most);
// What a reforging has brought for one of the four slots, 0 for no trait. It waits with the piece, also while the game is
// closed, until the player takes it or keeps the old one.
void offerTrait(const Place& place, int slot, int trait);
void answerTrait(const Place& place, bool taken);

}  // namespace forge
