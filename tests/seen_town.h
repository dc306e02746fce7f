// A player in the town of a new game, after his first visit.
#pragma once

#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "tests/player.h"

struct SeenTown : Player {
  SeenTown() {
    beginNewGame();
    seeTown();
    open("senceB");
  }
  void pass(int minutes) {
    game.calendar.set(Moment::fromSeconds(game.calendar.now().seconds() + minutes * 60));
    wait(11);  // the town's clock ticks
  }
};
