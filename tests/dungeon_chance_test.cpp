// What may happen to a party by chance on a dungeon's floor.
#include <gtest/gtest.h>

#include <optional>

#include "combat/unit/variable_controller.h"
#include "dungeon/events/find.h"
#include "dungeon/party.h"
#include "platform/object.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/battle.h"
#include "store/cost.h"
#include "store/warehouse.h"
#include "tests/player.h"

namespace {

using namespace dungeon;

// A party of three on the first floor, before an event.
struct Chance : Player {
  explicit Chance(std::string_view scene = "senceB/events") {
    beginNewGame();
    beginDungeon();
    Player::open(scene);
  }
  void meet(std::string_view name) {
    if (const auto last = findOne<EventDialog>()) last->XiaoHui();
    wait(0.1f);
    Cell{partyCell()}.type() = types::event;
    Event::open(name);
  }
};

SavedInt gold() { return SavedInt(money::gold); }

}  // namespace

TEST(DungeonChance, BringsWhatItPromises) {
  struct Case {
    const char *event, *answer, *outcome;
    int least, most;   // what it brings in coins
    int health = 100;  // what is left of it in percent
  };
  constexpr const char *bones = "DiLaoSuiJiShiJian_0", *tollMan = "DiLaoSuiJiShiJian_1", *tree = "DiLaoSuiJiShiJian_2",
                       *camp = "DiLaoSuiJiShiJian_5";
  for (const Case& one : {Case{bones, "搜刮遗物", "英灵生气了", 0, 0, 90},
                          {bones, "搜刮遗物", "冒险币以及", 400, 449, 90},
                          {bones, "好好安葬", "冒险币,", 290, 329},
                          {bones, "视而不见", "继续赶路", 0, 0},
                          {tree, "大力出奇迹", "你获得了", 600, 649},
                          {tree, "大力出奇迹", "你什么也没得到", 0, 0},
                          {tree, "轻轻的摇一摇", "最终获得了", 600, 699},
                          {tree, "轻轻的摇一摇", "啥也没掉下来", 0, 0},
                          {tollMan, "给钱", "数出了三个数", -224, -200},
                          {tollMan, "无视", "擦肩而过", 0, 0},
                          {camp, "扎营休整(回复100%的状态)", "状态完全回复", 0, 0, 200}}) {
    SCOPED_TRACE(one.outcome);
    std::optional<Chance> player;
    int seed = 0, before = 0;
    do {
      ASSERT_LT(++seed, 100) << "it never happens";
      player.emplace();  // the last one may be on the way to a fight
      player->game.random.reseed(static_cast<uint64_t>(seed));
      coins() = 1000;
      dungeon::Member{1}.health() = before = strengthOf(1).health / 2;
      player->meet(one.event);
      EXPECT_EQ(Cell{partyCell()}.type(), types::blank) << "it can't be met twice";
      player->pressText(one.answer);
    } while (!player->sees(one.outcome));
    EXPECT_GE(coins() - 1000, one.least);
    EXPECT_LE(coins() - 1000, one.most);
    EXPECT_NEAR(dungeon::Member{1}.health(), before * one.health / 100, 1);
    EXPECT_TRUE(player->canPress("EventDialog.XiaoHui"));
  }
}

TEST(DungeonChance, WeakensNobodyToDeath) {
  Chance player;
  dungeon::Member{1}.health() = 1;
  dungeon::Member{4}.health() = 0;
  player.meet("DiLaoSuiJiShiJian_0");
  player.pressText("搜刮遗物");
  EXPECT_EQ(dungeon::Member{1}.health(), 1);
  EXPECT_EQ(dungeon::Member{4}.health(), 0);
}

// Rations and potions that went home could be found nowhere, and were gone with the next campaign.
TEST(DungeonChance, TheDeadLeaveWhatCanBeUsed) {
  Chance player;
  int rations = bagCount(2);
  for (int finds = 0; finds < 40;) {
    player.meet("DiLaoSuiJiShiJian_0");
    player.pressText(finds % 2 == 0 ? "搜刮遗物" : "好好安葬");
    if (player.sees("英灵生气了")) continue;
    EXPECT_GE(bagCount(2), rations + 2);
    rations = bagCount(2);
    ++finds;
  }
  for (const char* item : {"GanLiang", "TiLiYaoJi", "JingShenYaoJi"}) EXPECT_EQ(ItemRecord(item).owned(), 0) << item;
}

