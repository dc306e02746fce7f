// A campaign run for tests, and battles that are over at once.
#pragma once

#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/battle.h"
#include "store/node.h"
#include "tests/player.h"

inline void fight(bool won) {
  battle::End end{.IfWin = won,
                  .Sodierdead = won ? int{battle::soldiers()} : 0,
                  .DiRenJunZi = battle::funds(),
                  .DiRenJunLiang = battle::grain()};
  battle::decide(end);
  for (int position = 0; position < roster::formationPlaces; ++position) {
    const int place = roster::formation(position);
    if (place != roster::nobody) roster::Member(place).action() = "已行动";
  }
}
