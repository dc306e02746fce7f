// What the painter's pictures show, part by part, as assets/painter/looks.txt describes it for designers:
//
//   archer: gear=hood bust=leather held=bow back=quiver
//   sniper: archer gear=beret held=rifle
//
// Each word is another look, which is taken over, or a part and its shape. Of shapes parted by | the emblem's variant
// takes one. "color.hair=#..." sets a colour. What comes later in the line counts.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "platform/emblem.h"

using Look = std::map<std::string, std::string, std::less<>>;

class Looks {
 public:
  // The file, read once.
  static const Looks& all();

  // A fault names the file and the line.
  void read(std::string_view text, const std::string& file);
  bool has(std::string_view name) const { return lines_.contains(name); }
  // All parts of the words, from left to right; unknown words are left out.
  Look find(std::string_view words, int variant) const;

 private:
  void take(std::string_view words, uint32_t seed, Look& look) const;

  std::map<std::string, std::string, std::less<>> lines_;
};
