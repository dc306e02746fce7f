// Friends: the dialogues with heroes, and what comes of them.
#include <gtest/gtest.h>

#include <set>

#include "campaign/members/character_panel.h"
#include "campaign/members/deals.h"
#include "campaign/members/talk.h"
#include "data/rows.h"
#include "platform/random.h"
#include "roster/affinity.h"
#include "store/catalogue.h"
#include "store/trial.h"
#include "store/warehouse.h"
#include "tests/campaign.h"

namespace {

// A run with every friend in it, in which every answer can be given.
struct Friends : Player {
  Friends() {
    beginNewGame();
    SavedInt("JueSeXinXiTiShi") = 1;
    beginRichRun();
    for (const auto& [hero, scripts] : talks())
      if (roster::placeOf(hero) < 0) GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(hero, 8);
    provide();
  }
  void provide() {
    if (roster::placeOf("DaXiongMao") < 0) GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi("DaXiongMao", 8);
    for (int cell = 0; cell < warehouse::allCells; ++cell) warehouseCell(cell).clear();
    warehouseCell(warehouse::allCells - 1).write(Piece("LongJian", 100));
    for (const char* item : {"TiLiYaoJi", "DaPingHuoLiYaoShui", "JiNengShu", "YingXiongZhiZheng", "JingLianShuiJing"})
      ItemRecord(item).owned() = 12;
    run::funds() = 30000;
    SavedInt("ZhuJue_ATK") = SavedInt("ZhuJue_INT") = 90;
    roster::Member(roster::placeOf("ShenXinYue")).kills() = 20;
  }
  void openPage(std::string_view hero) {
    open("senceB");
    press("show campaign_menu");
    press("roster/JueSeZhuangBei.Show");
    press("JueSeZhuangBei.OpenZhaungBei");
    findOne<RoleInformation>()->PropertyUpdate(roster::placeOf(hero));
    press("RoleInformation.DaKaiHaoGanDuJieMian");
  }
  void listen() {
    while (canPress("HaoGanDuDuiHuaKongZhiQi.JiXu")) press("HaoGanDuDuiHuaKongZhiQi.JiXu");
  }
};

}  // namespace

TEST(Affinity, EveryDialogueEndsByEveryAnswerAndCanBeWon) {
  Friends player;
  player.openPage("LiYue");
  int count = 0;
  for (const auto& [hero, scripts] : talks()) {
    ASSERT_EQ(static_cast<int>(scripts.size()), affinity::most(hero)) << hero;
    for (int step = 0; step < affinity::most(hero); ++step, ++count) {
      const HaoGanDuDuiHuaJuBen& script = scripts[static_cast<size_t>(step)];
      SCOPED_TRACE(hero + " " + script.DuiHuaBiaoTi);
      EXPECT_EQ(affinity::title(hero, step), script.DuiHuaBiaoTi);
      bool won = false;
      for (int answer = 0; answer < 3 && !script.XuanXiang.at(static_cast<size_t>(answer)).empty(); ++answer) {
        player.provide();
        if (hero == "LiYue" && answer == 1) SavedInt("ZhuJue_ATK") = 84;  // she teaches only those who are weaker
        affinity::of(hero) = step;
        affinity::talkedToday() = affinity::talkedToday(hero) = 0;
        findOne<RoleInformation>()->PropertyUpdate(roster::placeOf(hero));
        findOne<RoleInformation>()->DaKaiHaoGanDuJieMian();
        player.press("HaoGanDuDuiHuaKongZhiQi.DuiHuaKaiShi");
        player.listen();
        player.press("HaoGanDuDuiHuaKongZhiQi.XuanZeXuanXiang(" + std::to_string(answer) + ")");
        player.listen();
        EXPECT_FALSE(player.sees("条件不足")) << answer;
        const std::string shown = player.text("talk-closeness");
        EXPECT_EQ(shown, affinity::hearts(hero)) << "what was announced has happened";
        player.pressText(answer == 0 ? "离开" : "好");
        EXPECT_EQ(shown, affinity::hearts(hero));
        EXPECT_FALSE(player.canPress("HaoGanDuDuiHuaKongZhiQi.DuiHuaKaiShi")) << "one talk a day";
        won = won || affinity::of(hero) == step + 1;
      }
      EXPECT_TRUE(won);
    }
  }
  EXPECT_GE(count, 27);
}

