// Which kind of battle was asked for. Every rule that depends on it asks here; the save holds the answer.
#pragma once

#include <string_view>

#include "combat/battlefield.h"

namespace kind {

inline bool is(std::string_view word) { return Battlefield::mode(word); }
inline bool dungeon() { return is("地牢战斗"); }
inline bool duel() { return is("单挑"); }
inline bool arena() { return is("斗技场"); }
// The enemy comes to the player: he stands on the left and moves first.
inline bool defence() { return is("正在进攻") || is("事件战斗_玩家防御"); }
inline bool attack() { return is("准备进攻") || is("事件战斗_玩家进攻"); }
// Fought by the army of a campaign, on its map or in an event.
inline bool campaign() { return attack() || defence(); }
// Anything else is no battle: nobody takes the field.
inline bool any() { return campaign() || duel() || arena() || dungeon(); }

}  // namespace kind