TEST(DungeonChance, FillsTheBagToItsLastCell) {
  Chance player;
  SavedInt("DiLaoCangKu_Lv") = 3;
  SavedFloat("DiLaoCangKu_ZengFu") = 2;
  for (int cell = 0; cell < bag::capacity(); ++cell) bagTag(cell) = "MaoXianBi";
  bagTag(35) = "";
  EXPECT_EQ(find::keep("TiLiYaoJi", 3), "");
  EXPECT_EQ(find::keep("TiLiYaoJi", 2), "");
  EXPECT_EQ(bagCount(35), 5);
  EXPECT_NE(find::keep("JingShenYaoJi", 1).find("行囊满了"), std::string::npos);
  const int ore = ItemRecord("KuangShi").owned();
  EXPECT_EQ(find::keep("KuangShi", 4), "");
  EXPECT_EQ(ItemRecord("KuangShi").owned(), ore + 4);
}

TEST(DungeonChance, SortsACampsSuppliesWhileThatSavesAny) {
  Chance player;
  extraSupplies() = 1;
  dungeon::Member{2}.mana() = 0;
  for (const char* outcome : {"当前额外补给消耗为:0", "状态完全回复"}) {
    player.meet("DiLaoSuiJiShiJian_5");
    player.pressText("整理物资(减少移动消耗)");
    EXPECT_TRUE(player.sees(outcome));
    EXPECT_EQ(extraSupplies(), 0);
  }
  EXPECT_EQ(dungeon::Member{2}.mana(), strengthOf(2).mana);
}

namespace {

// The answer to the question that is shown; or a wrong one.
std::string answerTo(const Player& player, bool right = true) {
  int first = 0, second = 0;
  EXPECT_EQ(std::sscanf(player.text("prompt").c_str(), "%d + %d = ?", &first, &second), 2);
  for (const char* answer : {"answer-1", "answer-2", "answer-3"}) {
    const std::string text = player.text(answer);
    if ((text.substr(2) == std::to_string(first + second)) == right) return text;
  }
  return "none is right";
}

}  // namespace

TEST(DungeonQuiz, IsWonWithTenRightAnswers) {
  Chance player;
  for (const int purse : {1000, 999}) {
    SCOPED_TRACE(purse);
    gold() = purse;
    coins() = 0;
    player.meet("DiLaoSuiJiShiJian_3");
    player.pressText("玩(1000金币)");
    EXPECT_EQ(gold(), purse % 1000) << "who has less plays for nothing";
    EXPECT_TRUE(player.sees("剩余44秒"));
    for (int count = 0; count < 10; ++count) {
      EXPECT_FALSE(player.canPress("EventDialog.XiaoHui"));
      player.pressText(answerTo(player));
      player.wait(1);
    }
    EXPECT_TRUE(player.sees("已答对10/10"));
    EXPECT_TRUE(player.sees("恭喜完成了所有答题!"));
    player.wait(60);
    EXPECT_TRUE(player.sees("恭喜完成了所有答题!")) << "the clock has stopped";
    EXPECT_TRUE(coins() == 0 || (coins() >= 1200 && coins() <= 1299));
    EXPECT_TRUE(player.canPress("EventDialog.XiaoHui"));
  }
}

TEST(DungeonQuiz, IsLostWhenTimeIsUp) {
  Chance player;
  player.meet("DiLaoSuiJiShiJian_3");
  player.pressText("玩(1000金币)");
  player.wait(42.5f);
  EXPECT_FALSE(player.sees("时间到!"));
  player.pressText(answerTo(player, false));
  EXPECT_TRUE(player.sees("剩余-3秒"));
  player.wait(1);
  EXPECT_TRUE(player.sees("时间到!很遗憾你未能完成挑战!"));
  EXPECT_FALSE(player.canPress("EventDialog.XuanXiang1"));
  player.pressText("离开");
  EXPECT_FALSE(findOne<EventDialog>());
}

