// Whom of the army a piece of gear would suit that is not his yet, and what it would make of him.
#pragma once

#include <vector>

#include "campaign/members/preview.h"
#include "store/piece.h"

struct Fitting {
  int place;  // in the roster
  std::vector<Change> changes;
  int gain;  // all changes in one number
};

// Who can wear it now; who gains most comes first.
std::vector<Fitting> fittings(const Piece& piece);
