// The monthly sign-in, the gifts beside it, and the modifier panel.
#include <gtest/gtest.h>

#include "hub/renewals.h"
#include "hub/sign_in.h"
#include "hub/sign_in_screen.h"
#include "store/cost.h"
#include "tests/seen_town.h"

TEST(Calendar, GivesOneDayAfterTheOther) {
  SeenTown player;
  signIn::reward(0) = "DianQuan";
  signIn::amount(0) = 700;
  signIn::reward(1) = "QiLing";
  signIn::amount(1) = 60;
  player.pressText("可以签到");
  const int coupons = SavedInt(money::coupons), spirits = SavedInt("QiLing_DURGQUANTITY");
  player.press("QianDaoButton.QianDao");
  EXPECT_EQ(signIn::daysClaimed(), 0) << "the last day is not the first";
  player.click(player.game.view().toScreen(findOne<QianDaoJieMian>()->jnlist.front()->object().worldPlace()));
  EXPECT_TRUE(player.sees("点券×700")) << "on the page it is only a picture";
  EXPECT_EQ(SavedInt(money::coupons), coupons + 700);
  player.press("hide message");
  EXPECT_FALSE(signIn::claim(1)) << "one a day";
  player.press("hide calendar");
  EXPECT_TRUE(player.sees("已签到"));

  player.pressText("已签到");
  player.pass(1441);
  EXPECT_EQ(findOne<QianDaoJieMian>()->jnlist[1]->TianShu->text, "<color=green>第2天</color>") << "on the open page";
  EXPECT_FALSE(signIn::claim(2)) << "not yet";
  EXPECT_TRUE(signIn::claim(1));
  EXPECT_EQ(SavedInt("QiLing_DURGQUANTITY"), spirits + 60);
}

TEST(Calendar, TellsWhenTheNextGiftComes) {
  SeenTown player;
  Stamp(renewals::signInDay.stamp).set();
  player.pass(23 * 60);
  player.pressText("可以签到");
  EXPECT_TRUE(player.sees("今天的礼物还没有拿"));
  EXPECT_TRUE(signIn::claim(0));
  player.wait(0.1f);
  EXPECT_TRUE(player.sees("还要等1小时0分钟")) << "not until tomorrow";
  player.pass(50);
  EXPECT_TRUE(player.sees("还要等10分钟"));
  player.pass(11);
  EXPECT_TRUE(player.sees("今天的礼物还没有拿"));
}

TEST(Calendar, HasEachGiftOnce) {
  SeenTown player;
  player.pressText("可以签到");
  const int before = SavedInt(money::gold);
  player.pressText("新年红包");
  const int gold = SavedInt(money::gold);
  EXPECT_GE(gold, before + 10000);
  player.pressText("新年红包");
  EXPECT_TRUE(player.sees("已经领取过了!"));
  EXPECT_EQ(SavedInt(money::gold), gold);
  player.pressText("元宵礼物");
  EXPECT_GE(SavedInt(money::gold), gold + 5000);
}

TEST(Modifier, AddsAndRenews) {
  SeenTown player;
  player.press("sceneB.WanJiaXinXiJieMianShow");
  player.pressText("修改器");
  const int gold = SavedInt(money::gold);
  for (int press = 0; press < 3; ++press) player.press("XiuGaiQi.ZengJia(0)");
  EXPECT_EQ(SavedInt(money::gold), gold + 300000);
  EXPECT_TRUE(player.sees("当前金币:" + std::to_string(gold + 300000)));
  for (const char* word : {"开", "关", "开"}) {
    player.press("XiuGaiQi.ZengJia(16)");
    EXPECT_EQ(SavedText("ZhanYiXingDongXianZhi"), word);
  }
  player.press("XiuGaiQi.ZengJia(12)");
  EXPECT_EQ(SavedInt("ZhaoYun_ZhaoMu"), 1);
  EXPECT_EQ(SavedInt("ShanYueDZ_ZhaoMu"), 0) << "she waits behind the rift, to be met";
  player.press("XiuGaiQi.ZengJia(9)");
  EXPECT_TRUE(player.sees("交易所已刷新!"));
  SavedInt{money::gold} = 2147483000;
  player.press("XiuGaiQi.ZengJia(0)");
  EXPECT_GT(SavedInt(money::gold), 0) << "no count goes over its end";
}
