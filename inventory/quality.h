// What a piece of gear is worth, as a colour and a word.
#pragma once

#include <string_view>

#include "platform/geometry.h"

struct Worth {
  Color color;
  std::string_view word;
};

// By its number, from 0 for junk to 8 for an artifact. Shops of a dungeon grade their goods so.
const Worth& worthOf(int grade);
// By the quality of its record; the many ordinary pieces by how far they are refined, in percent.
Worth worthOf(std::string_view quality, float refine);
