// Whom of the party a piece of gear would suit, and what it would make of him.
#pragma once

#include <vector>

#include "hub/wearers.h"

namespace dungeon {

// Who gains most comes first.
std::vector<Fitting> fittings(const Piece& piece);

}  // namespace dungeon
