// What lies above what on the battlefield: the order of its objects. Scene files write these numbers themselves.
//
//   -20 to -10 what surrounds the field, and its ground
//     0 to 8   what lies there: the fallen, marked cells, loot
//    10 to 29  what stands there, however tall it is: trees, walls, towers, giants
//    30 to 79  everybody else, so that a tower hides nobody behind it
//   110 to 122 blows and blasts
//   130        the dark of the night and of the clouds
//   139, 140   the frame around whoever is chosen or aimed at, and what belongs to a unit: health, orders, rank, name
//   200 to 220 what is said and counted over the field
#pragma once

#include <algorithm>

#include "platform/geometry.h"

namespace layers {

inline constexpr int fallen = 0, signs = 140;

// How many rows it is nearer than the farthest one: what is nearer is drawn over what is behind.
inline int nearness(Vec2 place) { return 15 - std::clamp(static_cast<int>(place.y / 100), 0, 15); }
inline int standing(Vec2 place) { return 10 + nearness(place); }
inline int unit(Vec2 place) { return 30 + 3 * nearness(place); }

}  // namespace layers
