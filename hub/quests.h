// The daily quests: their rewards, and the start of a new day. What the whole game counts for them is store/daily.h.
#pragma once

#include <string>
#include <vector>

#include "store/daily.h"

namespace quests {

inline constexpr int number = 12;
inline constexpr int allDone = 7;  // asks for seven of the others

inline SavedInt claimed(int quest) { return SavedInt("MeiRiRenWuLingQu_", quest); }
// The unit whose defeat the bounty asks for.
inline SavedText bounty() { return daily::target(); }
// 1 while the player may ask for new quests.
inline SavedInt renewable() { return SavedInt("MeiRiRenWuGengXin_KeGengXin"); }

const char* title(int quest);
std::string about(int quest);
// So much is done of what is asked for.
int progress(int quest);
int target(int quest);
inline bool done(int quest) { return progress(quest) >= target(quest); }
inline bool waits(int quest) { return done(quest) && claimed(quest) == 0; }  // for its reward to be claimed
// What a claim will bring, in the order of the quest's words: things by their names, "问号" for one of several, and how
// much of each.
struct Reward {
  std::string thing, amount;
};
std::vector<Reward> rewards(int quest);
// Gives the reward and tells what it was; "" when there is none to give.
std::string claim(int quest);

// Everything is open again, counters begin at 0, and there is a new bounty.
void beginDay();

}  // namespace quests
