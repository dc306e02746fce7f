// A campaign run for tests, and battles that are over at once.
#pragma once

#include "campaign/chapters/country.h"
#include "campaign/run/node.h"
#include "campaign/run/run.h"
#include "campaign/setup/companion.h"
#include "campaign/setup/protagonist.h"
#include "data/tables.h"
#include "roster/roster.h"
#include "startup/new_game.h"
#include "store/battle.h"
#include "tests/player.h"

// The rules as the page offers them, without the page.
inline void usualRules() {
  for (const std::string_view rule : table("run_rules").tags())
    store().setInt(rule, Record(rule, records("run_rules")).integer("default"));
  SavedInt("TianShuXianZhi") = 60;
  SavedInt("FuHuoCiShu") = 5;
  SavedInt("ChuShiZiYuan") = 100;
  SavedInt("DiRenQiangDu") = 100;
  SavedInt("ZhengTiNanDu") = 210;
}

// The town has told its story and given its first gifts.
inline void seeTown() {
  for (const char* told : {"XinShouJiaoCheng", "XinYouXiBeiJingJieShao", "PLAYEY_CSH"}) store().setInt(told, 1);
}

// A run of chapter 1 on its first day, as far as rules can make it.
inline void beginRun() {
  usualRules();
  run::chapter() = 0;
  protagonist::make({});
  run::begin();
  chapters::writeMap(0);
  chapters::drawGarrisons(0);
  companion::setOut("ZhaoFei");
  run::opened() = 1;
  run::active() = 1;
}

inline void fight(bool won) {
  battle::End end{.won = won,
                  .soldiers = won ? int{battle::soldiers()} : 0,
                  .enemyFunds = battle::funds(),
                  .enemyGrain = battle::grain()};
  battle::decide(end);
  for (int position = 0; position < roster::formationPlaces; ++position) {
    const int place = roster::formation(position);
    if (place != roster::nobody) roster::Member(place).action() = "已行动";
  }
}
