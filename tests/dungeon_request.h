// A fight in a dungeon: a run on its way down, with the party that it has there.
#pragma once

#include <string>
#include <vector>

#include "dungeon/battles.h"
#include "dungeon/floors/builder.h"
#include "dungeon/party.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/record.h"

struct DungeonRequest {
  int floor = 1;
  std::string difficulty = "简单";
  int level = 1;                             // of the player's own character
  std::vector<std::string> companions = {};  // heroes, each at the level at which they join on this floor
  bool boss = false;                         // against whoever guards the way down
  std::vector<std::string> foes = {};        // or against these

  // Begins a new game and its run, and goes into the fight.
  void fight() const {
    beginNewGame();
    seeTown();
    makeOwnCharacter();
    for (const char* told : {"ZhanDouJiaoCheng", "DiLaoMoShiJieSuo", "DiLAoDiTuJieMianTiShi"}) store().setInt(told, 1);
    SavedText("DangQianJieMian") = "地牢";
    dungeon::difficulty() = difficulty;
    dungeon::mode() = floor > 10 ? dungeon::modes::endless : dungeon::modes::random;
    const dungeon::Mode& mode = dungeon::chosenMode();
    dungeon::begin(mode);
    while (dungeon::floor() < floor) dungeon::nextFloor(mode);
    dungeon::Member{0}.level() = level;
    dungeon::restore(0);
    for (const std::string& hero : companions) dungeon::join(hero, 2 * floor);
    if (!foes.empty()) return dungeon::fight(foes);
    int cell = 0;
    while (dungeon::Cell{cell}.type() != (boss ? dungeon::types::boss : dungeon::types::fight)) ++cell;
    dungeon::fight(cell);
  }
};
