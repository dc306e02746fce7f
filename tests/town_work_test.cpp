// The daily quests, and the teams that work while time passes.
#include <gtest/gtest.h>

#include "hub/idle_team.h"
#include "hub/quests.h"
#include "hub/scene_b.h"
#include "hub/teams.h"
#include "store/account.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/record.h"
#include "tests/seen_town.h"

namespace {

struct Town : SeenTown {
  int gold() const { return SavedInt(money::gold); }
};

}  // namespace

TEST(Quests, AreRewardedOnceAndOpenTheLastOne) {
  Town town;
  town.pressText("每日任务");
  EXPECT_FALSE(town.canPress("RenWuContrroller.XuanZeLingQuAnNiu(0)"));
  town.click(town.game.view().toScreen(findObject("quest-claim-0")->worldPlace()));
  EXPECT_TRUE(town.sees("任意模式累计击败100名敌人")) << "the whole card can be pressed";
  town.press("hide quests");
  for (const char* counter : {"JiShaShu_MRW", "ShiFouJiSha_MRW", "DaKaiBaoXiang_MRW", "JiaoYi_MRW", "MaoXianDui_MRW",
                              "HouQinDui_MRW", "TongGuan_MRW", "JiaDian_MRW"})
    SavedInt{counter} = 100;
  account::level() = 10;
  town.pressText("每日任务");
  const int gold = town.gold();
  EXPECT_TRUE(town.sees("4000")) << "told before it is claimed";
  EXPECT_TRUE(town.sees("100/12")) << "more than is asked for counts, too";
  town.press("RenWuContrroller.XuanZeLingQuAnNiu(0)");
  EXPECT_EQ(town.gold(), gold + 4000);
  EXPECT_TRUE(town.sees("经验值*57"));
  EXPECT_TRUE(town.sees("目标进度:已完成"));
  EXPECT_EQ(findOne<sceneB>()->accountExperience->text, "57 / 457");
  EXPECT_EQ(quests::claim(0), "");
  for (int quest = 1; quest < 7; ++quest) town.press("RenWuContrroller.XuanZeLingQuAnNiu(" + std::to_string(quest) + ")");
  EXPECT_FALSE(town.canPress("RenWuContrroller.GengXinAnNiu"));
  const int pearls = SavedInt("LongZhu_DURGQUANTITY");
  town.press("RenWuContrroller.XuanZeLingQuAnNiu(7)");
  EXPECT_GE(SavedInt("LongZhu_DURGQUANTITY"), pearls + 7);
  EXPECT_EQ(SavedInt("QuanRenWu_MRW"), 7);
  EXPECT_TRUE(town.sees("还有奖励没领"));
  town.press("RenWuContrroller.XuanZeLingQuAnNiu(11)");
  EXPECT_FALSE(town.sees("还有奖励没领"));
  town.press("RenWuContrroller.GengXinAnNiu");
  EXPECT_EQ(SavedInt("JiaDian_MRW"), 0);
  EXPECT_FALSE(town.canPress("RenWuContrroller.XuanZeLingQuAnNiu(0)"));
  EXPECT_FALSE(town.canPress("RenWuContrroller.GengXinAnNiu"));
}

TEST(AdventureTeam, IsPaidForItsTime) {
  Town town;
  town.pressText("冒险队");
  town.pressText("出发");
  EXPECT_TRUE(town.sees("请最少任命一名队员以组成冒险队..."));
  town.press("MaoXianDui_ZhuJian.JuSeShuaXinXianShi(2)");
  town.press("MaoXianDuiJueSeAnNiu.RenMing");
  EXPECT_FALSE(town.sees("请最少任命一名队员以组成冒险队..."));
  const std::string hero = SavedText("MaoXianDui_WeiZhi_2");
  EXPECT_EQ(SavedInt("MaoXianDui_RenWu_", hero), 1);
  for (const Ref<MaoXianDuiJueSeAnNiu>& free : findOne<MaoXianDui_ZhuJian>()->btList) EXPECT_NE(free->NameTag, hero);
  EXPECT_TRUE(findObject("adventure-news")->active());
  town.pressText("出发");
  town.wait(0.1f);
  EXPECT_FALSE(findObject("adventure-news")->active());
  town.pressText("查看队伍");
  town.pass(29);
  EXPECT_TRUE(town.sees("当前已冒险:29分钟"));
  EXPECT_FALSE(town.canPress("MaoXianDui_ZhuJian.LingQu"));
  town.pass(1);
  EXPECT_FALSE(findObject("adventure-news")->active()) << "one round isn't worth the way";
  const int gold = town.gold();
  town.press("MaoXianDui_ZhuJian.LingQu_MianGuangGao");
  town.press("hide adventure-report");
  EXPECT_GT(town.gold(), gold + 2080 + 15 * 1680);
  EXPECT_EQ(adventureTeam.boosts(), 2);
  town.press("MaoXianDui_ZhuJian.LingQu");
  town.press("hide adventure-report");
  EXPECT_TRUE(town.sees("准备出发")) << "they wait at home until they are sent";
  EXPECT_EQ(SavedInt("MaoXianDui_MRW"), 2);
  EXPECT_LT(account::experience(), account::experienceFor(account::level())) << "no page has to be opened to rise";
  const int now = town.gold();
  findOne<MaoXianDui_ZhuJian>()->LingQu();
  EXPECT_EQ(town.gold(), now) << "it is home already";
}

TEST(AdventureTeam, KeepsItsEarningsWhileTheClockIsWrong) {
  Town town;
  town.pressText("冒险队");
  town.press("MaoXianDui_ZhuJian.JuSeShuaXinXianShi(0)");
  town.press("MaoXianDuiJueSeAnNiu.RenMing");
  town.pressText("出发");
  EXPECT_FALSE(town.canPress("MaoXianDuiJueSeAnNiu.RenMing")) << "nobody can join on the way";
  town.pass(720);
  EXPECT_TRUE(findObject("adventure-news")->active());
  town.pass(-120);
  town.pressText("查看队伍");
  town.pass(-590);
  EXPECT_FALSE(town.canPress("MaoXianDui_ZhuJian.LingQu"));
  town.pass(590);
  const int gold = town.gold();
  town.press("MaoXianDui_ZhuJian.LingQu");
  EXPECT_GT(town.gold(), gold + 2080 + 10 * 1680) << "20 rounds";
}

TEST(LogisticsTeam, MakesMaterialsForAWeekAtMost) {
  Town town;
  const auto owned = [] {
    int all = 0;
    for (const std::string& tag : GuDingShuJuHuoQu::PuTongSuCaiTagHuoQu()) all += ItemRecord(tag).owned();
    return all;
  };
  const int before = owned();
  town.pass(59);
  town.pressText("后勤队");
  town.press("HouQinDui_ZhuJieMian.LingQu");
  EXPECT_EQ(findOne<HouQinDui_ZhuJieMian>()->JLCS, 0) << "it begins anew";
  EXPECT_LE(owned(), before + 9) << "one round";
  town.press("hide logistics-report");
  town.pass(10 * 24 * 60);
  town.pressText("看看成品");
  EXPECT_EQ(findOne<HouQinDui_ZhuJieMian>()->JLCS, 336);
  const int had = owned();
  town.press("HouQinDui_ZhuJieMian.LingQu_MianGuangGao");
  EXPECT_GT(owned(), had + 24 * 9) << "what is ready comes along";
}
