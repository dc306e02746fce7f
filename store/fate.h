// How a fighter came out of his last battle, as a campaign and a dungeon keep it.
#pragma once

#include <string_view>

namespace fates {
inline constexpr std::string_view fit = "正常", wounded = "重伤", fallen = "阵亡";
}
