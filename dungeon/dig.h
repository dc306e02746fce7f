// What the party knows of a floor, and how it clears its way.
#pragma once

#include <string>

#include "store/dungeon.h"

namespace dungeon {

// Whatever lies beside a cell that was visited is known from then on.
void lookAround();

inline SavedInt digTools() { return SavedInt("WaJueGongJu_DURGQUANTITY"); }

struct Dug {
  bool done = false;  // a tool was used
  std::string title = {}, detail = {}, hint = {};
};
// Digs through rubble. Rock becomes rubble first.
Dug dig(int cell);

}  // namespace dungeon
