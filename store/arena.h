// The arena of a campaign, as the map, the battle and its shop know it.
#pragma once

#include "store/saved.h"

namespace arena {

inline SavedInt level() { return SavedInt("DouJiChang_Lv"); }  // of today's opponent
inline SavedInt waves() { return SavedInt("DouJiChang_BoCi"); }  // fought in this run
inline SavedInt foes() { return SavedInt("JingJiChangZhanDouRenShu"); }  // at once, 1 to 5; 0: the opponent of the day
inline SavedInt shopFilled() { return SavedInt("JingJiChangShangDianGengXin"); }  // 0: its goods change when it opens
inline SavedInt trophies() { return SavedInt("DouJiChang_JiangBei"); }

}  // namespace arena
