// The characters of the account in the player's house: what skill points make of them, rebirth, and who is recruited.
#include <gtest/gtest.h>

#include "hub/home/character.h"
#include "hub/home/recruiting.h"
#include "hub/home/warehouse.h"
#include "inventory/learning.h"
#include "programs/quick_run.h"
#include "roster/growth.h"
#include "startup/new_game.h"
#include "startup/table_order.h"
#include "store/account.h"
#include "store/cost.h"
#include "store/warehouse.h"
#include "tests/house_guest.h"

namespace {

constexpr std::string_view me = "PLAYEY";

struct House : HouseGuest {
  House() {
    SavedInt("ZhaoMuJieMianTiShi") = 1;
    SavedText("PLAYEY_DaTa_NAME") = "小明";
    SavedInt{money::skillPoints} = 100000;
  }
};

}  // namespace

TEST(AttributePoints, PricesRiseWithTheAttribute) {
  Game game;
  enum { life, strength, luck = 5, movement };
  struct Case {
    int attribute, value, points, price;
  };
  for (const Case& each : {Case{strength, 50, 1, 175},
                           {strength, 50, 10, 2005},
                           {strength, 100, 1, 350},
                           {strength, 101, 1, 515},
                           {strength, 120, 1, 804},
                           {strength, 150, 1, 1725},
                           {strength, 160, 1, 2096},
                           {life, 300, 1, 766},
                           {luck, 5, 1, 875},
                           {luck, 5, 10, 25000},
                           {movement, 4, 1, 8750},
                           {movement, 4, 10, 5000}}) {
    const growth::Attribute& of = growth::attributes[static_cast<size_t>(each.attribute)];
    growth::value(me, of) = each.value;
    EXPECT_EQ(growth::price(me, of, each.points), each.price) << of.name << " " << each.value;
  }
}

TEST(AttributePoints, KeepsToItsLimitsAndToThePoints) {
  Game game;
  const growth::Attribute &strength = growth::attributes[1], &movement = growth::attributes[6];
  growth::value(me, strength) = 50;
  SavedInt("PLAYEY_DaTa_ATK_SX") = 60;
  SavedInt{money::skillPoints} = 2004;
  EXPECT_EQ(growth::buy(me, strength, 10), growth::Answer::noPoints);
  SavedInt{money::skillPoints} = 2005;
  EXPECT_EQ(growth::buy(me, strength, 10), growth::Answer::done);
  EXPECT_EQ(SavedInt(money::skillPoints), 0);
  EXPECT_EQ(growth::value(me, strength), 60);
  EXPECT_EQ(growth::bought(me, strength), 10);
  EXPECT_EQ(SavedInt("JiaDian_MRW"), 10);
  EXPECT_EQ(growth::buy(me, strength, 1), growth::Answer::highest);
  growth::value(me, movement) = 5;
  SavedInt{money::skillPoints} = 100000;
  EXPECT_EQ(growth::buy(me, movement, 1), growth::Answer::done);
  EXPECT_EQ(growth::buy(me, movement, 1), growth::Answer::highest);
}

TEST(Characters, GrowByPointsAndChooseWhoUsesTheWarehouse) {
  House house;
  account::level() = 20;
  SavedInt{money::skillPoints} = 200000;
  SavedInt("ZhaoSiYa_DaTa_SKILL_0_Lv") = 2;
  house.enter("character-room");
  EXPECT_EQ(house.text("own-name"), "小明");
  EXPECT_TRUE(house.sees("170000/170000"));
  house.pressText("换人");
  EXPECT_FALSE(house.sees("赵云"));
  house.pressText("琳");
  EXPECT_EQ(house.text("own-level"), "20");
  EXPECT_FALSE(house.canPress("WanJiaShuXingJieMian.askForRebirth"));
  EXPECT_TRUE(findObject("own-star-0-1")->shown());
  EXPECT_FALSE(findObject("own-star-0-2")->shown());

  house.press("WanJiaShuXingJieMian.JiaDian(1)");
  house.press("WanJiaShuXingJieMian.QueRenJiaDian");
  EXPECT_TRUE(house.sees("超过上限值无法继续加点!"));
  house.press("hide buy-points");
  house.press("WanJiaShuXingJieMian.JiaDian_10(5)");
  EXPECT_TRUE(house.sees("确认花费25000技能点提升10暴击属性吗?"));
  EXPECT_TRUE(house.sees("战役里不算")) << "she goes into campaigns as the tables have her";
  house.press("WanJiaShuXingJieMian.QueRenJiaDian");
  EXPECT_EQ(house.text("own-value-5"), "20");
  EXPECT_TRUE(house.sees("145000/170000"));

  house.pressText("去仓库");
  EXPECT_TRUE(house.sees("使用者:琳"));
}

TEST(Characters, HearWhenFurtherStepsDoNotCount) {
  House house;
  house.enter("character-room");
  const Ref<WanJiaShuXingJieMian> page = findOne<WanJiaShuXingJieMian>();
  page->ShuaXinXianShi("LiCunXiao");
  for (const int steps : {3, 4}) {  // on his horse he has six more
    growth::value("LiCunXiao", growth::attributes[6]) = steps;
    house.press("WanJiaShuXingJieMian.JiaDian(6)");
    EXPECT_EQ(house.sees("再多也不算"), steps == 4);
    house.press("hide buy-points");
  }
}