TEST(Affinity, IsWonByTheRightAnswerAndCostsTheDay) {
  Friends player;
  player.openPage("XiaQingQing");
  EXPECT_TRUE(player.sees("小瓶红药水*3"));
  player.press("HaoGanDuDuiHuaKongZhiQi.DuiHuaKaiShi");
  player.press("HaoGanDuDuiHuaKongZhiQi.JieShu");

  const int potions = ItemRecord("TiLiYaoJi").owned();
  player.press("HaoGanDuDuiHuaKongZhiQi.DuiHuaKaiShi");  // he left before an answer: nothing has been said
  player.listen();
  player.press("HaoGanDuDuiHuaKongZhiQi.XuanZeXuanXiang(1)");
  player.listen();
  EXPECT_TRUE(player.sees("小瓶红药水+3"));
  player.openPage("XiaQingQing");  // whoever closes the game now has had his answer
  EXPECT_EQ(affinity::of("XiaQingQing"), 1);
  EXPECT_EQ(ItemRecord("TiLiYaoJi").owned(), potions + 3);
  EXPECT_TRUE(player.sees("本回合已对话!"));
  EXPECT_FALSE(player.canPress("HaoGanDuDuiHuaKongZhiQi.DuiHuaKaiShi"));

  run::nextDay();
  run::funds() = 1999;
  player.openPage("ShenXinYue");
  player.press("HaoGanDuDuiHuaKongZhiQi.DuiHuaKaiShi");
  player.listen();
  EXPECT_TRUE(player.sees("军资 2000（有1999）"));
  player.press("HaoGanDuDuiHuaKongZhiQi.XuanZeXuanXiang(0)");
  EXPECT_TRUE(player.sees("条件不足,对话结束!"));
  player.press("HaoGanDuDuiHuaKongZhiQi.JieShu");
  EXPECT_EQ(run::funds(), 1999);
  EXPECT_EQ(affinity::of("ShenXinYue"), 0);
}

