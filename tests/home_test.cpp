#include <gtest/gtest.h>

#include "hub/home/smith.h"
#include "hub/home/warehouse.h"
#include "hub/home/workshop.h"
#include "inventory/warehouse.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "tests/player.h"

namespace {

SavedInt owned(std::string_view item) { return SavedInt(item, "_DURGQUANTITY"); }

struct House : Player {
  House() {
    beginNewGame();
    seeTown();
    SavedInt("DiLaoMoShiJieSuo") = 1;
    SavedInt("JiaoCheng_WanJiaZhuSuoJieShao") = 1;
    SavedInt(money::gold) = 1000000;
  }
  void enter(std::string_view room) {
    open("senceB");
    pressText("玩家住所");
    pressObject(room);
  }
};

}  // namespace

TEST(Home, OpensItsRoomsWithTheDungeon) {
  House house;
  SavedInt("DiLaoMoShiJieSuo") = 0;
  house.open("senceB");
  house.pressText("玩家住所");
  EXPECT_TRUE(house.sees("第一章异界裂缝解锁"));
  EXPECT_FALSE(house.canPress("ZhuYeTieJinagPu.GengXinXianShi"));
  EXPECT_TRUE(house.canPress("WanJiaCangKu.DaKaiCangKu"));
}

TEST(HomeWarehouse, ListsWhatTheAccountHas) {
  House house;
  heirlooms::owned("YiTianJian") = 1;
  heirlooms::mark("TianZiJian") = "已获取";
  heirlooms::owned("BaWangQiang") = 1;
  for (const std::string& item : GuDingShuJuHuoQu::SuoYouCaiLiaoTagHuoQu()) owned(item) = item == "KuangShi";
  for (const std::string& item : GuDingShuJuHuoQu::SuoYouXiaoHaoPinTagHuoQu()) owned(item) = 0;
  owned("SPJiNengShu") = 1;
  books::add(1, "主动");
  books::add(1, "被动");
  books::kind(2) = "被动";
  books::count(2) = 3;  // of nothing
  house.enter("warehouse-room");
  EXPECT_TRUE(house.sees("持有数量:2"));
  house.pressText("枪");
  EXPECT_TRUE(house.sees("持有数量:1"));
  EXPECT_TRUE(house.sees("霸王枪"));
  house.pressText("斧");
  EXPECT_TRUE(house.sees("持有数量:0"));
  house.pressText("材料");
  EXPECT_TRUE(house.sees("1/25"));
  house.pressText("技能书");
  EXPECT_TRUE(house.sees("1/500"));
  EXPECT_EQ(books::count(2), 0);
  house.pressText("道具");
  EXPECT_TRUE(house.sees("1/18"));
  house.pressText("SP技能书");
  house.press("WanJiaCangKu.DiuQiDaoJu");
  EXPECT_EQ(owned("SPJiNengShu"), 0);
  house.press("WanJiaCangKu.DiuQiDaoJu");
  EXPECT_TRUE(house.sees("此道具已全部丢弃!"));
  EXPECT_TRUE(house.sees("0/18"));
}

TEST(HomeWarehouse, RefinesThePieceOfTheAccount) {
  House house;
  heirlooms::owned("YiTianJian") = 1;
  accountCopy("YiTianJian").write(Piece("YiTianJian", 100));
  owned("QiLing") = 200;
  owned("WuQiZhuZaoTiaoJi") = 100;
  house.enter("warehouse-room");
  house.pressText("倚天剑");
  house.press("WanJiaCangKu.JingLianXuanXiang");
  EXPECT_TRUE(house.sees("器灵*200(剩余200)"));
  house.press("WanJiaCangKu.QueRenJingLian");
  const int refined = accountCopy("YiTianJian").read().refine;
  EXPECT_GE(refined, 102);
  EXPECT_LE(refined, 107);
  EXPECT_EQ(owned("QiLing"), 0);
  EXPECT_EQ(SavedInt(money::gold), 900000);
  EXPECT_EQ(SavedInt("JingLian_MRW"), 1);
  house.press("WanJiaCangKu.QueRenJingLian");
  EXPECT_TRUE(house.sees("材料不足,操作失败!"));
  accountCopy("YiTianJian").write(Piece("YiTianJian", 150));
  house.press("WanJiaCangKu.QueRenJingLian");
  EXPECT_TRUE(house.sees("这件装备精炼已达极致,无需再进行精炼了!"));
  EXPECT_EQ(SavedInt("JingLian_MRW"), 1);

  struct Case {
    int percent, ores, agents, gold;
  };
  for (const auto& [percent, ores, agents, gold] : {Case{99, 30, 20, 100000}, Case{100, 200, 100, 100000}, Case{120, 300, 160, 140000}}) {
    const home::RefiningFee fee = home::feeForRefining(Piece("LiuYunJia", percent));
    EXPECT_EQ(fee.agent, "HuJiaZhuZaoTiaoJi");
    EXPECT_EQ(fee.ores, ores);
    EXPECT_EQ(fee.agents, agents);
    EXPECT_EQ(fee.gold, gold);
  }
}

