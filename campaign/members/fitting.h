// Whom of the army a piece of gear would suit that is not his yet, and what it would make of him.
#pragma once

#include <vector>

#include "hub/wearers.h"

// Who can wear it now; who gains most comes first.
std::vector<Fitting> fittings(const Piece& piece);