TEST(Affinity, DealsTakeTheirPriceOrNothing) {
  Friends player;
  const char *funds = "ZhanYi_JunZi", *books = "JiNengShu_DURGQUANTITY", *proofs = "YingXiongZhiZheng_DURGQUANTITY",
             *strength = "ZhuJue_ATK", *mind = "ZhuJue_INT";
  const struct {
    int deal;
    const char* key;  // what it needs, takes or brings
    int least, left;
    std::string_view hero = {};  // who comes closer
    int step = 0, choice = 0;    // the reward that she remembers, of which step
  } cases[] = {{1, "TiLiYaoJi_DURGQUANTITY", 0, 3},
               {2, "ShengYuFuHuoCiShu", 0, 3},
               {3, funds, 2000, 0},
               {5, books, 10, 0, "ShenXinYue"},
               {9, funds, 10000, 0, "GuiWuZhe"},
               {10, proofs, 1, 0, "GuiWuZhe"},
               {11, strength, 80, 80, "GuiWuZhe"},
               {12, mind, 80, 80, "GuiWuZhe"},
               {13, funds, 0, 20000},
               {14, funds, 0, 0, "GuiWuZhe"},
               {15, funds, 0, 0, "GuiWuZhe"},
               {16, funds, 0, 20000, "GuiWuZhe"},
               {17, funds, 0, 1000},
               {18, funds, 0, 0, "XuYun", 2, 1},
               {19, funds, 0, 0, "XuYun", 2, 3},
               {20, funds, 2000, 0, "ShenXinYue"},
               {21, funds, 0, 0, "XuYun"},
               {22, funds, 0, 0, "XuYun", 1, 2},
               {23, funds, 0, 0, "XuYun"},
               {24, "JingLianShuiJing_DURGQUANTITY", 1, 0, "XuYun"},
               {25, funds, 25000, 0, "XuYun"},
               {26, funds, 0, 0, "XuYun", 6, 1},
               {27, funds, 0, 0, "XuYun", 6, 2},
               {28, books, 5, 0, "XuYun", 4, 1},
               {29, strength, 90, 90, "XuYun", 4, 2},
               {30, proofs, 1, 0, "XuYun", 5, 2},
               {32, funds, 0, 0, "XuYun", 2, 1},
               {33, books, 10, 0, "KongZi", 2, 1},
               {35, books, 12, 0, "KongZi", 1, 1},
               {36, books, 12, 0, "KongZi", 1, 2},
               {37, strength, 85, 85, "LiYue", 0, 1},
               {39, "DaPingHuoLiYaoShui_DURGQUANTITY", 5, 0, "LiYue", 1, 1},
               {40, funds, 10000, 0, "KongZi"},
               {41, funds, 10000, 0},
               {42, funds, 2000, 0, "GuiWuZhe"}};
  for (const auto& [deal, key, least, left, hero, step, choice] : cases) {
    SCOPED_TRACE(deal);
    affinity::of(hero) = 0;
    affinity::choice(hero, step) = 0;
    const SavedInt stock(key);
    stock = least - 1;
    EXPECT_EQ(deals::terms(deal).empty(), least == 0);
    if (least > 0) {
      EXPECT_FALSE(deals::strike(deal));
      EXPECT_EQ(int{stock}, least - 1);
      EXPECT_EQ(affinity::of(hero), 0);
    }
    stock = least;
    EXPECT_TRUE(deals::strike(deal));
    EXPECT_EQ(int{stock}, left);
    EXPECT_EQ(affinity::of(hero), !hero.empty());
    EXPECT_EQ(affinity::choice(hero, step), choice);
  }
  for (const auto& [deal, step, choice] : {std::array{31, 5, 1}, {34, 2, 2}}) {  // instead of coming closer
    affinity::of("XuYun") = 0;
    EXPECT_TRUE(deals::strike(deal));
    EXPECT_EQ(affinity::choice("XuYun", step), choice);
    EXPECT_EQ(affinity::of("XuYun"), 0);
  }
  SavedInt("ZhuJue_ATK") = 85;
  EXPECT_FALSE(deals::strike(38)) << "he is too strong to be taught";
  EXPECT_TRUE(deals::strike(0));
  EXPECT_TRUE(deals::strike(43));

  // The sword, and the panda.
  const Place last = warehouseCell(warehouse::allCells - 1);
  last.write(Piece("LongJian", 99));
  EXPECT_FALSE(deals::strike(6));
  last.write(Piece("LongJian", 100));
  EXPECT_TRUE(deals::strike(6));
  EXPECT_TRUE(last.empty());
  roster::formation(3) = roster::placeOf("DaXiongMao");
  EXPECT_TRUE(deals::strike(7));
  EXPECT_EQ(roster::formation(3), roster::nobody);
  EXPECT_EQ(roster::skin("ShenXinYue"), 1);
  EXPECT_FALSE(deals::strike(7)) << "there was only one";
  affinity::of("ShenXinYue") = 3;
  roster::skin("ShenXinYue") = 0;
  ItemRecord("JiNengShu").owned() = 10;
  EXPECT_TRUE(deals::strike(5));
  EXPECT_EQ(roster::skin("ShenXinYue"), 1) << "the step promises it, whatever it cost";

  // Five potions for a trinket: not when there is nowhere to put it.
  ItemRecord("TiLiYaoJi").owned() = 5;
  for (int cell = 0; cell < warehouse::allCells; ++cell) warehouseCell(cell).write(Piece("LongJian", 80));
  EXPECT_FALSE(deals::strike(4));
  EXPECT_EQ(ItemRecord("TiLiYaoJi").owned(), 5);
  warehouseCell(2).clear();
  std::set<std::string> shown;
  for (const uint64_t fate : {1, 2, 3, 4}) {
    const Trial trial;
    rng().reseed(fate);
    deals::strike(4);
    shown.insert(warehouseCell(2).tag());
  }
  EXPECT_EQ(shown.size(), 1u) << "whoever leaves and asks again is offered the same";
  EXPECT_TRUE(deals::strike(4));
  EXPECT_EQ(ItemRecord("TiLiYaoJi").owned(), 0);
  EXPECT_EQ(warehouseCell(2).read().traits, (std::array<int, 4>{}));
  EXPECT_TRUE(deals::strike(21));
  EXPECT_EQ(warehouseCell(48).tag(), "JuDuZhiRen");
  EXPECT_NE(warehouseCell(48).read().traits[3], 0);
}

TEST(Affinity, ScriptsNameTheirFaults) {
  const std::string cast = "@ 我 ZhuJue\n";
  const struct {
    const char *text, *fault;
  } cases[] = {{"我：早。\n", "line 2"},
               {"== LiYue 比试\n李玥：早！\n", "nobody says"},
               {"== LiYue 比试\n我：早。\n", "an answer"},
               {"== LiYue 比试\n我：早。\n> 好。 [九]\n", "no number"},
               {"== LiYue 比试\n我：早。\n> 一\n> 二\n> 三\n> 四\n", "three answers"}};
  for (const auto& [text, fault] : cases) {
    try {
      readTalks(cast + text);
      ADD_FAILURE() << text;
    } catch (const DataError& error) {
      EXPECT_NE(std::string(error.what()).find(fault), std::string::npos) << error.what();
    }
  }
}
