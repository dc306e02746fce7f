// A dungeon run: its floors, the party's way over them, and what it brings.
#include <gtest/gtest.h>

#include <map>

#include "dungeon/battles.h"
#include "dungeon/floors/builder.h"
#include "dungeon/manage.h"
#include "dungeon/party.h"
#include "dungeon/settlement.h"
#include "hub/achievements.h"
#include "platform/object.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/account.h"
#include "store/battle.h"
#include "store/cost.h"
#include "store/run.h"
#include "store/warehouse.h"
#include "tests/player.h"

namespace {

using namespace dungeon;

std::map<std::string, int> countTypes() {
  std::map<std::string, int> counts;
  for (int cell = 0; cell < cellCount; ++cell) ++counts[Cell{cell}.type().get()];
  return counts;
}

// Whether somebody who fights but does not dig gets from here to there, and need not beat the boss on his way.
bool canWalk(int from, int to, std::vector<bool>& seen) {
  seen[size_t(from)] = true;
  if (from == to) return true;
  if (Cell{from}.type() == types::boss) return false;
  for (int direction = 0; direction < 4; ++direction) {
    const int next = Cell{from}.neighbour(direction);
    if (next == nowhere || seen[size_t(next)] || Cell{next}.type() == types::rubble || Cell{next}.type() == types::rock)
      continue;
    if (canWalk(next, to, seen)) return true;
  }
  return false;
}

int find(std::string_view type) {
  for (int cell = 0; cell < cellCount; ++cell)
    if (Cell{cell}.type() == type) return cell;
  return nowhere;
}

// A floor without anything on it, and the party in its upper left corner.
struct Floor : Player {
  Floor() {
    beginNewGame();
    beginDungeon();
    for (int cell = 0; cell < cellCount; ++cell) {
      Cell{cell}.type() = types::blank;
      Cell{cell}.visit() = unvisited;
      Cell{cell}.knowledge() = hidden;
    }
    Cell{0}.visit() = visited;
    partyCell() = 0;
    open("senceB");
    manage = findOne<DiLaoManage>();
  }
  using Player::press;
  void press(int cell) { manage->XuanZeJieDian(cell); }
  void go(int cell) {
    press(cell);
    press(cell);
    wait(1.5f);
  }
  Ref<DiLaoManage> manage;
};

}  // namespace

TEST(DungeonFloor, HoldsWhatItsDepthPromisesAndAlwaysLeadsOn) {
  Game game;
  for (const std::string_view kind : {modes::random, modes::endless}) {
    for (int seed = 1; seed <= 12; ++seed) {
      beginNewGame();
      game.random.reseed(static_cast<uint64_t>(seed));
      dungeon::mode() = kind;
      const Mode& mode = chosenMode();
      begin(mode);
      while (dungeon::floor() < mode.lastFloor) {
        const int before = supplies();
        const std::string told = nextFloor(mode);
        const int depth = dungeon::floor();
        const std::string where =
            std::string(kind) + ", seed " + std::to_string(seed) + ", floor " + std::to_string(depth);
        auto counts = countTypes();
        for (const std::string_view one :
             {types::camp, types::boss, types::chest, types::recovery, types::gearShop, types::itemShop})
          EXPECT_EQ(counts[std::string(one)], 1) << one << where;
        EXPECT_EQ(counts[std::string(types::event)], 2) << where;
        EXPECT_EQ(counts[std::string(types::hero)], depth == 1 || depth % 3 == 0) << where;
        EXPECT_EQ(counts[std::string(types::portal)], depth % 5 == 0) << where;
        EXPECT_LE(counts[std::string(types::rock)], 3) << where;
        const int blocked = counts[std::string(types::rock)] + counts[std::string(types::rubble)];
        EXPECT_TRUE(blocked >= 5 && blocked <= 7) << where;
        EXPECT_LE(supplies(), suppliesCap()) << where;
        const std::string gained = "获得" + std::to_string(supplies() - before) + "补给!";
        EXPECT_EQ(told.find(gained) != std::string::npos, depth > 1 && supplies() > before) << told << where;
        const Cell boss{find(types::boss)};
        EXPECT_EQ(boss.level(), 2 * depth + 3) << where;
        EXPECT_FALSE(Record(boss.boss().get()).text("NAME").empty()) << boss.boss().get() << where;
        for (int k = 0; k < 5; ++k) EXPECT_FALSE(Record(inhabitant(k).get()).text("NAME").empty()) << where;
        for (const std::string_view goal : {types::boss, types::hero}) {
          std::vector<bool> seen(cellCount);
          const int there = find(goal);
          EXPECT_TRUE(there == nowhere || canWalk(partyCell(), there, seen)) << goal << where;
        }
      }
    }
  }
}

