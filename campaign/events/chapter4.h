// Who defends the places of chapter 4 that can be visited again.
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

}  // namespace story
