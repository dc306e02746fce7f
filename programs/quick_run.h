// Straight into a campaign, without its pages: for pictures, tests and measurements.
#pragma once

#include "campaign/chapters/country.h"
#include "campaign/run/run.h"
#include "campaign/setup/companion.h"
#include "campaign/setup/own_character.h"
#include "campaign/setup/protagonist.h"
#include "data/tables.h"
#include "dungeon/floors/builder.h"
#include "dungeon/party.h"
#include "hub/achievements.h"
#include "platform/random.h"
#include "store/account.h"
#include "store/catalogue.h"
#include "store/dungeon.h"
#include "store/legion.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"

// The rules as the page offers them, without the page.
inline void usualRules() {
  for (const std::string_view rule : table("run_rules").tags())
    store().setInt(rule, Record(rule, records("run_rules")).integer("default"));
  run::rule(run::rules::days) = 60;
  run::rule(run::rules::revivals) = 5;
  run::rule(run::rules::resources) = 100;
  run::enemyStrength() = 100;
  run::difficulty() = 210;
}

// The town has told its story and given its first gifts.
inline void seeTown() {
  account::welcomed() = 1;
  account::storyTold() = 1;
  account::characterExists() = 1;
}

// The dungeon and the player's house are open.
inline void openDungeon() {
  dungeon::unlocked() = 1;
  SavedInt("JiaoCheng_WanJiaZhuSuoJieShao") = 1;
}

// Who has won all chapters can begin any of them.
inline void openChapters() {
  for (const int first : achievements::firstClear) achievements::clear(first) = achievements::reached;
}

// A run of a chapter, counted from 0, on its first day, as far as rules can make it.
inline void beginRun(int chapter = 0) {
  usualRules();
  run::chapter() = chapter;
  protagonist::make({});
  run::begin();
  chapters::writeMap(chapter);
  chapters::drawGarrisons(chapter);
  companion::setOut("ZhaoFei");
  run::opened() = 1;
  run::active() = 1;
  SavedInt("ZhanLueDiTuTiShi") = 1;  // the map is known
}

// The same with whatever the houses of a stronghold work with: funds, gear, materials, heroes and soldiers.
inline void beginRichRun(int chapter = 0) {
  seeTown();
  beginRun(chapter);
  account::screen() = account::screens::campaign;
  run::funds() = 180000;
  legion::level() = 8;
  for (const char* who : {"ZhaoYun", "JunShi_Jian", "JunShi_Gong", "ShenXinYue", "XiaQingQing"})
    GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(who, 8);
  for (const roster::Member member : roster::members()) member.level() = 12;
  for (const char* gear : {"LongJian", "HuChe", "YuLinJia", "LiangChanPeiJian", "QifuXiangLian"})
    GuDingShuJuHuoQu::ZBCR(gear);
  for (const char* item :
       {"QiangHuaJiaoTan", "JingLianShuiJing", "XiLianShi", "JiNengShu", "YingXiongZhiZheng", "JueXingZhiZheng"})
    ItemRecord(item).owned() = 20;
}

// The player's own character, as somebody makes it who takes any answer, or always the first.
inline void makeOwnCharacter(bool anyAnswer = true) {
  ownCharacter::begin();
  for (int question = 1; question <= 7; ++question) {
    int answers = 0;
    while (Record(Key(question, "_", answers + 1), records("answers")).has("caption")) ++answers;
    ownCharacter::answer(question, anyAnswer ? rng().between(1, answers) : 1);
  }
  ownCharacter::finish();
}

// A dungeon run that has come down to this floor, with a party of three.
inline void beginDungeon(int floor = 1) {
  seeTown();
  openDungeon();
  SavedInt("DiLAoDiTuJieMianTiShi") = 1;
  account::screen() = account::screens::dungeon;
  makeOwnCharacter(false);
  const dungeon::Mode& mode = dungeon::chosenMode();
  dungeon::begin(mode);
  while (dungeon::floor() < floor) dungeon::nextFloor(mode);
  for (const char* hero : {"ZhaoYun", "XiaQingQing"}) dungeon::join(hero, 2 * dungeon::floor());
  dungeon::coins() += 5000;
}
