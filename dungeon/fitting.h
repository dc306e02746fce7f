// Whom of the party a piece of gear would suit, and what it would make of him.
#pragma once

#include <optional>
#include <vector>

#include "hub/wearers.h"

namespace dungeon {

// None for whoever can't wear it.
std::optional<Fitting> fitting(const Piece& piece, int place);
// Who gains most comes first.
std::vector<Fitting> fittings(const Piece& piece);

}  // namespace dungeon
