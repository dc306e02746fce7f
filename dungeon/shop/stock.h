// What the two shops of a floor have on their shelves, and what it costs. It is drawn when the floor is made, and stays
// until the next one.
#pragma once

#include "store/cost.h"
#include "store/dungeon.h"

namespace dungeon {

void stockGear();
void stockItems();

int priceOf(const Offer& offer);
// How many of an item the player has: tools on his account, everything else in the bag.
int owned(std::string_view item);
// One of them, into the bag or onto the account.
Purchase buy(const Offer& offer);

}  // namespace dungeon