TEST(HomeWarehouse, ReforgesOneTraitOnceItIsKept) {
  House house;
  heirlooms::owned("YiTianJian") = 1;
  Piece sword("YiTianJian", 90);
  sword.traits = {1, 0, 3, 4};
  accountCopy("YiTianJian").write(sword);
  owned("XiLianShi") = 2;
  house.enter("warehouse-room");
  house.pressText("倚天剑");
  house.press("WanJiaCangKu.XiLianXuanXiang");
  house.press("WanJiaCangKu.XiLian_WeiZhiXuanZe(1)");
  EXPECT_TRUE(house.sees("这是一个空词条"));
  house.press("WanJiaCangKu.XiLian_XiLianCaoZuo");
  EXPECT_FALSE(house.canPress("WanJiaCangKu.XiLian_XiLianCaoZuo")) << "the first result waits";
  house.pressText("留着原来的");
  EXPECT_EQ(accountCopy("YiTianJian").read(), sword);
  EXPECT_EQ(SavedInt("XiLian_MRW"), 0);
  house.press("WanJiaCangKu.XiLian_XiLianCaoZuo");
  house.press("WanJiaCangKu.XiLian_XiLianQueRen");
  findOne<WanJiaCangKu>()->XiLian_XiLianQueRen();
  EXPECT_NE(accountCopy("YiTianJian").read().traits[1], 0);
  EXPECT_EQ(accountCopy("YiTianJian").read().traits[2], 3);
  EXPECT_EQ(SavedInt("XiLian_MRW"), 1);
  EXPECT_EQ(SavedInt(money::gold), 960000);
  house.press("WanJiaCangKu.XiLian_XiLianCaoZuo");
  EXPECT_TRUE(house.sees("材料不足,洗炼失败!"));
}

TEST(HomeSmith, ForgesEachPieceOnce) {
  House house;
  owned("KuangShi") = 160;
  owned("WuQiZhuZaoTiaoJi") = 240;
  owned("WuQiZhuZaoMuJu") = 1;
  SavedInt(money::gold) = 20000;
  house.enter("forge-room");
  house.pressText("霸王枪");
  EXPECT_TRUE(house.sees("材料不足"));
  EXPECT_FALSE(house.canPress("ZhuYeTieJinagPu.QueRenDaZao"));
  house.pressText("倚天剑");
  house.press("ZhuYeTieJinagPu.QueRenDaZao");
  EXPECT_TRUE(house.sees("打造成功!"));
  EXPECT_EQ(heirlooms::owned("YiTianJian"), 1);
  for (const std::string_view left : {"KuangShi", "WuQiZhuZaoTiaoJi", "WuQiZhuZaoMuJu"}) EXPECT_EQ(owned(left), 0);
  EXPECT_EQ(SavedInt(money::gold), 0);
  owned("KuangShi") = 1000;
  owned("WuQiZhuZaoTiaoJi") = 1000;
  owned("WuQiZhuZaoMuJu") = 10;
  SavedInt(money::gold) = 100000;
  findOne<ZhuYeTieJinagPu>()->QueRenDaZao();
  EXPECT_EQ(owned("KuangShi"), 1000);
  house.pressText("倚天剑");
  EXPECT_EQ(house.text("forge-it-text"), "已获取");
}

TEST(HomeWorkshop, MakesAsManyAsTheMaterialsAllow) {
  House house;
  owned("LongZhu") = 20;
  house.enter("workshop-room");
  house.pressText("七彩龙珠");
  house.slide("making-slider", 3);
  EXPECT_EQ(house.text("making-1-line"), "消耗:21\n拥有:20");
  EXPECT_FALSE(house.canPress("ZhuYeZhiZuo.ZhiZuo"));
  house.slide("making-slider", 2);
  house.press("ZhuYeZhiZuo.ZhiZuo");
  EXPECT_TRUE(house.sees("你获得了:七彩龙珠*2"));
  EXPECT_EQ(owned("QiCaiLongZhu"), 2);
  EXPECT_EQ(owned("LongZhu"), 6);
  EXPECT_EQ(SavedInt(money::gold), 960000);
  EXPECT_EQ(SavedInt("ZhiZuoDaoJu_MRW"), 1);

  const home::Recipe recipe = {"LongZhu", {}, "", 0};
  EXPECT_FALSE(home::canMake(recipe, 1)) << "without money";
  EXPECT_FALSE(home::canMake({"LongZhu", {}, "JinBi", 1}, 0));
  owned("LongZhu") = std::numeric_limits<int>::max();
  EXPECT_FALSE(home::canMake({"LongZhu", {}, "JinBi", 1}, 1)) << "the stack is full";
}
