// The monthly sign-in: 30 rewards in a row, one a day. data/sign_in.tsv says what they may be.
#pragma once

#include "store/saved.h"

namespace signIn {

inline constexpr int days = 30;

// The reward of a day, counted from 0, and whether the player has it.
inline SavedText reward(int day) { return SavedText("QianDaoJiangLi_", day); }
inline SavedInt amount(int day) { return SavedInt("QianDaoJiangLi_ShuLiang_", day); }
inline SavedInt claimed(int day) { return SavedInt("QianDaoWanCheng_", day); }

// How many days the player has claimed this month: the next one's number.
inline SavedInt daysClaimed() { return SavedInt("QianDaoTianShu"); }
// 1 when today's reward is taken.
inline SavedInt closed() { return SavedInt("QianDaoKaiQi"); }

// Draws the rewards of a new month; nothing of it is claimed.
void drawMonth();
// The reward of this day, if it is the next one and today's is not taken yet.
bool claim(int day);

}  // namespace signIn