TEST(DungeonChance, LeadsIntoFights) {
  Chance player;
  dungeon::floor() = 4;
  player.meet("DiLaoSuiJiShiJian_1");
  coins() = 10;
  player.pressText("给钱");
  EXPECT_EQ(coins(), 10);
  player.pressText("战斗");
  const auto begin = [&player] {
    ASSERT_TRUE(player.waitForScene("scene2"));
    player.wait(1);
    if (player.canPress("hide lesson")) player.press("hide lesson");
    player.pressText("开始战斗");
    player.wait(1);
  };
  begin();
  const auto fighters = [](std::string_view tag) {
    std::vector<int> levels;
    for (const auto& unit : findAll<VariableController>())
      if (unit->NameTag == tag) levels.push_back(unit->LV);
    return levels;
  };
  EXPECT_EQ(fighters("BaoGe"), std::vector{9});
  battle::result() = battle::won;
  player.open("senceB");
  player.wait(2);
  EXPECT_EQ(Cell{partyCell()}.type(), types::blank) << "no boss: he guards no way down";

  player.open("senceB/events");
  player.meet("DiLaoSuiJiShiJian_4");
  player.pressText("挑战他们");
  player.pressText("迎战");
  begin();
  for (int k = 0; k < 5; ++k) {
    const std::string foe = SavedText("TeDingDiRen_", k);
    EXPECT_EQ(foe.empty(), k >= 3);
    EXPECT_TRUE(foe.empty() || fighters(foe) == std::vector{13}) << foe;
  }
}

TEST(DungeonLottery, DoublesItsPriceUntilItIsWon) {
  Chance player;
  gold() = 20'000'000;
  player.meet("TongYongSuiJiShiJian_0");
  int price = 0, draws = 0;
  while (player.canPress("EventDialog.XuanXiang1")) {
    const int before = gold();
    player.press("EventDialog.XuanXiang1");
    const int paid = before - gold();
    EXPECT_TRUE(draws == 0 || paid == 2 * price);
    ++draws;
    price = paid;
  }
  EXPECT_LE(draws, 11);
  EXPECT_TRUE(player.sees("恭喜客官抽取到了最终大奖"));
  EXPECT_EQ(SavedInt("TongYongShiJian_0"), 1);
  player.pressText("离开");
  EXPECT_TRUE(player.sees("你拿着奖品满意地离开了...."));

  gold() = 1999;
  player.meet("TongYongSuiJiShiJian_0");
  player.press("EventDialog.XuanXiang1");
  EXPECT_EQ(gold(), 1999);
  EXPECT_FALSE(player.canPress("EventDialog.XuanXiang1"));
  player.pressText("溜了溜了");
}

TEST(DungeonLottery, GivesOneRelicBoxADay) {
  const auto begin = *Moment::parse("2024-05-01 13:07:09");
  struct Case {
    std::string stamp;
    int minutes;
    bool offered;
  };
  for (const Case& one : {Case{begin.text(), 1440, false}, {begin.text(), 1441, true}, {"yesterday", 0, true}}) {
    Chance player;
    player.game.calendar.set(Moment::fromSeconds(begin.seconds() + 60 * one.minutes));
    SavedText("SetTime_TongYongShiJian_0") = one.stamp;
    SavedInt("TongYongShiJian_0") = 1;
    bool offered = false;
    for (int merchant = 0; merchant < 40; ++merchant) {
      player.meet("TongYongSuiJiShiJian_0");
      offered |= player.sees("圣物之匣");
    }
    EXPECT_EQ(offered, one.offered) << one.stamp << one.minutes;
  }
}

TEST(DungeonLottery, LeavesTheDungeonAloneInACampaign) {
  Chance player;
  SavedInt("NewZhanDou") = 1;
  player.meet("TongYongSuiJiShiJian_0");
  EXPECT_EQ(Cell{partyCell()}.type(), types::event);
}

TEST(DungeonChance, MerchantsWithoutGoodsLeadToAPlainFloor) {
  Chance player("senceB");
  dungeon::mode() = modes::endless;
  player.meet("FuBenWaiShiJian_1");
  player.pressText("买彩票");
  player.pressText("继续");
  EXPECT_EQ(dungeon::floor(), 2);
  EXPECT_FALSE(findOne<EventDialog>());
}
