// A battle in a dungeon, with the party that a run has there: the player's own character and whoever joined him.
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "campaign/setup/own_character.h"
#include "combat/attributes/calculator.h"
#include "data/tables.h"
#include "platform/random.h"
#include "startup/new_game.h"
#include "store/battle.h"
#include "store/piece.h"
#include "store/record.h"

struct DungeonRequest {
  int floor = 1;
  std::string difficulty = "简单";
  int level = 1;                              // of the player's own character
  std::vector<std::string> companions = {};   // heroes, each at the level at which they join here
  std::vector<std::string> inhabitants = {};  // five; whoever lives on the floor
  std::string boss = {};
  std::vector<std::string> namedFoes = {};  // of an event; then nobody else is there
  int enemyLevel = 0;                  // 0: as the floor has it

  static constexpr int cell = 9;

  void write() const {
    beginNewGame();
    createOwnCharacter();
    const auto number = [](std::string_view key, int value) { store().setInt(key, value); };
    number("NewZhanDou", 0);
    number("DiLao_CunDang0", 1);
    number("DiLao_CengShu", floor);
    number("DiLao_TongGuanCengShu", 10);
    number("DiLao_BuJi", 100);
    number("JueSeDengJiShangXian", 30);
    number("ZhanDouJiaoCheng", 1);
    store().setString("DiLaoNanDu", difficulty);
    store().setString("ZhanDouJieGuo", "无");
    constexpr std::string_view enemyBoons[] = {"DiLao_EenmyHp", "DiLao_EenmyZengShang", "DiLao_EenmyJianShang",
                                               "DiLao_EenmyMp"};
    for (int passed = 0; passed < floor; ++passed) store().addInt(enemyBoons[rng().below(0, 4)], 1);

    for (int place = 0; place < 5; ++place) leave(place);
    join(0, "PLAYEY", level, 90, 90);
    for (size_t k = 0; k < companions.size(); ++k)
      join(static_cast<int>(k) + 1, companions[k], 2 * floor, 90, 99);

    constexpr std::pair<std::string_view, int> bag[] = {
        {"TiLiYaoJi", 3}, {"JingShenYaoJi", 3}, {"GanLiang", 5}, {"MaoXianBi", 0}};
    for (int k = 0; k < 4; ++k) {
      store().setString(Key("DiLao_Grid_", k), bag[k].first);
      number(Key("DiLao_GridShuLiang_", k), bag[k].second);
    }
    for (int k = 0; k < 5; ++k)
      store().setString(Key("DiLaoSuiJiDiRen_", k), inhabitants.empty() ? "ShiLaiMu" : inhabitants[size_t(k)]);
    store().setString(Key("DiLaoJieDian_Boss_", cell), boss);
    number(Key("DiLaoDiRenDengJi_", cell),
           enemyLevel != 0 ? enemyLevel : boss.empty() ? rng().between(2 * floor - 1, 2 * floor) : 2 * floor + 3);

    battle::Request request{.kind = kinds::dungeon,
                            .place = 0,
                            .land = "地牢",
                            .music = boss.empty() ? 0 : 3,
                            .dungeonCell = cell,
                            .firstFit = 1};
    if (!namedFoes.empty()) request.namedFoes = namedFoes;
    request.write();
  }

 private:
  // Whoever answered by chance.
  static void createOwnCharacter() {
    ownCharacter::begin();
    for (int question = 1; question <= 7; ++question) {
      int answers = 0;
      while (Record(Key(question, "_", answers + 1), records("answers")).has("caption")) ++answers;
      ownCharacter::answer(question, rng().between(1, answers));
    }
    ownCharacter::finish();
  }

  static void leave(int place) {
    store().setString(Key("DiLao_JueSeHaoMa_", place), "");
    store().setInt(Key("DiLao_JueSeDengJi_", place), 1);
    store().setString(Key("DiLao_JueSeZhuangTai", place), "正常");
    for (const std::string_view part : gearParts) memberGear(part, place).write({});
  }

  static void join(int place, const std::string& who, int level, int least, int most) {
    const Record record(who + "_DaTa");
    store().setString(Key("DiLao_JueSeHaoMa_", place), who + "_DaTa");
    store().setInt(Key("DiLao_JueSeDengJi_", place), level);
    constexpr const char* fields[] = {"WEAPON", "BODY", "ACCESSORIES"};
    for (size_t k = 0; k < 3; ++k)
      memberGear(gearParts[k], place).write(Piece(record.text(fields[k]), rng().between(least, most)));
    JueSeShuXingGuanLi numbers;
    numbers.DiLao_HuoQuZuiDaZhaungTai(place);
    store().setInt(Key("DiLao_JueSeDangQianHp_", place), numbers.JS_MHP);
    store().setInt(Key("DiLao_JueSeDangQianMp_", place), numbers.JS_MMP);
  }
};
