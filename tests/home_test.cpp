#include <gtest/gtest.h>

#include "hub/home/book_choice.h"
#include "hub/home/smith.h"
#include "hub/home/warehouse.h"
#include "hub/home/workshop.h"
#include "inventory/learning.h"
#include "inventory/use.h"
#include "startup/new_game.h"
#include "store/account.h"
#include "store/run.h"
#include "store/warehouse.h"
#include "tests/house_guest.h"
#include "tests/seeds.h"

namespace {

SavedInt owned(std::string_view item) { return SavedInt(item, "_DURGQUANTITY"); }

struct House : HouseGuest {
  House() {
    SavedInt("DiLaoMoShiJieSuo") = 1;
    SavedInt("JiaoCheng_WanJiaZhuSuoJieShao") = 1;
    SavedInt{money::gold} = 1000000;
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
  SavedText("TianZiJian_ChaungChengHuoQu") = "已获取";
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
  for (const auto& [percent, ores, agents, gold] :
       {Case{99, 30, 20, 100000}, Case{100, 200, 100, 100000}, Case{120, 300, 160, 140000}}) {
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
  EXPECT_TRUE(house.sees("这是一个空词条")) << "the place is still chosen";
  house.press("WanJiaCangKu.XiLian_XiLianCaoZuo");
  house.press("WanJiaCangKu.XiLian_XiLianQueRen");
  EXPECT_TRUE(house.sees("恭喜!词条2已洗炼完成!")) << "as the piece's page counts them";
  findOne<WanJiaCangKu>()->XiLian_XiLianQueRen();
  EXPECT_NE(accountCopy("YiTianJian").read().traits[1], 0);
  EXPECT_EQ(accountCopy("YiTianJian").read().traits[2], 3);
  EXPECT_EQ(SavedInt("XiLian_MRW"), 1);
  EXPECT_EQ(SavedInt(money::gold), 960000);
  house.press("WanJiaCangKu.XiLian_XiLianCaoZuo");
  EXPECT_TRUE(house.sees("材料不足,洗炼失败!"));
}

TEST(HomeWarehouse, WaitsForTheAnswerAboutATraitThatIsPaidFor) {
  House house;
  heirlooms::owned("YiTianJian") = 1;
  accountCopy("YiTianJian").write(Piece("YiTianJian", 90));
  owned("XiLianShi") = 2;
  const auto visit = [&house] {
    house.enter("warehouse-room");
    house.pressText("倚天剑");
    house.press("WanJiaCangKu.XiLianXuanXiang");
  };
  visit();
  house.press("WanJiaCangKu.XiLian_WeiZhiXuanZe(2)");
  house.press("WanJiaCangKu.XiLian_XiLianCaoZuo");
  const std::string trait = house.text("trait-new");
  visit();
  EXPECT_EQ(house.text("trait-new"), trait) << "the game was closed";
  house.pressText("材料");
  house.pressText("装备");
  house.pressText("倚天剑");
  house.press("WanJiaCangKu.XiLianXuanXiang");
  EXPECT_EQ(house.text("trait-new"), trait) << "he has looked at something else";
  house.pressText("换成新的");
  EXPECT_EQ(traitText(accountCopy("YiTianJian").read().traits[2]), trait);
}

TEST(HomeSmith, ForgesEachPieceOnce) {
  House house;
  owned("KuangShi") = 160;
  owned("WuQiZhuZaoTiaoJi") = 240;
  owned("WuQiZhuZaoMuJu") = 1;
  SavedInt{money::gold} = 20000;
  house.enter("forge-room");
  house.pressText("霸王枪");
  EXPECT_TRUE(house.sees("材料不足"));
  EXPECT_FALSE(house.canPress("ZhuYeTieJinagPu.QueRenDaZao"));
  accountCopy("YiTianJian").write(Piece("YiTianJian", 50));
  house.pressText("倚天剑");
  EXPECT_TRUE(house.sees("物理攻击:55")) << "of 110: that is what he forges";
  EXPECT_FALSE(house.sees("下次战役才能带上它"));
  run::active() = 1;
  heirlooms::inRun("YiTianJian") = heirlooms::unused;  // since he went into the dungeon
  house.pressText("倚天剑");
  EXPECT_FALSE(house.sees("下次战役才能带上它"));
  heirlooms::inRun("YiTianJian") = "";
  house.pressText("倚天剑");
  EXPECT_TRUE(house.sees("下次战役才能带上它")) << "this one's heirlooms were laid out when it began";
  house.press("ZhuYeTieJinagPu.QueRenDaZao");
  EXPECT_TRUE(house.sees("打造成功!"));
  EXPECT_TRUE(house.sees("需求:160\n拥有:0"));
  EXPECT_EQ(heirlooms::owned("YiTianJian"), 1);
  for (const std::string_view left : {"KuangShi", "WuQiZhuZaoTiaoJi", "WuQiZhuZaoMuJu"}) EXPECT_EQ(owned(left), 0);
  EXPECT_EQ(SavedInt(money::gold), 0);
  owned("KuangShi") = 1000;
  owned("WuQiZhuZaoTiaoJi") = 1000;
  owned("WuQiZhuZaoMuJu") = 10;
  SavedInt{money::gold} = 100000;
  findOne<ZhuYeTieJinagPu>()->QueRenDaZao();
  EXPECT_EQ(owned("KuangShi"), 1000);
  house.pressText("倚天剑");
  EXPECT_EQ(house.text("forge-it-text"), "已获取");
}

TEST(HomeWorkshop, MakesAsManyAsTheMaterialsAllow) {
  House house;
  owned("LongZhu") = 20;
  house.enter("workshop-room");
  house.pressText("圣灵药");
  house.press("ZhuYeZhiZuo.XuanZeCaiLiao(1)");
  house.pressText("七彩龙珠");
  EXPECT_FALSE(house.canPress("hide making-tip")) << "the paper is about a material of the last recipe";
  house.slide("making-slider", 3);
  EXPECT_EQ(house.text("making-1-line"), "消耗:21\n拥有:20");
  EXPECT_FALSE(house.canPress("ZhuYeZhiZuo.ZhiZuo"));
  house.press("ZhuYeZhiZuo.XuanZeCaiLiao(1)");
  house.slide("making-slider", 2);
  house.press("ZhuYeZhiZuo.ZhiZuo");
  EXPECT_TRUE(house.sees("你获得了:七彩龙珠*2"));
  house.press("hide message");
  EXPECT_FALSE(house.canPress("hide making-tip")) << "it told of the materials that are gone";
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

TEST(HomeWarehouse, TeachesTheOwnCharacterFromBooks) {
  House house;
  for (int place = 0; place < 12; ++place) books::known("PLAYEY", "主动", place) = 0;
  books::known("PLAYEY", "主动", 0) = 1;
  for (int book = 0; book < 8; ++book) books::add(4, "主动");
  books::add(1, "主动");
  house.enter("warehouse-room");
  const auto learn = [&](const char* name) {
    house.press("WanJiaCangKu.JiNengButton(被动)");
    house.press("WanJiaCangKu.JiNengButton(剑)");
    house.pressText(name);
    house.pressText("学习");
  };
  learn("剑气");
  EXPECT_EQ(findOne<WanJiaCangKu>()->raise->look, "button") << "red is only what works";
  house.press("WanJiaCangKu.QueRenShengJiJiNeng");
  EXPECT_TRUE(house.sees("操作失败!你还未习得该技能"));
  house.press("WanJiaCangKu.QueRenTiHuanJiNeng(2)");
  EXPECT_TRUE(house.sees("恭喜习得新主动技能:剑气"));
  house.press("hide used");
  EXPECT_EQ(SavedInt("PLAYEY_DaTa_SKILL_2"), 4);
  EXPECT_EQ(books::count(0), 7);
  for (int level = 1; level <= 5; ++level) {
    learn("剑气");
    EXPECT_EQ(findOne<WanJiaCangKu>()->raise->look, "main");
    house.press("WanJiaCangKu.QueRenShengJiJiNeng");
    house.press("hide used");
  }
  EXPECT_EQ(SavedInt("PLAYEY_DaTa_SKILL_2_Lv"), 5);
  learn("剑气");
  house.press("WanJiaCangKu.QueRenShengJiJiNeng");
  EXPECT_TRUE(house.sees("操作失败!此技能已达到等级上限"));
  house.press("WanJiaCangKu.QueRenTiHuanJiNeng(5)");
  EXPECT_TRUE(house.sees("已存在相同技能"));
  house.press("hide used");
  EXPECT_EQ(books::count(0), 2);

  house.pressText("剑气");
  house.press("WanJiaCangKu.JiNengShuZhiHuanJiNengDian");
  house.slide("how-many-slider", 1.9f);
  const int points = SavedInt(money::skillPoints);
  house.press("WanJiaCangKu.ShiYongDaoJu");
  EXPECT_EQ(SavedInt(money::skillPoints), points + 200);
  EXPECT_EQ(books::skill(0), 0);
}

// 主角光环 stands in no book.
TEST(HomeWarehouse, ReplacesNoSkillByOneTap) {
  House house;
  for (int place = 0; place < 5; ++place) books::known("PLAYEY", "被动", place) = place == 0 ? 31 : 0;
  books::add(75, "被动");
  house.enter("warehouse-room");
  house.press("WanJiaCangKu.JiNengButton(被动)");
  house.pressText("快剑");
  house.pressText("学习");
  house.press("WanJiaCangKu.QueRenTiHuanJiNeng(0)");
  house.pressText("升级");
  house.press("WanJiaCangKu.QueRenTiHuanJiNeng(0)");
  EXPECT_TRUE(house.sees("主角光环就没了"));
  EXPECT_EQ(books::known("PLAYEY", "被动", 0), 31);
  house.press("WanJiaCangKu.QueRenTiHuanJiNeng(0)");
  EXPECT_EQ(books::known("PLAYEY", "被动", 0), 75);
}

TEST(HomeWarehouse, TellsWhenALevelBringsNothing) {
  House house;
  books::known("PLAYEY", "主动", 2) = 301;
  books::add(301, "主动");
  house.enter("warehouse-room");
  house.press("WanJiaCangKu.JiNengButton(被动)");
  house.press("WanJiaCangKu.JiNengButton(特殊)");
  house.pressText("会心");
  house.pressText("学习");
  for (const int level : {0, 1}) {
    house.press("WanJiaCangKu.QueRenShengJiJiNeng");
    EXPECT_EQ(books::level("PLAYEY", "主动", 2), level);
  }
}

TEST(HomeWarehouse, TakesNoMoreBooksThanThePointsHaveRoomFor) {
  House house;
  for (int book = 0; book < 8; ++book) books::add(4, "主动");
  house.enter("warehouse-room");
  const SavedInt points(money::skillPoints);
  const int most = consumables::mostSkillPoints();
  const auto exchange = [&] {
    house.press("WanJiaCangKu.JiNengButton(被动)");
    house.press("WanJiaCangKu.JiNengButton(剑)");
    house.pressText("剑气");
    house.press("WanJiaCangKu.JiNengShuZhiHuanJiNengDian");
  };
  points = most - 150;
  exchange();
  for (int more = 0; more < 5; ++more) house.press("how-many-slider/Slider.step(1)");
  house.press("WanJiaCangKu.ShiYongDaoJu");
  EXPECT_EQ(books::count(0), 6);
  house.press("hide used");
  points = most;
  exchange();
  EXPECT_TRUE(house.sees("技能点已满"));
}

TEST(HomeWarehouse, LetsTheHerosOwnSkillsBe) {
  House house;
  books::add(4, "主动");
  SavedInt("ZhaoYun_SKILL_0") = 14;
  SavedInt("ZhaoYun_SKILL_11") = 0;
  EXPECT_FALSE(books::learn(0, "ZhaoYun", 0));
  EXPECT_TRUE(books::learn(0, "ZhaoYun", 11));
  EXPECT_FALSE(books::learn(0, "ZhaoYun", 10)) << "no book is left";
}

TEST(HomeWarehouse, UsesManyItemsAtOnce) {
  House house;
  SavedInt("PLAYEY_ATK") = 33;
  SavedInt("PLAYEY_DaTa_ATK_SX") = 42;
  owned("WuLiQianNengJieFangShi") = 80;
  house.enter("warehouse-room");
  house.press("WanJiaCangKu.DaoJuLanButton");
  house.pressText("武力潜能解放石");
  house.press("WanJiaCangKu.XuanZeShiYongDaoJu");
  house.slide("how-many-slider", 49.9f);
  EXPECT_TRUE(house.sees("50/80"));
  house.press("WanJiaCangKu.ShiYongDaoJu");
  EXPECT_EQ(SavedInt("PLAYEY_DaTa_ATK_SX"), 49);
  EXPECT_EQ(owned("WuLiQianNengJieFangShi"), 78) << "what did nothing is not used up";
  EXPECT_TRUE(house.sees("武力最大值增加2!")) << "no more was left to gain";
  EXPECT_TRUE(house.sees("当前角色武力初始值为33)"));
}

TEST(HomeWarehouse, TakesOneBookFromEachChest) {
  House house;
  owned("ShuXiangB") = 2;
  house.enter("warehouse-room");
  house.press("WanJiaCangKu.DaoJuLanButton");
  house.pressText("书箱B");
  house.press("WanJiaCangKu.XuanZeShiYongDaoJu");
  house.press("WanJiaCangKu.ShiYongDaoJu");
  EXPECT_FALSE(house.canPress("JiNengXuanZeJieMian.QueRenXuanZe"));
  house.pressText(std::string(passiveName(1)));
  house.press("JiNengXuanZeJieMian.QueRenXuanZe");
  EXPECT_EQ(owned("ShuXiangB"), 1);
  EXPECT_EQ(books::skill(0), 1);
  for (int slot = 0; slot < books::slots; ++slot) books::skill(slot) = 5000 + slot;
  findOne<JiNengXuanZeJieMian>()->DangQianXuanZeJiNengTag = 2;
  findOne<JiNengXuanZeJieMian>()->QueRenXuanZe();
  EXPECT_TRUE(house.sees("技能仓库已满,请清理后再来"));
  EXPECT_EQ(owned("ShuXiangB"), 1);
}

TEST(Consumables, GiveWhatTheyPromise) {
  Game game;
  beginNewGame();
  const auto use = [](std::string_view item, std::string_view who = "PLAYEY") {
    owned(item) = 1;
    return consumables::use(item, who);
  };
  account::level() = 1;
  for (int time = 0; time < 300; ++time)
    for (const char* item : {"NuanXinMangHe", "NuanXinMangHeA", "NuanXinMangHeB", "NuanXinMangHeC", "ZongZi",
                             "ShengWuZhiXia", "MaoXianBaoXiang", "FengYingJiNengShu", "ZhanYiTianFuShu"}) {
      const consumables::Use result = use(item);
      EXPECT_TRUE(result.spent && !result.told.empty()) << item;
    }
  // Everything is known by now: each box turns into spirits.
  owned("QiLing") = 0;
  use("NuanXinMangHeC");
  EXPECT_EQ(owned("QiLing"), 1000);
  for (const std::string_view piece : {"FengYinZhiGong", "2024DuanWuBuJia"}) {
    EXPECT_EQ(heirlooms::owned(piece), 1);
    EXPECT_GE(accountCopy(piece).read().refine, 1);
  }

  SavedInt{money::skillPoints} = consumables::mostSkillPoints() - 5000;
  EXPECT_EQ(use("SPJiNengShu").told, "SP技能书:获得了5000技能点!");
  EXPECT_EQ(SavedInt(money::skillPoints), 151000);
  EXPECT_FALSE(use("SPJiNengShu").spent);

  for (const char* attribute : {"PLAYEY_ATK", "PLAYEY_INT", "PLAYEY_DEF", "PLAYEY_MAC"}) SavedInt{attribute} = 100;
  SavedInt("PLAYEY_MHP") = 254;
  EXPECT_FALSE(use("QiCaiLongZhu", "ZhaoYun").spent);
  EXPECT_TRUE(use("QiCaiLongZhu").spent);
  EXPECT_EQ(SavedInt("PLAYEY_MHP"), 255);
  EXPECT_FALSE(use("QiCaiLongZhu").spent);
  EXPECT_FALSE(consumables::use("ZongZi", "PLAYEY").spent) << "nothing is left of it";
}

// Whatever is pressed in the house, and in whatever order: nothing is paid with what is not there.
TEST(Home, NeverTakesMoreThanThePlayerHas) {
  playSeeds(8, [](uint64_t seed) {
    House house;
    Random chance(seed);
    house.game.random.reseed(seed);
    std::vector<std::string> items(GuDingShuJuHuoQu::SuoYouSuCaiTagHuoQu().begin(),
                                   GuDingShuJuHuoQu::SuoYouSuCaiTagHuoQu().end());
    for (const std::string& item : items) owned(item) = chance.between(0, 400);
    for (const std::string& gear : GuDingShuJuHuoQu::ZhuangBeiTags) heirlooms::owned(gear) = chance.between(0, 1);
    for (int book = 1; book < 60; ++book) books::add(book, chance.between(0, 1) == 0 ? "主动" : "被动");
    house.open("senceB");
    std::string pressed;
    for (int press = 0; press < 150; ++press) {
      findObject("home")->show();
      const std::string next = house.pressAnything(chance);
      ASSERT_FALSE(next.empty()) << "nothing can be pressed after" << pressed;
      pressed += " " + next;
      for (const std::string& item : items) ASSERT_GE(owned(item), 0) << item << " after" << pressed;
      for (const std::string_view balance : {money::gold, money::coupons, money::skillPoints})
        ASSERT_GE(SavedInt(balance), 0) << pressed;
      for (int slot = 0; slot < 60; ++slot) ASSERT_GE(books::count(slot), 0) << pressed;
      ASSERT_FALSE(testing::Test::HasFailure()) << "after" << pressed;
    }
  });
}
