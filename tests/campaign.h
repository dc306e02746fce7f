// A campaign run for tests, and battles that are over at once.
#pragma once

#include "campaign/map/map_screen.h"
#include "campaign/shops/recruits.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/battle.h"
#include "store/node.h"
#include "tests/player.h"

// On the first day of a run; the game opens on its map.
struct Campaigner : Player {
  explicit Campaigner(int chapter = 0) {
    beginNewGame();
    seeTown();
    beginRun(chapter);
    account::screen() = account::screens::campaign;
  }
};

// In one of his strongholds; nobody explains to him how to hire.
struct Stronghold : Campaigner {
  explicit Stronghold(int node = 0) {
    tavern.visited() = recruitmentOffice.visited() = 1;
    run::Node(node).power() = run::ourPower().get();
    open("senceB");
    const Ref<ChuangGuanController> map = findOne<ChuangGuanController>();
    map->CurrentNodeTag = node;
    map->JinRuJuDian();
  }
};

// Everybody has fought today.
inline void tireArmy() {
  for (const roster::Member member : roster::members()) member.action() = roster::acted;
}

inline void fight(bool won) {
  battle::End end{.IfWin = won,
                  .Sodierdead = won ? int{battle::soldiers()} : 0,
                  .DiRenJunZi = battle::funds(),
                  .DiRenJunLiang = battle::grain()};
  battle::decide(end);
  for (const roster::Member member : roster::inFormation()) member.action() = roster::acted;
}
