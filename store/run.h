// What the save keeps of a campaign run: one chapter, played day by day on a map of nodes. It goes on wherever the game
// was left. The legion stands in store/legion.h, the members in store/roster.h, the map in store/node.h; what happens
// to a run is campaign/run/run.h.
#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "store/battle_kind.h"
#include "store/saved.h"

namespace run {

inline SavedInt chapter() { return SavedInt("YouXiZhangJie"); }      // counted from 0
inline SavedText title() { return SavedText("ZhanYi_MingCheng"); }
inline SavedInt active() { return SavedInt("NewZhanDou"); }          // 1 from its first day to its end
inline SavedInt opened() { return SavedInt("NewGameZhunBei"); }      // 1 once the opening dialogue is over

inline SavedText ourPower() { return SavedText("Player_ShiLi"); }
// What decides a run: up to three places to take and up to two to keep, counted from 0, each with the power that holds it
// at first. -99: there is none.
inline constexpr int goals = 3, guardedPlaces = 2;
inline constexpr std::array<std::string_view, 3> endings = {"", "1", "2"};  // of their keys
inline SavedInt goal(int k) { return SavedInt("ZhanYi_MuBiao", endings.at(static_cast<size_t>(k))); }
inline SavedText goalPower(int k) { return SavedText("ZhanYi_ShiLi", endings.at(static_cast<size_t>(k))); }
// The usurper who joins the war of chapter 4 attacks, but it is won without him.
inline int neededGoals() { return chapter() == 3 ? 1 : goals; }
inline SavedInt guarded(int k) { return SavedInt("ZhanYi_ShouHuMuBiao", endings.at(static_cast<size_t>(k))); }
inline SavedText guardedPower(int k) { return SavedText("ZhanYi_ShouHuMuBiaoShiLi", endings.at(static_cast<size_t>(k))); }
inline SavedInt capital() { return guarded(0); }  // the player's; chapter 5 lets him choose
inline SavedInt day() { return SavedInt("ZhanYi_HuiHe"); }
inline SavedInt dayLimit() { return SavedInt("ZhanYi_GuiDingHuiHe"); }
inline SavedText daylight() { return SavedText("ZhanYiBaiTianOrHeiYe"); }
inline constexpr std::string_view sun = "太阳", moon = "月亮";
inline SavedText weather() { return SavedText("TianQi"); }
namespace skies {
inline constexpr std::string_view clear = "晴天", clouds = "阴天", drizzle = "小雨", rain = "大雨";
}

inline SavedInt funds() { return SavedInt("ZhanYi_JunZi"); }
inline SavedInt grain() { return SavedInt("ZhanYi_JunLiang"); }
inline SavedInt trained(int training) { return SavedInt(training, "_BuDuiXunLian"); }  // 1: the army has learned it
// Some of them, by their numbers in data/trainings.tsv. The first four have four steps, of which these are the first.
namespace trainings {
inline constexpr int firstAid = 10, forging = 14, mining = 18, command = 42, catapult = 23, secondCatapult = 25,
                     adviser = 35, barracks = 38, campBarracks = 46, moreCampBarracks = 47;
}
// How many of the four steps are learned.
inline int stepsLearned(int firstStep) {
  int steps = 4;
  while (steps > 0 && trained(firstStep + steps - 1) == 0) --steps;
  return steps;
}
inline SavedInt event(int number) { return SavedInt("ShiJian_", number); }
// The numbers of all events that have happened, whatever their chapter was.
std::vector<int> events();
inline SavedInt eventToday() { return SavedInt("ShiJianChuFa"); }  // 1 once one has opened
inline SavedInt chanceEvent() { return SavedInt("SuiJiShiJian_HuiHe"); }  // the last day on which one came by chance
inline SavedInt effect(int number) { return SavedInt("ShiJian_NengLi", number); }  // that an event has left; 1: it holds
inline SavedInt moreFunds() { return SavedInt("ShiJian_JunZiShouRuZengJia"); }     // each day
inline SavedInt moreCoke() { return SavedInt("ShiJian_JiaoTanZengJia"); }
// What events have given to all units of a side, "Player" or "Enemy".
inline SavedFloat moreDamage(std::string_view side) { return SavedFloat("ShiJian_NengLi_ZengShang_", side); }
inline SavedInt moreHealth(std::string_view side) { return SavedInt("ShiJian_NengLi_MHp_", side); }

// A rule of the run, as its rules page set it. What each position of a switch means tells data/run_rules.tsv.
inline SavedInt rule(std::string_view name) { return SavedInt(name); }
// Whether one holds in a fight. Rules stay in the save after their campaign, and a dungeon has none of them.
inline bool holds(std::string_view name) { return rule(name) == 1 && !kind::dungeon(); }
namespace rules {
inline constexpr std::string_view development = "KaiFaXianZhi", stamina = "TiLiXianZhi",
                                  heirlooms = "ChuanChengOrShenQiXianZhi", yields = "ZengJiaZiYuanHuoQu",
                                  reinforcements = "DiJunRenYuanJun", looters = "DiRenShiQu", mortality = "SiWangMoShi",
                                  attacks = "JinGongPinLv", weather = "TianQiKaiGuan", engines = "QiXieQiYong",
                                  enemyLevels = "DiRenDengJiMoShi", mana = "FaLiXingShi", wounds = "ShouShangXingShi";
// The sliders of the page.
inline constexpr std::string_view days = "TianShuXianZhi", deathRate = "ZhenWangLv", revivals = "FuHuoCiShu",
                                  resources = "ChuShiZiYuan", enemyStrength = "DiRenQiangDu";
}  // namespace rules
inline SavedInt difficulty() { return SavedInt("ZhengTiNanDu"); }
inline SavedInt enemyStrength() { return rule(rules::enemyStrength); }
// Then each battle arms the enemy, too; and while there is peace, no garrison grows.
inline bool garrisonsFollowLegion() { return rule(rules::enemyLevels) != 0; }
inline SavedInt revivalsLeft() { return SavedInt("ShengYuFuHuoCiShu"); }

// What its end counts.
inline SavedInt soldiersKilled() { return SavedInt("ZhanYi_ShiBing"); }
inline SavedInt commandersKilled() { return SavedInt("ZhanYi_JiangLing"); }
inline SavedInt goldFound() { return SavedInt("ZhanYiJinBiHuoQuJiShu"); }
inline SavedInt couponsFound() { return SavedInt("ZhanYiDianQuanHuoQuJiShu"); }
inline SavedText obituary() { return SavedText("ZhanYiZhenWangDuiYou"); }  // a line for each of the dead
// These a dungeon counts too.
inline SavedInt heroesLost() { return SavedInt("ZhanYiZhenWangShuLiang"); }
inline SavedInt soldiersLost() { return SavedInt("ZhanYiZhenWangShuLiang_ShiBing"); }
inline SavedInt timesBeaten() { return SavedInt("ZhanYiBeiJiDaoShuLiang"); }

// Whoever fought rests for the day, unless the player has lifted that in the town. Empty: it holds.
inline SavedText restAfterBattle() { return SavedText("ZhanYiXingDongXianZhi"); }
inline constexpr std::string_view restOn = "开", restOff = "关";

// Whether a service of the strongholds has drawn what it offers today.
inline constexpr std::string_view undrawn = "未刷新", drawn = "已刷新";

}  // namespace run
