#include <gtest/gtest.h>

#include "hub/achievements.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/cost.h"
#include "tests/player.h"

TEST(Achievements, AreRewardedOnce) {
  Player player;
  beginNewGame();
  seeTown();
  SavedInt("PLAYEY_SDS") = 99;
  player.open("senceB");
  player.press("sceneB.WanJiaXinXiJieMianShow");
  player.pressText("成就");
  EXPECT_EQ(std::ssize(findOne<ChengJiuJieMian>()->jnlist), achievements::families[0].rows());
  player.press("ChengJiuJieMian.TeShuChengJiuShuaXinXianShi");
  EXPECT_EQ(std::ssize(findOne<ChengJiuJieMian>()->jnlist), achievements::families[3].rows());
  EXPECT_FALSE(player.canPress("ChengJiuYuZhiTi.LingQuJingLi"));

  SavedInt("PLAYEY_SDS") = 100;
  player.press("ChengJiuJieMian.GongXunChengJiuShuaXinXianShi");
  const int gold = SavedInt(money::gold), books = SavedInt("FengYingJiNengShu_DURGQUANTITY");
  player.press("ChengJiuYuZhiTi.LingQuJingLi");
  EXPECT_TRUE(player.sees("领取成功!"));
  EXPECT_FALSE(player.canPress("ChengJiuYuZhiTi.LingQuJingLi"));
  findOne<ChengJiuJieMian>()->GongXunChengJiuLingQu(0);
  EXPECT_EQ(SavedInt(money::gold), gold + 20000);
  EXPECT_EQ(SavedInt("FengYingJiNengShu_DURGQUANTITY"), books + 2);
}

TEST(Achievements, GiveWhatTheyPromise) {
  Game game;
  beginNewGame();
  using namespace achievements;
  const Family &clears = families[0], &levels = families[2];
  state(clears, 43) = reached;
  EXPECT_TRUE(claim(clears, 43));
  EXPECT_EQ(SavedInt(money::medals), 2000);
  EXPECT_EQ(SavedInt("YiYeXueHua_HuoQu"), 1);
  state(clears, 43) = reached;
  EXPECT_TRUE(claim(clears, 43));
  EXPECT_EQ(SavedInt("QiLing_DURGQUANTITY"), 1000) << "there is but one of it";

  SavedInt("PLAYEY_LV") = 20;
  EXPECT_EQ(waiting(levels), 4);
  const int gold = SavedInt(money::gold), spirits = SavedInt("QiLing_DURGQUANTITY"),
            stones = SavedInt("ChongShengShi_DURGQUANTITY");
  EXPECT_TRUE(claim(levels, 3));
  EXPECT_EQ(SavedInt(money::gold) - gold, 200000);
  EXPECT_EQ(SavedInt("QiLing_DURGQUANTITY") - spirits, 200);
  EXPECT_EQ(SavedInt("ChongShengShi_DURGQUANTITY") - stones, 1);
  EXPECT_FALSE(claim(levels, 4)) << "not reached yet";
}

TEST(Achievements, LeadToWhatWaits) {
  Player player;
  beginNewGame();
  seeTown();
  achievements::clear(56) = achievements::reached;
  SavedInt("PLAYEY_LV") = 5;
  player.open("senceB");
  player.press("sceneB.WanJiaXinXiJieMianShow");
  player.pressText("成就");
  const auto page = findOne<ChengJiuJieMian>();
  const auto claim = [&](int row) {
    const Object& button = page->jnlist.at(row)->ChengJiuButton->object();
    const Vec2 place = player.game.view().toScreen(button.worldPlace());
    EXPECT_TRUE(player.game.pointer.at(place) == button) << "out of sight";
    player.click(place);
    EXPECT_EQ(player.game.view().toScreen(button.worldPlace()), place) << "moved under the finger";
  };
  claim(56);
  player.press("ChengJiuJieMian.goOn");
  ASSERT_EQ(std::ssize(page->jnlist), achievements::families[2].rows());
  EXPECT_FALSE(player.canPress("ChengJiuJieMian.goOn")) << "it is in sight";
  claim(0);
  EXPECT_FALSE(player.canPress("ChengJiuJieMian.goOn")) << "nothing waits";
}
