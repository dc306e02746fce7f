#include <gtest/gtest.h>

#include "campaign/chapters/attacks.h"
#include "campaign/map/formation_screen.h"
#include "campaign/run/node_controller.h"
#include "hub/arena_shop.h"
#include "hub/arena_stock.h"
#include "hub/scene_b.h"
#include "store/record.h"
#include "store/run.h"
#include "store/warehouse.h"
#include "tests/campaign.h"
#include "tests/seen_town.h"

TEST(Arena, LeadsOneHeroIntoTheRing) {
  Campaigner player;
  SavedInt("ZhanDouZhunBeiTiShi") = 1;
  run::Node(92).power() = run::ourPower();  // beside the arena
  player.open("senceB");
  for (const Ref<NodeController>& place : findAll<NodeController>())
    if (run::Node(place->NodeTag).arena()) place->XuanZeNode();
  const std::string purse = player.text("place-funds");
  const ItemRecord ticket("DouJiChangTiaoZhanQuan");
  ticket.owned() = 0;
  arenaShop::trophies() = -3;
  findObject("arena_hall")->show();
  findOne<sceneB>()->DouJiChangImage();
  EXPECT_TRUE(player.sees("竞技场奖杯数:0个"));
  player.press("sceneB.DouJiChangImage_QueRenZhanDou");
  EXPECT_TRUE(player.sees("斗技场挑战卷不足!"));
  ticket.owned() = 2;
  player.press("sceneB.XuanZeTiaoZhanMoShi_DouJiChang(3)");
  player.press("sceneB.XuanZeTiaoZhanMoShi_DouJiChang(2)");
  EXPECT_EQ(findObject("arena-mode-2")->get<Button>()->look, "tab-on");
  EXPECT_EQ(findObject("arena-mode-3")->get<Button>()->look, "button");
  player.press("sceneB.DouJiChangImage_QueRenZhanDou");
  player.wait(0.5f);
  for (const Ref<HeroButton>& hero : findAll<HeroButton>())
    if (hero && hero->JueSeHaoMa == 1) player.doubleTap(player.game.view().toScreen(hero->object().worldPlace()));
  EXPECT_EQ(roster::formation(0), 1) << "whoever is tapped twice fights, and not who stood there";
  player.press("ChuangGuanController.QueRenButton");
  ASSERT_TRUE(player.waitForScene("scene2"));
  EXPECT_EQ(SavedInt("JingJiChangZhanDouRenShu"), 2);
  EXPECT_EQ(std::to_string(battle::funds()), purse) << "which was worth the way";
  EXPECT_EQ(ticket.owned(), 2) << "the game may still be closed";
  battle::End end;
  battle::decide(end);
  EXPECT_EQ(ticket.owned(), 1);
}

// Also for the last one who could meet him: then he comes a day later.
TEST(Arena, IsOpenWhileAnEnemyWaits) {
  Campaigner player(2);
  SavedInt("ZhanDouZhunBeiTiShi") = 1;
  constexpr int arena = 3;
  run::Node(arena).power() = run::ourPower();
  for (const roster::Member member : roster::members())
    if (member.place() > 0) roster::freeSlot(member.place());
  attacks::state(0) = attacks::marching;
  ItemRecord("DouJiChangTiaoZhanQuan").owned() = 2;
  player.open("senceB");
  player.wait(1.6f);
  player.pressText("看看地图");
  EXPECT_TRUE(kind::is(kinds::defence));
  const std::string enemy = run::enemyArmy().commander();

  for (const Ref<NodeController>& place : findAll<NodeController>())
    if (place->NodeTag == arena && place->object().active()) place->XuanZeNode();
  player.press("sceneB.DouJiChangImage");
  player.press("sceneB.XuanZeTiaoZhanMoShi_DouJiChang(1)");
  player.press("sceneB.DouJiChangImage_QueRenZhanDou");
  player.wait(0.5f);
  player.press("ChuangGuanController.QueRenButton");
  ASSERT_TRUE(player.waitForScene("scene2"));
  fight(true);
  player.open("senceB");
  player.press("SuiJiFuBen.XiaHuiHe");
  player.press("SuiJiFuBen.JiXuMaoXian");
  player.wait(0.5f);
  EXPECT_TRUE(kind::is(kinds::defence));
  EXPECT_EQ(run::enemyArmy().commander(), enemy);
}

TEST(Arena, GivesGoodsForTrophies) {
  SeenTown player;
  SavedInt("PLAYEY_LV") = 10;
  auto shop = findOne<JingJiChangShangDian>();
  arenaShop::trophies() = 120000;
  SavedInt("JingJiChangShangDianGengXin") = 1;
  arenaShop::goodsCount() = 1;
  arenaShop::heirloomCount() = 1;
  arenaShop::goods(0) = "KuangShi";
  arenaShop::goodsFactor(0) = 15;
  arenaShop::stock(0) = 12;
  arenaShop::heirloom(1) = "QiLinZhiRen";
  arenaShop::heirloomFactor(1) = 1.5f;
  arenaShop::stock(1) = 1;
  shop->object().show();
  shop->ShuaXinXianShi();
  EXPECT_EQ(arenaShop::trophies(), 100000) << "more cannot be kept";

  arenaShop::trophies() = 299;
  const int ore = ItemRecord("KuangShi").owned();
  shop->jnlist[0]->XuanZe();
  player.press("JingJiChangShangDian.QueRenDuiHuan");
  EXPECT_TRUE(player.sees("兑换数量最少≥1个!\n奖牌还不够换一个。"));
  arenaShop::trophies() = 1000;
  shop->jnlist[0]->XuanZe();
  EXPECT_TRUE(player.sees("确定用0个奖牌来兑换0个"));
  player.slide("trophy-slider", 3);
  player.press("JingJiChangShangDian.QueRenDuiHuan");
  EXPECT_EQ(ItemRecord("KuangShi").owned(), ore + 3) << "300 trophies each";
  EXPECT_EQ(arenaShop::trophies(), 100);
  EXPECT_EQ(arenaShop::stock(0), 9);

  arenaShop::trophies() = 1000;
  shop->jnlist[0]->XuanZe();
  arenaShop::goods(0) = "LianJinShi";  // renewed while he thinks about it
  arenaShop::stock(0) = 2;
  player.slide("trophy-slider", 3);
  player.press("JingJiChangShangDian.QueRenDuiHuan");
  EXPECT_EQ(ItemRecord("KuangShi").owned(), ore + 6);
  EXPECT_EQ(arenaShop::stock(0), 0);

  arenaShop::trophies() = 30000;
  shop->jnlist[1]->XuanZe();
  player.slide("trophy-slider", 1);
  EXPECT_TRUE(player.sees("下次战役才能带上它"));
  EXPECT_TRUE(player.sees(traitText(GearRecord("QiLinZhiRen").integer("SKILL")))) << "what he gives so much for";
  player.press("JingJiChangShangDian.QueRenDuiHuan");
  EXPECT_EQ(heirlooms::owned("QiLinZhiRen"), 1);
  EXPECT_EQ(heirlooms::inRun("QiLinZhiRen"), heirlooms::used);
  EXPECT_EQ(arenaShop::trophies(), 0);
  EXPECT_TRUE(player.sees("无存货"));
}
