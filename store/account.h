// The player's account: its level, which grows with experience from the whole game, and its talents.
#pragma once

#include "store/saved.h"

namespace account {

inline constexpr int highestLevel = 100;
inline SavedInt level() { return SavedInt("PLAYEY_LV"); }
// 1 once the story of the first visit and the questions that follow are done.
inline SavedInt storyTold() { return SavedInt("XinYouXiBeiJingJieShao"); }
// 1 once the newcomer's gift is taken.
inline SavedInt welcomed() { return SavedInt("XinShouJiaoCheng"); }
inline SavedInt experience() { return SavedInt("PLAYEY_CurrentExp"); }

// 1 once the player's own character is finished.
inline SavedInt characterExists() { return SavedInt("PLAYEY_CSH"); }
// How far an attribute ("ATK") of one of its characters, "PLAYEY" or a hero, can grow.
inline SavedInt limit(std::string_view who, std::string_view attribute) {
  return SavedInt(who, "_DaTa_", attribute, "_SX");
}
inline SavedInt victories() { return SavedInt("PLAYEY_TongGuan"); }  // campaigns that it has won
// How many enemies it has defeated, and 1 for each unit that it has met in battle.
inline SavedInt defeated() { return SavedInt("PLAYEY_SDS"); }
inline SavedInt met(std::string_view unit) { return SavedInt(unit, "_JieSuoXianShi"); }

// What the town shows when it is entered next.
inline SavedText screen() { return SavedText("DangQianJieMian"); }
namespace screens {
inline constexpr std::string_view town = "主界面", campaign = "战役", dungeon = "地牢";
}

// What it takes to rise from this level.
int experienceFor(int level);
// Adds experience and turns it into levels. At the highest one it only gathers.
void gain(int experience);

inline SavedInt talentLevel(std::string_view tag) { return SavedInt(tag, "_Lv"); }
// What a talent of the account adds at its level.
inline float talent(std::string_view tag) {
  return SavedFloat(tag, "_ZengFu") * static_cast<float>(talentLevel(tag));
}

}  // namespace account
