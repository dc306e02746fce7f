// Teams that work for the player while time passes, also while the game is closed: the adventure team and the
// logistics team. Every 30 minutes are a round, for up to seven days.
#pragma once

#include <algorithm>

#include "store/stamp.h"

struct IdleTeam {
  static constexpr int longest = 7 * 24 * 60;  // minutes
  std::string_view name;

  // When it set out.
  Stamp departure() const { return Stamp(name); }
  int minutes() const { return std::clamp(whole(departure().minutesOf(longest)), 0, longest); }
  int rounds() const { return minutes() / 30; }
  // How often the player may still claim twelve hours' work at once.
  SavedInt boosts() const { return SavedInt(name, "_GuangGaoJiaSu"); }
};

inline constexpr IdleTeam adventureTeam{"MaoXianDui"};
inline constexpr IdleTeam logisticsTeam{"HouQinDui"};