TEST(DungeonFloor, OfBossesIsOpenFromTheStart) {
  Game game;
  beginNewGame();
  dungeon::mode() = modes::boss;
  begin(chosenMode());
  EXPECT_EQ(dungeon::Member{0}.level(), 30);
  EXPECT_EQ(coins(), 50000);
  nextFloor(chosenMode());
  EXPECT_EQ(dungeon::floor(), 10);
  EXPECT_EQ(supplies(), 145);
  auto counts = countTypes();
  EXPECT_TRUE(counts[std::string(types::boss)] >= 1 && counts[std::string(types::boss)] <= 5);
  EXPECT_EQ(counts[std::string(types::bossAltar)], 1);
  EXPECT_EQ(Cell{31}.visit(), visited);
  for (int floors = 0; floors < 1000; ++floors) {  // one in 100 had something of use behind the bosses
    nextFloor(chosenMode());
    for (const std::string_view goal : {types::bossHero, types::bossAltar, types::gearShop, types::itemShop}) {
      std::vector<bool> seen(cellCount);
      const int there = find(goal);  // what is drawn later may lie on a shop
      ASSERT_TRUE(there == nowhere || canWalk(partyCell(), there, seen)) << goal << " of floor " << floors;
    }
  }
}

TEST(DungeonRun, BeginsAfresh) {
  Game game;
  beginNewGame();
  SavedInt("MaoXianBiChuBei_Lv") = 3;
  SavedInt("GongJuZhunBei_Lv") = 2;
  SavedInt("NewZhanDou") = 1;
  run::moreHealth("Player") = 300;  // from a spring of the campaign
  run::daylight() = run::moon;
  for (const std::string_view boon : boons::all) store().setInt(boon, 7);
  bagTag(12) = "GanLiang";
  dungeon::Member{3}.tag() = "ZhaoYun_DaTa";
  dungeon::Member{0}.criticalKills() = 180;
  SavedText("DiLao_ZhanDouShiJian") = followUps::challenge;
  begin(chosenMode());
  EXPECT_EQ(partySize(), 1);
  EXPECT_EQ(dungeon::Member{0}.health(), strengthOf(0).health);
  EXPECT_GT(dungeon::Member{0}.health(), 0);
  EXPECT_EQ(coins(), 270);
  EXPECT_EQ(bagCount(3), 270);
  EXPECT_EQ(bagCount(2), 7);
  EXPECT_EQ(bagTag(12), "");
  EXPECT_EQ(SavedInt(boons::damage), 0);
  EXPECT_EQ(dungeon::Member{0}.criticalKills(), 0);
  EXPECT_EQ(SavedInt("NewZhanDou"), 0);
  EXPECT_EQ(run::moreHealth("Player"), 0);
  EXPECT_EQ(run::daylight(), run::sun) << "whoever fights better by night would do so for ever";
  EXPECT_EQ(followUp(), "");
  nextFloor(chosenMode());
  EXPECT_EQ(supplies(), 100);
}

TEST(DungeonMoves, TakeTwoPressesAndCostSupplies) {
  Floor floor;
  Cell{1}.type() = types::chest;
  Cell{8}.type() = types::rubble;
  const int before = supplies();
  floor.press(1);
  EXPECT_EQ(floor.text("cell-type"), "宝箱");
  floor.press(2);  // too far
  EXPECT_TRUE(floor.sees("无法移动到此处!"));
  floor.press(1);
  EXPECT_EQ(partyCell(), 0);
  floor.press(1);
  EXPECT_EQ(partyCell(), 1);
  EXPECT_EQ(supplies(), before - 3);
  floor.press(0);  // nobody listens while the party walks
  EXPECT_FALSE(floor.canPress("DiLaoShiJianGuanLi.BaoXiangJieDian"));
  floor.wait(1.5f);
  EXPECT_TRUE(floor.canPress("DiLaoShiJianGuanLi.BaoXiangJieDian"));
  floor.go(0);
  floor.go(8);
  EXPECT_TRUE(floor.sees("存在障碍无法移动!"));
  EXPECT_EQ(partyCell(), 0);
}

