// What the daily quests count. Whoever does such a deed counts it here: daily::count(daily::trades, 5). The quests
// themselves are hub/quests.h.
#pragma once

#include "store/saved.h"

namespace daily {

inline constexpr std::string_view enemies = "JiShaShu_MRW", bounty = "ShiFouJiSha_MRW", chests = "DaKaiBaoXiang_MRW",
                                  trades = "JiaoYi_MRW", adventures = "MaoXianDui_MRW", deliveries = "HouQinDui_MRW",
                                  victories = "TongGuan_MRW", quests = "QuanRenWu_MRW", crafts = "ZhiZuoDaoJu_MRW",
                                  refinements = "JingLian_MRW", reforgings = "XiLian_MRW", lessons = "JiaDian_MRW";

inline void count(std::string_view deed, int times = 1) { SavedInt(deed) += times; }
// The unit whose defeat the bounty asks for.
inline SavedText target() { return SavedText("JiShaMuBiao_MRW"); }

}  // namespace daily
