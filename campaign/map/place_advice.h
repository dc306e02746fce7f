// What the page of a place says in words: what it is worth, who defends it, and what to have ready before taking it.
#pragma once

#include <string>

#include "store/node.h"

std::string worthOf(const run::Node& node);

struct Garrison {
  std::string men, danger;  // "" danger: nothing is to be feared there
};
Garrison garrisonOf(const run::Node& node);
