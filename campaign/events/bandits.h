// The bandits who come for tribute: more of them with the days.
#pragma once

#include <algorithm>
#include <array>
#include <utility>

#include "campaign/events/story.h"
#include "platform/random.h"
#include "store/legion.h"
#include "store/run.h"

namespace story {

// How many soldiers before day 5, before day 10, before day 20, and later: from the least to the most.
inline Site bandits(const std::pair<int, int> (&soldiers)[4]) {
  static constexpr std::array<std::string_view, 5> kinds = {"ShanZei_Qiang", "ShanZei_Jian", "ShanZei_Fu", "ShanZei_Gong",
                                                            "ShanZei_QiBing"};
  const int day = run::day();
  const size_t age = day < 5 ? 0 : day < 10 ? 1 : day < 20 ? 2 : 3;
  Site band{.name = "山贼", .power = "山贼", .commander = rng().pick(kinds), .officers = {{"", "", "", ""}},
            .level = legion::level(), .troops = "山贼"};
  for (size_t k = 0; k < std::min<size_t>(2 * age, 4); ++k) (*band.officers)[k] = rng().pick(kinds);
  band.soldiers = rng().between(soldiers[age].first, soldiers[age].second);
  return band;
}

}  // namespace story
