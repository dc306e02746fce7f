// A player in a new game who goes into the rooms of his house.
#pragma once

#include <string_view>

#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "tests/player.h"

struct HouseGuest : Player {
  HouseGuest() {
    beginNewGame();
    seeTown();
  }
  void enter(std::string_view room) {
    open("senceB");
    pressText("玩家住所");
    pressObject(room);
  }
};
