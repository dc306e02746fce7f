// The places of chapter 4 that can be visited again: who defends them, and what is remembered of them. Saves hold these
// numbers.
#pragma once

#include "campaign/events/story.h"

namespace story {

// Whoever attacks them meets this force. The schedule keeps it on the map, so that nobody is told of another one.
inline constexpr Site portGuard{.commander = "TaLiSi",
                                .officers = {{"JinWeiJun_HuoQiang", "JinWeiJun_HuoQiang", "QiangPaoShi", "QiangPaoShi"}},
                                .level = 26, .soldiers = 20, .troops = "1章军队高级"};
inline constexpr Site mineGuard{.commander = "BuChenQiYin_WuShiPiFu",
                                .officers = {{"WuShi_ZhongQi", "TieJiaQiBing", "WuShi_ZhongQi", "TieJiaQiBing"}},
                                .level = 13, .soldiers = 20, .troops = "2章军队低级"};

// The port of the mercenaries remembers the day on which it deals again, or that it never will.
inline constexpr int portClosed = 888;

// The mine of the refugees, once the player has been there.
struct Mine {
  enum State : int { destroyed = 10, hostile = 11, helped = 12, leftAlone = 13 };
};

// The rift and the elder, once the player has met them.
struct Rift {
  enum State : int { sealed = 1, open = 2, swarming = 3 };
};
struct Elder {
  enum State : int { killed = 1, freed = 2, back = 3 };
};

}  // namespace story
