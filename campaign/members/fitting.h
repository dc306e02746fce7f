// Whom of the army a piece of gear would suit that is not his yet, and what it would make of him.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "hub/wearers.h"

// None for whoever can't wear it now. `place`: his in the roster.
std::optional<Fitting> fitting(const Piece& piece, int place);
// Who can wear it now; who gains most comes first.
std::vector<Fitting> fittings(const Piece& piece);
// Whether it would make anybody stronger.
bool useful(const Piece& piece);
// Whether armour that he can wear now lies in the warehouse.
bool armourWaits(int place);
// What stands there when it suits nobody: they lack the level, or none of them ever wears such a thing.
std::string whyNobody(const Piece& piece);
