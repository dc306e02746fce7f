// The legion of a campaign: its level, from 1 to 35, sets how strong recruits, goods and attackers are.
#pragma once

#include <string>

#include "store/saved.h"

namespace legion {

inline constexpr int highestLevel = 35;
inline SavedInt level() { return SavedInt("JunTuanDengJi"); }
inline SavedInt experience() { return SavedInt("JunTuanExp"); }

// What it takes to rise from this level.
constexpr int experienceFor(int level) { return level < 11 ? 100 : level < 23 ? 200 : 300; }
// "40/100", or "40/Max" at the highest level.
std::string progress();
// Adds experience and turns it into levels. At the highest one it only gathers.
void gain(int experience);

}  // namespace legion
