// What a run is worth to the player's account when it ends, and whether it has ended.
#pragma once

#include <string_view>

namespace run {

struct Spoils {
  int kills = 0;
  int experience = 0, gold = 0, coupons = 0;
  int medals = 0, skillPoints = 0, chests = 0;  // only for a victory
};

// Kills of an earlier run that was never finished are paid when the next one begins.
bool unpaidKills();
Spoils payUnpaidKills();
// The run is lost, and over.
Spoils settleDefeat();

struct Victory {
  int score = 0;
  std::string_view grade;  // as the end shows it, "SSS" to "C" in its colour
  Spoils spoils;
};
// The enemy's capital has fallen: the run is over.
Victory settleVictory();
// Chests, medals and skill points of a victory on this difficulty: for the worst grade and for the best.
struct Prospect {
  Spoils least, most;
};
Prospect prospect(int difficulty);

// The run ends with the loss of this one.
bool mustHold(int node);
// An enemy holds it whom the player has to drive out there to win.
bool isGoal(int node);

}  // namespace run
