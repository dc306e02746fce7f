// What the player calls himself: one to five letters.
#pragma once

#include <string_view>

#include "platform/utf8.h"
#include "store/saved.h"

inline SavedText playerName() { return SavedText("PLAYEY_NAME"); }
inline constexpr size_t longestName = 5;

// As other readers of the save count a name: letters beyond the common ones take two.
inline size_t lengthOf(std::string_view name) {
  size_t length = 0;
  while (!name.empty()) length += takeCharacter(name) > 0xffff ? 2 : 1;
  return length;
}