TEST(DungeonMoves, EndTheRunWhenSuppliesAreGone) {
  Floor floor;
  supplies() = 1;
  floor.go(1);
  EXPECT_EQ(supplies(), -2);
  EXPECT_TRUE(floor.sees("补给快消耗完了.请注意!"));
  EXPECT_EQ(open(), 1);
  floor.wait(1.5f);
  EXPECT_TRUE(floor.sees("补给-2/")) << "with 0 one more step could be taken";
  Cell{0}.type() = types::rubble;
  floor.press(0);
  EXPECT_TRUE(floor.sees("存在障碍无法移动!"));
  EXPECT_TRUE(floor.sees("再走一步就得回家！")) << "a second press ends the run there, too";
  floor.press(1);
  Cell{0}.type() = types::blank;
  floor.press(0);
  EXPECT_TRUE(floor.sees("再走一步就得回家！"));
  supplies() = 5;
  floor.wait(0.1f);
  EXPECT_FALSE(floor.sees("再走一步就得回家！")) << "they have found something to eat";
  EXPECT_TRUE(floor.sees("再次点击移动到此处!"));
  supplies() = -2;
  floor.press(1);
  floor.pressText("知道了");
  floor.wait(0.5f);
  for (const Ref<DiLaoGeZi>& cell : findAll<DiLaoGeZi>())
    if (cell->GeZiTag == 0) floor.doubleTap(floor.game.view().toScreen(cell->object().worldPlace()));
  EXPECT_TRUE(floor.sees("再走一步就得回家！"));
  floor.wait(1.5f);
  EXPECT_EQ(open(), 1) << "a double tap comes before the warning can be read";
  floor.go(0);
  EXPECT_EQ(open(), 0);
  EXPECT_TRUE(floor.sees("由于补给耗尽,中途退出,获得部分通关奖励!"));
}

TEST(DungeonMoves, LeaveNothingToPressOnTheWayToAFight) {
  Floor floor;
  Cell{1}.type() = types::fight;
  floor.press(1);
  EXPECT_TRUE(floor.canPress("show dungeon-menu"));
  floor.press(1);
  for (const char* button : {"show dungeon-menu", "show dungeon_party", "DiLaoShiJianGuanLi.WaJueDangQianWeiZhi"})
    EXPECT_FALSE(floor.canPress(button));
  EXPECT_TRUE(floor.waitForScene("scene2"));
}

TEST(DungeonMoves, DigThroughRubbleWithTools) {
  Floor floor;
  Cell{1}.type() = types::rock;
  ItemRecord("WaJueGongJu").owned() = 2;
  floor.manage->WaJue("上");
  EXPECT_TRUE(floor.sees("此处地形无法挖掘"));
  floor.manage->WaJue("右");
  EXPECT_EQ(Cell{1}.type(), types::rubble);
  floor.manage->WaJue("右");
  EXPECT_TRUE(Cell{1}.type() == types::blank || Cell{1}.type() == types::chest);
  EXPECT_EQ(ItemRecord("WaJueGongJu").owned(), 0);
  EXPECT_EQ(Cell{2}.knowledge(), revealed);
  floor.press(1);
  EXPECT_EQ(partyCell(), 0);
  floor.manage->WaJue("上");
  floor.manage->goDown();
  EXPECT_FALSE(floor.sees("此处地形无法挖掘")) << "that was on the floor above";
}

TEST(DungeonBattle, LeadsOnWhenItIsWon) {
  struct Case {
    std::string_view type;
    int floor;
    std::string_view result, becomes;
    int place, stillOpen;
  };
  for (const Case& one : {Case{types::fight, 1, battle::won, types::blank, 1, 1},
                          {types::fight, 1, battle::lost, types::fight, 0, 1},
                          {types::boss, 9, battle::won, types::wayDown, 1, 1},
                          {types::boss, 10, battle::won, types::boss, 1, 0}}) {
    Floor floor;
    Cell{1}.type() = one.type;
    dungeon::floor() = one.floor;
    floor.go(1);
    floor.wait(1);
    EXPECT_EQ(battle::progress(), "开始");
    EXPECT_EQ(battle::dungeonCell(), 1);
    battle::result() = one.result;  // the battle is over
    floor.open("senceB");
    floor.wait(0.1f);
    EXPECT_EQ(floor.canPress("hide dungeon-message"), one.stillOpen == 0) << "the run's end need not be waited for";
    floor.wait(2);
    EXPECT_EQ(Cell{1}.type(), one.becomes) << one.type << one.floor;
    EXPECT_EQ(partyCell(), one.place) << one.type << one.floor;
    EXPECT_EQ(open(), one.stillOpen) << one.type << one.floor;
    EXPECT_EQ(kind::dungeon(), one.result == battle::lost);
  }
}

TEST(DungeonBattle, LosesWhoFellAndTheRunWithItsLeader) {
  for (const int fallen : {1, 0}) {
    Floor floor;
    dungeon::Member{fallen}.state() = "重伤";
    floor.open("senceB");
    EXPECT_EQ(partySize(), 2);
    EXPECT_EQ(open(), fallen);
    EXPECT_EQ(floor.sees("仓皇撤退"), fallen == 0);
  }
}

