// What the player calls himself: one to five letters.
#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "platform/utf8.h"
#include "store/saved.h"

inline SavedText playerName() { return SavedText("PLAYEY_NAME"); }
inline SavedText playerPicture() { return SavedText("PLAYEY_TouXiang"); }  // his portrait
inline constexpr size_t longestName = 5;

// What was typed, without the blanks around it: a name of nothing but blanks is none.
inline std::string properName(std::string_view typed) {
  std::string name, blanks;
  while (!typed.empty()) {
    const char32_t letter = takeCharacter(typed);
    const bool blank = letter == U' ' || letter == U'\u00a0' || letter == U'\u3000' || (letter >> 4 == 0x200);
    if (blank && name.empty()) continue;
    blanks += utf8(letter);
    if (!blank) name += std::exchange(blanks, {});
  }
  return name;
}

// As other readers of the save count a name: letters beyond the common ones take two.
inline size_t lengthOf(std::string_view name) {
  size_t length = 0;
  while (!name.empty()) length += takeCharacter(name) > 0xffff ? 2 : 1;
  return length;
}
