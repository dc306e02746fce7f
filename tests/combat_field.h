// A plain battlefield for tests: all tables, units of two sides, and every word that was shown over them.
#pragma once

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "combat/spawn_unit.h"
#include "combat/turns.h"
#include "combat/verbs.h"
#include "data/tables.h"
#include "platform/game.h"

class TestField : public Battlefield {
 public:
  struct Loot {
    std::string tag;
    int count;
  };
  std::vector<int> words;
  std::vector<Loot> loot;
  std::vector<int> numbers;
  std::map<std::string, std::set<Tick>> heard;  // of each sound, when

  bool said(int word) const { return std::ranges::find(words, word) != words.end(); }
  void showWord(VariableController&, int word) override { words.push_back(word); }
  void showNumber(VariableController&, int number, int, bool) override { numbers.push_back(number); }
  void playVoice(const std::vector<Clip>& clips) override {
    if (!clips.empty() && clips.front()) heard[clips.front().source()->path].insert(Game::current().now());
  }
  void dropLoot(std::string_view tag, int, int count, std::string_view, Vec2) override {
    loot.push_back({std::string(tag), count});
  }
};

// The last number of a table that counts its records: "skills", "passives" or "traits".
inline int lastOf(std::string_view counted) { return static_cast<int>(table(counted).tags().size()); }

struct Arena {
  Arena() {
    for (const std::string_view table : tableNames) writeTable(table);
    store().setInt("JueSeDengJiShangXian", 30);
  }
  Game game;
  TestField field;

  // A unit with plain numbers: 1000 health and mana, no passives or traits, nothing left to chance.
  VariableController& unit(std::string_view side, Vec2 place, std::string_view tag = "ZhanShi", int level = 10) {
    VariableController& made = spawnUnit({.tag = tag, .side = side, .place = place, .level = level});
    made.BeiDongSkill_Tag.fill(0);
    made.ZhuangBeiTeXing.assign(15, 0);
    made.WeaponTeXing = made.BodyTeXing = made.AccessoriesTeXing = {};
    made._ZhuangTaiDiKang = made._JiShaHuiXue = made._JiShaHuiLan = 0;
    made.HpHuiFuLiang = made.MpHuiFuLiang = 0;
    made._DunPai = made._PiFeng = false;
    made._XiXueLv = made.WuShangJianMianLv = made.FaShangJianMianLv = made._DiaoBaoLv = made.ExpHuoQu = 0;
    made._QuanJuXiaoGuo = false;
    made.ShangHaiZengJiaLv = 1;
    made.ATK = made.INT = 100;
    made.DEF = made.MAC = made.CS = 0;
    made.health().MaxHp = made.health().CurrentHp = made.health().MaxMp = made.health().CurrentMp = 1000;
    made.ShuaXinJiNengShangHai();
    recount();
    return made;
  }
  void recount() {
    field.refreshRoles();
    field.JunLiGengXin(0, nullptr);
  }
};
