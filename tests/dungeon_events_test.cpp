// What waits in fixed places of a dungeon, each met as a player meets it: by the button of the party's cell.
#include <gtest/gtest.h>

#include "dungeon/battles.h"
#include "dungeon/party.h"
#include "hub/event.h"
#include "inventory/warehouse.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/battle.h"
#include "store/cost.h"
#include "tests/player.h"

namespace {

using namespace dungeon;

struct DungeonEvents : testing::Test {
  DungeonEvents() {
    beginNewGame();
    beginDungeon(3);
    player.open("senceB");
    player.wait(1);
  }
  Cell here() const { return {partyCell()}; }
  // The party stands on such a cell, and looks closer.
  void meet(std::string_view type, std::string_view opening) {
    if (const auto open = findOne<EventDialog>()) open->XiaoHui();
    here().type() = type;
    player.wait(0.1f);
    player.press("DiLaoShiJianGuanLi." + std::string(opening));
  }
  static void fillBag() {
    for (int cell = 0; cell < bag::capacity(); ++cell)
      if (bagTag(cell).empty()) bagCell(cell).write(Piece("GangJian"));
  }
  static int pieces() {
    int count = 0;
    for (int cell = 0; cell < allBagCells; ++cell) count += !GearRecord(bagTag(cell).get()).name().empty();
    return count;
  }

  Player player;
};

SavedInt keys() { return ItemRecord("BaoXiangYaoShi").owned(); }
SavedInt tools() { return ItemRecord("WaJueGongJu").owned(); }
void nothing() {}

}  // namespace

// Who answers what, what he is told, and what is left of the place.
TEST_F(DungeonEvents, DoWhatTheySay) {
  struct Case {
    std::string_view type, opening;
    std::function<void()> before;
    std::string_view answer, told, left;
    std::function<bool()> outcome;
  };
  const std::string_view chest = types::chest, hero = types::hero, camp = types::camp, blank = types::blank;
  const Case cases[] = {
      {chest, "BaoXiangJieDian", [] { keys() = 0; }, "用钥匙打开", "你突然发现自己没有钥匙了", chest,
       [] { return pieces() == 0; }},
      {chest, "BaoXiangJieDian", [] { keys() = 2; }, "用钥匙打开", "恭喜你获得了 ", blank,
       [] { return keys() == 1 && pieces() == 1; }},
      {chest, "BaoXiangJieDian", nothing, "无视", "你无视了这个宝箱", chest, [] { return keys() == 1; }},
      {hero, "XuanZeYingXiongJiaRu_Qian", [] { coins() = 964; }, "选择英雄加入(965冒险币)", "你的冒险币不足", hero,
       [] { return coins() == 964; }},
      {hero, "XuanZeYingXiongJiaRu_Qian", nothing, "随机英雄加入(免费)", "你获得了一名新队员!", blank,
       [] {
         return partySize() == 4 && dungeon::Member{3}.level() == 6 &&
                dungeon::Member{3}.health() == strengthOf(3).health;
       }},
      {types::recovery, "HuiFuJieDian", [] { coins() = 549; }, "套餐2:消耗550冒险币恢复全队60%状态",
       "你没有这么多冒险币", types::recovery, [] { return coins() == 549; }},
      {types::recovery, "HuiFuJieDian", [] { dungeon::Member{0}.health() = 1, supplies() = 10; },
       "套餐1:恢复全队30%状态", "这个补给节点失效了", blank,
       [] { return dungeon::Member{0}.health() > 1 && supplies() > 10; }},
      {types::vampires, "XiXueGuiYingDiJieDian", nothing, "进攻吸血鬼营地", "准备战斗!", blank,
       [] { return followUp().empty(); }},
      {types::challenge, "TiaoZhanJieDian", nothing, "离开", "你离开了", types::challenge, [] { return true; }},
      {camp, "YingDiJieDian",
       [] {
         SavedInt("GongJuZhunBei_Lv") = 5;
         extraSupplies() = 1;
         tools() = keys() = 0;
       },
       "物资筹备:获得干粮和药水以及一些工具", "干粮*7,小瓶红药水*5,小瓶蓝药水*5，挖掘工具*4，宝箱钥匙*3", blank,
       [] { return tools() == 4 && keys() == 3 && extraSupplies() == 0 && bagCount(2) == 5 + 7; }},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.answer);
    each.before();
    meet(each.type, each.opening);
    player.pressText(each.answer);
    EXPECT_TRUE(player.sees(each.told));
    EXPECT_EQ(here().type(), each.left);
    EXPECT_TRUE(each.outcome());
  }
}

TEST_F(DungeonEvents, TakeNothingWhenTheBagIsFull) {
  fillBag();
  keys() = 1;
  const int before = pieces();
  meet(types::chest, "BaoXiangJieDian");
  for (const char* way : {"用力砸开(60%几率损坏)", "用钥匙打开"}) {
    player.pressText(way);
    EXPECT_TRUE(player.sees("背包已满!"));
  }
  EXPECT_EQ(keys(), 1);
  EXPECT_EQ(here().type(), types::chest);
  EXPECT_EQ(pieces(), before);

  bagTag(0) = "";
  player.pressText("用钥匙打开");
  EXPECT_EQ(pieces(), before) << "the free cell had no gear before";
  EXPECT_EQ(keys(), 0);
}

// Neither the chance nor the gear of a chest depends on how often it is hit: it is hit once.
TEST_F(DungeonEvents, SmashedChestsBreakMoreOftenThanNot) {
  int opened = 0;
  for (int chests = 0; chests < 40; ++chests) {
    const int before = pieces();
    meet(types::chest, "BaoXiangJieDian");
    player.pressText("用力砸开(60%几率损坏)");
    EXPECT_EQ(here().type(), types::blank);
    EXPECT_EQ(player.sees("成功的砸开了宝箱"), pieces() > before);
    opened += pieces() > before;
    for (int cell = 4; cell < bag::capacity(); ++cell) bagCell(cell).clear();
  }
  EXPECT_GT(opened, 6);
  EXPECT_LT(opened, 26);
}