TEST(Characters, AreRebornForAStone) {
  House house;
  SavedInt stones("ChongShengShi_DURGQUANTITY");
  stones = 0;
  books::add(29, books::active);
  EXPECT_TRUE(books::learn(0, me, 5));
  house.enter("character-room");
  house.pressText("重生");
  EXPECT_TRUE(house.sees("书里学会的技能")) << "they will be gone";
  house.press("WanJiaShuXingJieMian.QueRenChongSheng");
  EXPECT_TRUE(house.sees("你现在没有重生石!"));
  EXPECT_EQ(SavedInt("PLAYEY_CSH"), 1);
  stones = 1;
  house.press("WanJiaShuXingJieMian.QueRenChongSheng");
  EXPECT_EQ(stones, 0);
  EXPECT_EQ(SavedInt("PLAYEY_CSH"), 0);
  house.wait(1);
  EXPECT_TRUE(house.canPress("FuBenWaiShiJian_0.XuanXiang1"));
  EXPECT_EQ(books::known(me, books::active, 5), 0);
}

TEST(Recruiting, TakesItsPriceOnce) {
  House house;
  SavedInt gold(money::gold), coupons(money::coupons), badges("YingXiongHuiZhang_DURGQUANTITY");
  gold = 50000;
  coupons = 99;
  badges = 20;
  SavedInt("ZhaoMuJieMianTiShi") = 0;
  house.enter("recruiting-room");
  house.pressText("知道了");
  house.pressText("钟晴");
  house.pressText("招募");
  EXPECT_TRUE(house.sees("兑换条件不足!"));
  house.press("ZhuYeZhaoMuJieMiian.ZuiZhongQueRenZhaoMuAnNiu");
  EXPECT_EQ(gold, 50000);
  coupons = 100;
  house.press("ZhuYeZhaoMuJieMiian.ZuiZhongQueRenZhaoMuAnNiu");
  EXPECT_TRUE(house.sees("钟晴已招募成功!"));
  EXPECT_EQ(house.text("recruit-it"), "已招募");
  EXPECT_EQ(gold, 0);
  EXPECT_EQ(coupons, 0);
  gold = coupons = 1000000;
  house.press("ZhuYeZhaoMuJieMiian.ZuiZhongQueRenZhaoMuAnNiu");
  EXPECT_TRUE(house.sees("该英雄已招募!"));
  EXPECT_EQ(gold, 1000000);

  const Recruitment forBadges("ZhaoYu");
  EXPECT_EQ(forBadges.recruit(), Recruitment::Answer::done);
  EXPECT_EQ(badges, 0);

  roster::recruited("LanYuFeng") = 2;  // killed in a campaign
  EXPECT_EQ(Recruitment("LanYuFeng").recruit(), Recruitment::Answer::unwilling);
  EXPECT_EQ(gold, 1000000);
  EXPECT_EQ(roster::recruited("LanYuFeng"), 2);
}

TEST(Recruiting, LeavesOutNobodyWhoCouldComeAlong) {
  Game game;
  beginNewGame();
  beginRun();  // brings the first ones
  for (const std::string& hero : firstCompanions)
    EXPECT_TRUE(companion::willing(hero) || records("recruits").has(Key(hero, "_gold"))) << hero;
}

TEST(Recruiting, SaysBeforeThePriceIsPaidWhereAHeroCanBeMet) {
  House house;
  SavedInt{money::gold} = SavedInt{money::coupons} = 1000000;
  house.enter("recruiting-room");
  for (const std::string hero : {"ZhongQing", "SuMengLi", "DaXiongMao"}) {
    findOne<ZhuYeZhaoMuJieMiian>()->QueRenZhaoMuShow(Recruitment(hero));
    house.press("show recruit-confirm");
    const bool offered = std::ranges::count(GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu(), hero) > 0;
    EXPECT_EQ(house.sees("酒馆和地牢里都没有它"), !offered) << hero;
    EXPECT_EQ(house.sees("不能选作同伴"), hero == "ZhongQing") << hero;
    house.press("hide recruit-confirm");
  }
}

TEST(Recruiting, TellsWhatASkillDoes) {
  House house;
  house.enter("recruiting-room");
  EXPECT_FALSE(house.canPress("hide recruit-first"));
  house.pressText("钟晴");
  const std::string about = SkillRecord(Record("ZhongQing").integer("SKILL", 0)).description();
  house.press("ZhuYeZhaoMuJieMiian.ZhuDongJiNengJieShao(0)");
  EXPECT_EQ(house.text("recruit-tip-text"), about);
  house.press("ZhuYeZhaoMuJieMiian.BeiDongJiNengJieShao(4)");
  EXPECT_EQ(house.text("recruit-tip-text"), passiveText(Record("ZhongQing").integer("BeiDong", 0)));
  house.press("ZhuYeZhaoMuJieMiian.BeiDongJiNengJieShao(4)");
  EXPECT_FALSE(house.canPress("ZhuYeZhaoMuJieMiian.GuanBiJiNengJieShaoKuang"));

  findOne<ZhuYeZhaoMuJieMiian>()->QueRenZhaoMuShow(Recruitment("AiLinNa"));
  house.press("ZhuYeZhaoMuJieMiian.ZhuDongJiNengJieShao(1)");
  EXPECT_EQ(house.text("recruit-tip-text"), SkillRecord(99).description());
  EXPECT_TRUE(house.canPress("ZhuYeZhaoMuJieMiian.GuanBiJiNengJieShaoKuang"));
}

TEST(Characters, KeepWhatBooksTaughtThem) {
  House house;
  for (const char* kind : {"主动", "被动"})
    for (const char* who : {"PLAYEY", "ZhaoFei", "AiLinNa"}) {
      std::vector<int> taught;
      for (int place = 0; place < books::places(kind); ++place) {
        books::add(400 + place, kind);
        if (books::learn(0, who, place)) taught.push_back(place);
        books::skill(0) = 0;
      }
      EXPECT_FALSE(taught.empty()) << who;
      refreshHeroes();  // as each start of the game does
      for (const int place : taught) EXPECT_EQ(books::known(who, kind, place), 400 + place) << who << kind;
    }
}
