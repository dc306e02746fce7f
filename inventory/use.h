// What the consumables of the account do when they are used: boxes with gear, the adventure chest, books, and stones that
// make a character stronger. The two chests from which the player chooses a book open a panel of their own (hub/home/).
#pragma once

#include <string>
#include <string_view>

namespace consumables {

inline constexpr int mostAtOnce = 50;

struct Use {
  bool spent = false;
  std::string told;       // what came of it, or why nothing did
  std::string_view cue{};  // its sound
};
// Uses one of an item, on this character of the account ("PLAYEY" or a hero) where it works on one.
Use use(std::string_view tag, std::string_view who);

// As many skill points as the account can hold.
int mostSkillPoints();

}  // namespace consumables
