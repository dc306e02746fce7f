// How close some heroes are to the protagonist. It grows step by step, by a dialogue each (data/talks.txt). Each run begins
// anew: data/affinity.tsv says with what.
#pragma once

#include "platform/component.h"
#include "store/saved.h"

namespace affinity {

inline bool possible(std::string_view hero) { return SavedInt(hero, "_HaoGanDuDuiHua") == 1; }
inline SavedInt of(std::string_view hero) { return SavedInt(hero, "_HaoGan"); }  // the steps that were won
inline SavedInt most(std::string_view hero) { return SavedInt(hero, "_HaoGanMax"); }
std::string hearts(std::string_view hero);  // the same as the player sees it: "♥♥♡"

// A step: its title, what it brings as the player reads it, the answer that wins it, and the reward that was chosen; 0:
// none yet.
inline SavedText title(std::string_view hero, int step) { return SavedText(hero, "_HaoGanJieShao", step); }
inline SavedText brings(std::string_view hero, int step) { return SavedText(hero, "_HaoGanXiaoGuo", step); }
inline SavedInt rightAnswer(std::string_view hero, int step) { return SavedInt(hero, "_HaoGanXiaoGuo", step, "_ZhengQueDaAn"); }
inline SavedInt choice(std::string_view hero, int step) { return SavedInt(hero, "_HaoGanXiaoGuo", step, "_YiXuanZe"); }

// One dialogue a day, with whomever.
inline SavedInt talkedToday() { return SavedInt("DuiHuaWanCheng"); }
inline SavedInt talkedToday(std::string_view hero) { return SavedInt(hero, "_HaoGanDuDuiHuaWanCheng"); }

inline bool canTalk(std::string_view hero) {
  return possible(hero) && of(hero) < most(hero) && talkedToday() != 1 && talkedToday(hero) == 0;
}

// What friends bring in each day, or eat up.
struct Help {
  int funds = 0, coke = 0, grain = 0;
};
Help dailyHelp();

void begin();

}  // namespace affinity

// The same for scenes; it stands on the town's object.
class HaoGanDuShuJu : public Component {
 public:
  void HaoGanDuDaTa() { affinity::begin(); }
};
