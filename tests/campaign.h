// A campaign run for tests, and battles that are over at once: they write what the battle scene would have written.
#pragma once

#include "campaign/chapters/country.h"
#include "campaign/run/node.h"
#include "campaign/run/run.h"
#include "campaign/setup/companion.h"
#include "campaign/setup/protagonist.h"
#include "data/tables.h"
#include "roster/roster.h"
#include "startup/new_game.h"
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
  const run::Node node(SavedInt("CurrentNode"));
  const bool attack = run::battleKind() == run::ordinaryDay;
  if (attack && won) node.power() = run::ourPower();
  if (run::battleKind() == run::underAttack) {
    SavedText("DiRenJinGong", SavedInt("YingZhanShiLi") == 1 ? "1" : "") = "未进攻";
    if (!won) run::occupy(node);
  }
  for (int position = 0; position < roster::formationPlaces; ++position) {
    const int place = roster::formation(position);
    if (place != roster::nobody) roster::Member(place).action() = "已行动";
  }
  if (won) run::soldiersKilled() += SavedInt("E_ShiBingShuLiang");
  SavedText("ZhanDouJinCheng") = "结束";
  SavedText("ZhanDouJieGuo") = won ? "战斗胜利" : "战斗失败";
}
