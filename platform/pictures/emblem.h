// What the painter needs to draw a picture for which no file exists.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "platform/geometry.h"

struct Emblem {
  // "portrait", "figure", "full", "item", "skill", "status", "scene", "tile", "mark", "banner", "seal", "effect"
  // or "cell".
  std::string kind;
  // Words of assets/painter/*.txt, parted by blanks or +: "JianShi woman gear=hood", "剑 龙剑", "sword".
  std::string shape;
  Color main{90, 110, 150, 255};     // this one and the accent as they are: in the colours of its shape
  Color accent{224, 178, 84, 255};
  std::string sign;  // the first character of its name
  int variant = 0;   // tells two of a kind apart: hair, face, pattern

  friend bool operator==(const Emblem&, const Emblem&) = default;
};

// An emblem from what a record says, the general first and the name last: a weapon word, a profession's tag, the unit's
// tag and its name; a type of gear and its name; a skill's family, kind and name. Unknown words do no harm.
Emblem emblemOf(std::string_view kind, std::initializer_list<std::string_view> words);
