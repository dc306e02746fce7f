// What the painter needs to draw a picture for which no file exists.
#pragma once

#include <string>

#include "platform/geometry.h"

struct Emblem {
  std::string kind;   // what sort of picture: "portrait", "figure", "item", "skill", "status", "scene", ...
  std::string shape;  // the sign of its class or kind: "sword", "bow", "staff", "shield", ...
  Color main{90, 110, 150, 255};
  Color accent{230, 200, 120, 255};
  std::string sign;  // the first character of its name
  int variant = 0;   // tells two of a kind apart: hair, stance, pattern

  friend bool operator==(const Emblem&, const Emblem&) = default;
};
