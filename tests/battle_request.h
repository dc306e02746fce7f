// Battles for tests and measurements: an army in the roster, a request in the save, and the scene played by hand.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/game.h"
#include "startup/new_game.h"
#include "store/battle.h"
#include "store/legion.h"
#include "store/node.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"

struct BattleRequest {
  std::string_view kind = kinds::attack;
  std::string land = "野战_草地";
  std::vector<std::string> army = {"ZhaoYun", "ShenXinYue", "ZhaoSiYa", "XiaQingQing", "HanQinHu", "LiYue"};
  int level = 12;
  std::string commander = "LiFeng";
  std::vector<std::string> deputies = {"JiangJun_Jian"};
  std::string soldiers = "1章势力单位";
  int soldierCount = 8, enemyLevel = 9;  // from 10 on, luck adds barracks
  int funds = 5000, food = 200000;

  // Writes a new game with this army and this enemy.
  void write() const {
    beginNewGame();
    for (int place = 0; place < roster::places; ++place) roster::Member(place).number() = roster::nobody;
    for (int position = 0; position < roster::formationPlaces; ++position) roster::formation(position) = roster::nobody;
    roster::levelCap() = 30;
    for (int place = 0; place < static_cast<int>(army.size()); ++place) {
      const Record record(army[size_t(place)]);
      roster::join(place, {.tag = army[size_t(place)],
                           .level = level,
                           .gear = {Piece(record.text("WEAPON"), 100), Piece(record.text("BODY"), 100),
                                    Piece(record.text("ACCESSORIES"), 100)}});
      if (place < roster::formationPlaces) roster::formation(place) = place;
    }
    battle::Request request{.kind = kind,
                            .enemy = battle::Force{.commander = commander,
                                                   .power = "叛军",
                                                   .level = enemyLevel,
                                                   .soldiers = soldierCount,
                                                   .troops = soldiers},
                            .funds = 3000,
                            .grain = 300000,
                            .place = 7,
                            .land = land};
    for (size_t k = 0; k < deputies.size(); ++k) request.enemy->officers.at(k) = deputies[k];
    request.write();
    const run::Node place(7);
    place.terrain() = land;
    place.name() = "北岭";
    run::ourPower() = "赵军";
    run::funds() = funds;
    run::grain() = food;
    run::weather() = run::skies::clear;
    run::daylight() = run::sun;
    run::difficulty() = 100;
    run::revivalsLeft() = 3;
    run::rule(run::rules::weather) = 1;
    legion::level() = 10;
    SavedInt("ZhanDouJiaoCheng") = 1;  // nobody explains how to fight
  }
};
