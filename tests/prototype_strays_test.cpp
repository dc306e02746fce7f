// The single pieces that stand beside the game.
#include <gtest/gtest.h>

#include "prototypes/strays.h"
#include "tests/patience.h"
#include "tests/stage.h"
#include "tests/web_server.h"

TEST(PrototypeStrays, APlotIsToldOnce) {
  Player player("PrototypeStrays");
  const Ref<Object> canvas = findObject("plot");
  for (const char* line : {"北边的桥断了。", "谁弄断的？", "我们的粮车。"}) {
    player.pressText("下一句");
    EXPECT_EQ(player.text("plot-line"), line);
    EXPECT_EQ(store().getInt("1_IFS"), 0);
  }
  player.pressText("下一句");
  EXPECT_FALSE(canvas->shown());
  EXPECT_EQ(store().getInt("1_IFS"), 1);
  player.pressText("从头说");
  EXPECT_EQ(player.text("plot-line"), "北边的桥断了。");
  for (int line = 1; line <= 3; ++line) player.pressText("下一句");
  EXPECT_FALSE(canvas->shown());
  player.pressText("下一句");
  EXPECT_FALSE(canvas->shown());
}

TEST(PrototypeStrays, ALoopingPlotLeavesOutEveryOtherLine) {
  Player player("PrototypeStrays");
  PlotScript& plot = *findOne<PlotScript>();
  plot.ifLoopPlot = true;
  plot.PlotTEXT.push_back("还剩一辆。");
  for (const char* line : {"谁弄断的？", "还剩一辆。"}) {
    player.pressText("下一句");
    EXPECT_EQ(player.text("plot-line"), line);
  }
  player.pressText("下一句");
  EXPECT_FALSE(findObject("plot")->shown());
  EXPECT_EQ(store().getInt("1_IFS"), 0);
}

TEST(PrototypeStrays, AHeroComesForGoldThatIsOnlyShown) {
  Player player("PrototypeStrays");
  const Ref<Object> card = findObject("recruit-card");
  store().setInt("PLAYEY_MONEY", 499);
  player.pressText("招募");
  EXPECT_TRUE(card->shown());
  store().setInt("PLAYEY_MONEY", 500);
  player.pressText("招募");
  EXPECT_FALSE(card->shown());
  EXPECT_EQ(store().getInt("HuaMuLan_IFGM"), 1);
  EXPECT_EQ(store().getInt("PLAYEY_MONEY"), 500);
  player.open("PrototypeStrays");
  player.wait(0.1f);
  EXPECT_FALSE(findObject("recruit-card")->shown());
}

TEST(PrototypeStrays, ShowWhatTheyHold) {
  Player player;
  store().setString("ChangAn_NAME", "长安");
  store().setInt("ChangAn_ShangYe", 10);
  store().setInt("ChangAn_NongYe", 3);
  store().setInt("ChangAn_RenKou", 2999);
  player.open("PrototypeStrays");
  player.pressText("看看城里");
  EXPECT_EQ(player.text("city-name"), "长安");
  EXPECT_EQ(player.text("city-gold"), "金收入:20");
  EXPECT_EQ(player.text("city-grain"), "粮收入:3000");
  const Ref<Object> goods = findObject("goods");
  player.pressText("问价");
  EXPECT_EQ(player.text("goods-price"), "价格:1000");
  EXPECT_EQ(findObject("TieJian"), goods);
  EXPECT_FALSE(findObject("goods"));
  player.pressText("退出");
  EXPECT_TRUE(player.game.display.quit);
  EXPECT_TRUE(player.game.display.cursor);
}

TEST(PrototypeStrays, HeroesAreListedInTheOrderInWhichTheyCame) {
  Stage stage;
  PlayerData& list = createObject("list").add<PlayerData>();
  list.Heros.resize(2);
  for (const char* hero : {"LiBai", "DuFu"}) {
    PlayerData::AddHeroName = hero;
    PlayerData::AddHero();
  }
  EXPECT_EQ(store().getInt("PL"), 2);
  EXPECT_EQ(store().getString("P2"), "DuFu");
  list.GetHeroData();
  EXPECT_EQ(list.Heros, (std::vector<std::string>{"", "LiBai"}));
}

TEST(PrototypeStrays, AStoneFliesInAnArc) {
  Stage stage;
  Object& stone = createObject("stone");
  stone.place = {30, 20};
  stone.add<shiyan>();
  stage.wait(0.5f);
  EXPECT_NEAR(stone.place.x, 80, 4);
  EXPECT_NEAR(stone.place.y, 69, 1);
  stage.wait(1);
  EXPECT_NEAR(distance(stone.place, {130, 20}), 0, 0.01f);
}

TEST(PrototypeStrays, TheTimeComesFromAHeader) {
  const auto ask = [](const std::string& answer) {
    Stage stage;
    const WebServer server(answer);
    NetworkTime& time = createObject("clock").add<NetworkTime>();
    time.address = server.address();
    testing::internal::CaptureStderr();
    time.GetWebTime();
    EXPECT_TRUE(comes([&] {
      stage.game.frame();
      return !time.request;
    }));
    const std::string log = testing::internal::GetCapturedStderr(), first = "开始获取服务器...地址是:" + time.address + "\n";
    EXPECT_TRUE(log.starts_with(first));
    return log.substr(std::min(first.size(), log.size()));
  };
  EXPECT_EQ(ask("HTTP/1.0 200 OK\r\ndata: 12:30\r\n\r\n"), "返回值为...12:30\n");
  EXPECT_EQ(ask("HTTP/1.0 404 No\r\nDATA: 12:30\r\n\r\n"), "");
  Errors errors;
  EXPECT_EQ(ask("HTTP/1.0 200 OK\r\n\r\n"), "");
  EXPECT_EQ(errors.list, std::vector<std::string>{"没有获取到key为DATA对应的value值..."});
}