TEST(DungeonSettlement, PaysByHowItEnded) {
  struct Case {
    Ending how;
    std::string_view difficulty;
    int floor, fallen;
    int medals, skillPoints, chests;
  };
  for (const Case& one : {Case{Ending::cleared, "勇士", 10, 0, 5600, 450, 4},
                          {Ending::cleared, "简单", 5, 300, 372, 54, 1},
                          {Ending::starved, "勇士", 10, 0, 240, 180, 0},
                          {Ending::givenUp, "简单", 10, 0, 168, 126, 0},
                          {Ending::wiped, "简单", 10, 0, 168, 126, 0}}) {
    Game game;
    beginNewGame();
    begin(chosenMode());
    SavedInt("ZhanYiBeiJiDaoShuLiang") = one.fallen;
    dungeon::difficulty() = one.difficulty;
    dungeon::floor() = one.floor;
    kills() = 30;
    const int medals = SavedInt(money::medals), points = SavedInt(money::skillPoints);
    const int chests = ItemRecord("MaoXianBaoXiang").owned(), ore = ItemRecord("KuangShi").owned();
    bagTag(9) = "KuangShi";
    bagCount(9) = 5;
    account::level() = account::highestLevel;  // so that experience only gathers
    const int experience = account::experience();
    const Settlement told = settle(one.how);
    EXPECT_EQ(told.lines[7], "经验值:" + std::to_string(account::experience() - experience));
    EXPECT_GT(account::experience(), experience);
    EXPECT_EQ(SavedInt(money::medals) - medals, one.medals);
    EXPECT_EQ(SavedInt(money::skillPoints) - points, one.skillPoints);
    EXPECT_EQ(ItemRecord("MaoXianBaoXiang").owned() - chests, one.chests);
    EXPECT_EQ(ItemRecord("KuangShi").owned() - ore, 5);
    EXPECT_EQ(open(), 0);
  }
}

TEST(DungeonSettlement, CarriesOutMoneyAndHeirloomsOnce) {
  Floor floor;
  const std::string sword = GuDingShuJuHuoQu::ZhuangBeiTags[0], other = GuDingShuJuHuoQu::ZhuangBeiTags[1];
  heirlooms::owned(sword) = 0;
  heirlooms::owned(other) = 1;
  bagCell(10).write(Piece(sword, 90));
  dungeon::Member{1}.gear("JueSeWuQi").write(Piece(other, 90));
  bagCell(11).write(Piece("GangJian", 90));
  const int gold = SavedInt(money::gold), spirit = ItemRecord("QiLing").owned(), medals = SavedInt(money::medals);
  bagTag(12) = "JinBi";
  bagCount(12) = 700;
  kills() = 10;
  floor.manage->QiangZhiJieShu(1);
  floor.manage->QiangZhiJieShu(2);  // whatever is pressed then
  EXPECT_EQ(heirlooms::owned(sword), 1);
  EXPECT_GE(ItemRecord("QiLing").owned(), spirit + 100);
  EXPECT_EQ(SavedInt(money::gold), gold + 700);
  EXPECT_EQ(SavedInt(money::medals), medals + 56);
  EXPECT_FALSE(floor.sees("空空如也"));
  floor.press("DiLaoManage.closeSettlement");
  floor.wait(0.5f);
  EXPECT_TRUE(floor.canPress("sceneB.BatterInterface_Open"));

  floor.manage->KaiQiXinDiLao();  // the next run
  kills() = 10;
  floor.manage->QiangZhiJieShu(1);
  EXPECT_EQ(SavedInt(money::medals), medals + 112);
}

TEST(DungeonGate, LeadsFromTheTownToTheFirstFloor) {
  Player player;
  beginNewGame();
  seeTown();
  for (const char* told : {"DiLaoMoShiJieSuo", "JiaoCheng_WanJiaZhuSuoJieShao"}) store().setInt(told, 1);
  player.open("senceB");
  SavedInt("NewZhanDou") = 1;  // a campaign waits, and its leader
  SavedText("JueSe_0") = "ZhuJue";
  player.press("DiLaoMoShiXuanZe.knock");
  player.pressText("知道了");
  EXPECT_FALSE(player.canPress("DiLaoMoShiXuanZe.XuanZeMoShi(无限地牢)"));
  player.press("DiLaoMoShiXuanZe.askToBegin");
  EXPECT_TRUE(player.sees("战役还没有打完"));
  EXPECT_TRUE(player.sees("战场上的金币")) << "its battles had told of them";
  player.pressText("放弃战役，下地牢");
  const int tickets = ItemRecord("YiJieTongXingQuan").owned();
  player.pressText("开始冒险");
  player.wait(0.5f);
  EXPECT_EQ(ItemRecord("YiJieTongXingQuan").owned(), tickets - 5);
  EXPECT_EQ(open(), 1);
  EXPECT_EQ(dungeon::floor(), 1);
  EXPECT_TRUE(player.sees("欢迎来到异界地牢模式"));
  EXPECT_FALSE(player.sees("点旁边的格子")) << "one paper lies on the other";
  player.pressText("知道了");
  EXPECT_TRUE(player.sees("点旁边的格子"));
}
