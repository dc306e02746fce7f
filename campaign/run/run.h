// A campaign run: one chapter, played day by day on a map of nodes. All of it stands in the save, so it goes on wherever
// the game was left. Here are its keys and what happens to the run as a whole; store/legion.h has the legion,
// roster/roster.h the members, campaign/run/node.h the map.
#pragma once

#include <string>

#include "store/battle_kind.h"
#include "store/saved.h"

namespace run {

inline SavedInt chapter() { return SavedInt("YouXiZhangJie"); }      // counted from 0
inline SavedText title() { return SavedText("ZhanYi_MingCheng"); }
inline SavedInt active() { return SavedInt("NewZhanDou"); }          // 1 from its first day to its end
inline SavedInt opened() { return SavedInt("NewGameZhunBei"); }      // 1 once the opening dialogue is over
// Set up but not entered: the game was left during the opening dialogue ...
bool prepared();
// ... or before that, while a companion was chosen.
bool lacksCompanion();
// The protagonist has fallen for good.
bool leaderless();

inline SavedInt capital() { return SavedInt("ZhanYi_ShouHuMuBiao"); }  // the player's; chapter 5 lets him choose
inline SavedInt day() { return SavedInt("ZhanYi_HuiHe"); }
inline SavedInt dayLimit() { return SavedInt("ZhanYi_GuiDingHuiHe"); }
inline SavedText daylight() { return SavedText("ZhanYiBaiTianOrHeiYe"); }  // "太阳" or "月亮"
inline SavedText weather() { return SavedText("TianQi"); }
void drawWeather();

inline SavedInt funds() { return SavedInt("ZhanYi_JunZi"); }
inline SavedInt grain() { return SavedInt("ZhanYi_JunLiang"); }
inline bool trained(int training) { return SavedInt(training, "_BuDuiXunLian") == 1; }
inline SavedInt event(int number) { return SavedInt("ShiJian_", number); }
// A rule of the run, as its rules page set it.
inline SavedInt rule(std::string_view name) { return SavedInt(name); }
inline SavedInt difficulty() { return SavedInt("ZhengTiNanDu"); }
inline SavedInt enemyStrength() { return SavedInt("DiRenQiangDu"); }

// What kind of battle comes next.
inline SavedText battleKind() { return kind::word(); }
inline constexpr std::string_view ordinaryDay = kinds::attack;   // on a node, if the player wants to
inline constexpr std::string_view underAttack = kinds::defence;  // an enemy has to be answered first

inline SavedInt soldiersKilled() { return SavedInt("ZhanYi_ShiBing"); }
inline SavedInt commandersKilled() { return SavedInt("ZhanYi_JiangLing"); }

// Sets everything back for a run of the chosen chapter, by the rules that were chosen for it.
void begin();
// The supplies of a new day: what can be redrawn, who can act. The calendar goes on by one.
void nextDay();
// Counts what the player's strongholds offer: each city and each camp improves the services of all. The first time in a
// run, the garrisons of the whole map are filled up too.
void surveyMap();
// Today's opponent in the arena.
void drawArenaOpponent();

}  // namespace run
