// Which kind of battle is on, or was asked for. Every rule that depends on it asks here; the save holds the answer.
#pragma once

#include "store/saved.h"

// The kinds, by the words of the save.
namespace kinds {
inline constexpr std::string_view attack = "准备进攻";  // the player strikes a place of the map, or may on this day
inline constexpr std::string_view defence = "正在进攻";  // an enemy strikes one of his, and has to be answered first
inline constexpr std::string_view eventAttack = "事件战斗_玩家进攻", eventDefence = "事件战斗_玩家防御";
inline constexpr std::string_view duel = "单挑", arena = "斗技场", dungeon = "地牢战斗";
inline constexpr std::string_view none = "普通";
}  // namespace kinds

namespace kind {

inline SavedText word() { return SavedText("ZhanYi_DiJunJinGong"); }
inline bool is(std::string_view which) { return store().getString("ZhanYi_DiJunJinGong") == which; }
inline bool dungeon() { return is(kinds::dungeon); }
inline bool duel() { return is(kinds::duel); }
inline bool arena() { return is(kinds::arena); }
// The enemy comes to the player: he stands on the left and moves first.
inline bool defence() { return is(kinds::defence) || is(kinds::eventDefence); }
inline bool attack() { return is(kinds::attack) || is(kinds::eventAttack); }
// Fought by the army of a campaign, on its map or in an event.
inline bool campaign() { return attack() || defence(); }
// Anything else is no battle: nobody takes the field.
inline bool any() { return campaign() || duel() || arena() || dungeon(); }

}  // namespace kind
