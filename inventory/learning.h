// Skill books teach the characters of the account: the player's own ("PLAYEY") and the heroes that he has. What such a
// character knows stands under its tag with _DaTa.
#pragma once

#include <string>
#include <string_view>

#include "store/warehouse.h"

namespace books {

inline constexpr int skillPlaces = 12, passivePlaces = 5;
inline constexpr int highestLevel = 5;
inline constexpr int pointsForOne = 100;  // skill points for a book

inline int places(std::string_view kind) { return kind == active ? skillPlaces : passivePlaces; }
inline SavedInt known(std::string_view who, std::string_view kind, int place) {
  return SavedInt(who, kind == active ? "_DaTa_SKILL_" : "_DaTa_BeiDong_", place);
}
inline SavedInt level(std::string_view who, std::string_view kind, int place) {
  return SavedInt(who, kind == active ? "_DaTa_SKILL_" : "_DaTa_BeiDong_", place, "_Lv");
}
// "剑气", or the name of a passive; "" for 0.
std::string nameOf(int skill, std::string_view kind);

// Where the character knows it; -1 for nowhere.
int placeOf(int skill, std::string_view who, std::string_view kind);

// Teaches what the books of this slot hold, in the place of whatever was known there. False when the character knows it
// already, or when the place holds something of his own.
bool learn(int slot, std::string_view who, int place);

enum class Rise { done, passive, unknown, highest };
Rise rise(int slot, std::string_view who);
// A level adds to the power of a skill's blows and heals. Summons and some others have none.
bool growsByLevels(int skill);

// Skill points for so many books; false when there are fewer.
bool exchange(int slot, int number);

}  // namespace books
