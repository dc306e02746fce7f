// What a dungeon run is worth to the player's account when it ends.
#pragma once

#include <array>
#include <string>

namespace dungeon {

enum class Ending { givenUp, cleared, starved, wiped };

struct Settlement {
  // Headline, floor, kills, medals, gold, coupons, skill points, experience, loot, rating.
  std::array<std::string, 10> lines;
  std::string prizes;  // of a cleared dungeon
};

// Pays the account, carries out what the bag holds, and closes the run.
Settlement settle(Ending how);

}  // namespace dungeon
