// Battles for tests and measurements: an army in the roster, a request in the save, and the scene played by hand.
#pragma once

#include <string>
#include <vector>

#include "platform/game.h"
#include "startup/new_game.h"
#include "store/battle.h"
#include "store/record.h"
#include "store/roster.h"

struct BattleRequest {
  std::string kind = std::string(kinds::attack);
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
    const auto text = [](std::string_view key, std::string_view value) { store().setString(key, value); };
    const auto number = [](std::string_view key, int value) { store().setInt(key, value); };
    for (int place = 0; place < roster::places; ++place) roster::Member(place).number() = roster::nobody;
    for (int position = 0; position < roster::formationPlaces; ++position) roster::formation(position) = roster::nobody;
    number("JueSeDengJiShangXian", 30);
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
    text("7_Node_DiTuTag", land);
    text("7_Node_Name", "北岭");
    text("Player_ShiLi", "赵军");
    number("E_JunZi", 3000);
    number("E_JunLiang", 300000);
    number("ZhanYi_JunZi", funds);
    number("ZhanYi_JunLiang", food);
    text("TianQi", "晴天");
    text("ZhanYiBaiTianOrHeiYe", "太阳");
    number("JunTuanDengJi", 10);
    number("ZhengTiNanDu", 100);
    number("ShengYuFuHuoCiShu", 3);
    number("ZhanDouJiaoCheng", 1);
    number("TianQiKaiGuan", 1);
  }
};
