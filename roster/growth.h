// The characters of the account, who go into the dungeons: their attributes are bought with skill points. What such a
// character ("PLAYEY" or a hero) is stands under his tag with _DaTa.
#pragma once

#include <array>
#include <string_view>

#include "store/saved.h"

namespace growth {

struct Attribute {
  std::string_view code;
  const char* name;
  int most;   // 0: each character has a limit of his own
  int scale;  // a full bar
};
inline constexpr std::array<Attribute, 7> attributes = {{{"MHP", "生命", 0, 383},
                                                         {"ATK", "武力", 0, 150},
                                                         {"INT", "智力", 0, 150},
                                                         {"DEF", "物防", 0, 150},
                                                         {"MAC", "魔防", 0, 150},
                                                         {"CS", "暴击", 50, 50},
                                                         {"MOVE", "移动", 6, 6}}};

inline SavedInt value(std::string_view who, const Attribute& of) { return SavedInt(who, "_DaTa_", of.code); }
inline SavedInt bought(std::string_view who, const Attribute& of) { return SavedInt(who, "_DaTa_JD_", of.code); }
int most(std::string_view who, const Attribute& of);

// What so many points (1 or 10) of an attribute cost.
int price(std::string_view who, const Attribute& of, int points);

enum class Answer { done, highest, noPoints };
// Whether they can be bought now, and why not.
Answer obstacle(std::string_view who, const Attribute& of, int points);
Answer buy(std::string_view who, const Attribute& of, int points);
// How far he walks in a dungeon, with the gear that he brings along.
int steps(std::string_view who);

// The player's own character is given up for a rebirth stone: the questions begin anew. False without a stone.
bool rebirth();

}  // namespace growth
