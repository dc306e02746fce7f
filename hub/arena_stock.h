// What the arena's shop gives for trophies: materials and books, then a few heirlooms, each with a price of its own.
#pragma once

#include <string_view>

#include "store/saved.h"

namespace arenaShop {

// Places are counted from 0: first the goods, then the heirlooms.
inline SavedInt goodsCount() { return SavedInt("JingJiChangWuZiShuLiang"); }
inline SavedInt heirloomCount() { return SavedInt("JingJiChangZhuangBeiShuLiang"); }
inline SavedText goods(int place) { return SavedText("JingJiChangShangPin_", place); }
inline SavedText heirloom(int place) { return SavedText("JingJiChangZhuangBei_", place); }
inline SavedFloat goodsFactor(int place) { return SavedFloat("JingJiChangShangPin_FD_", place); }
inline SavedFloat heirloomFactor(int place) { return SavedFloat("JingJiChangZhuangBei_FD_", place); }
// What stands at this place, of either kind.
inline SavedText offer(int place) { return place < goodsCount() ? goods(place) : heirloom(place); }
inline SavedInt stock(int place) { return SavedInt("JingJiChangShangPin_SL_", place); }

void restock();

// What it costs there.
int priceOf(int place);
// Heirlooms and artifacts are for the account; everything else comes by the piece.
bool isHeirloom(std::string_view tag);
// For the price that the player was shown; false when his trophies don't reach.
bool buy(int place, std::string_view tag, int number, int price);

}  // namespace arenaShop
