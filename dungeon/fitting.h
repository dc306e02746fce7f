// Whom of the party a piece of gear would suit, and what it would make of him.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "hub/wearers.h"

namespace dungeon {

// What a piece gives to somebody of this level: HP, MP, ATK, INT, DEF, MAC, CS and MOVE.
std::array<int, 8> numbersOf(const Piece& piece, int level);

// None for whoever can't wear it.
std::optional<Fitting> fitting(const Piece& piece, int place);
// Who gains most comes first.
std::vector<Fitting> fittings(const Piece& piece);
// Whether it would make anybody stronger.
bool useful(const Piece& piece);

}  // namespace dungeon
