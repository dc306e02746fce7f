// Battles in a dungeon.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "store/saved.h"

namespace dungeon {

// Against whoever lives on the cell.
void fight(int cell);
// Against these, wherever the party stands. The follow-up is what the event manager does with the result; without one,
// the fight is its own reward.
void fight(const std::vector<std::string>& foes, std::string_view followUp = {});

// The event that waits for a result: one of followUps, or "".
inline SavedText followUp() { return SavedText("DiLao_ZhanDouShiJian"); }
// How the last fight ended.
inline constexpr std::string_view victory = "胜利", defeat = "失败";
inline SavedText lastFight() { return SavedText("DiLao_DangQianZhanDouJieGuo"); }
namespace followUps {
inline constexpr std::string_view challenge = "虚空挑战", vampires = "吸血鬼营地";
}

// So many different heroes, none of whom is in the party.
std::vector<std::string> drawHeroes(int count);

}  // namespace dungeon
