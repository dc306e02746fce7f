// The first minutes in the town: the story of the world, then the questions that make the player's own character.
#include <gtest/gtest.h>

#include "campaign/setup/questionnaire.h"
#include "startup/new_game.h"
#include "store/record.h"
#include "tests/player.h"

namespace {

constexpr const char* town = "senceB";

void answer(Player& player, int choice) {
  player.press("FuBenWaiShiJian_0.XuanXiang" + std::to_string(choice));
}

// From the first sheet to the first question.
void hearTheStory(Player& player) {
  player.open(town);
  for (int sheet = 0; sheet < 4; ++sheet) player.pressText("下一页");
  EXPECT_FALSE(player.canPress("FuBenWaiShiJian_YouXiBeiJingJieShao.turnOver"));
  player.press("FuBenWaiShiJian_YouXiBeiJingJieShao.JieShu");
}

}  // namespace

TEST(FirstVisit, MakesThePlayersOwnCharacter) {
  Player player;
  beginNewGame();
  hearTheStory(player);
  answer(player, 1);
  answer(player, 7);  // a gun; but no:
  player.press("FuBenWaiShiJian_0.goBack");
  answer(player, 1);
  for (int question = 2; question <= 6; ++question) answer(player, 4);
  answer(player, 1);

  answer(player, 4);
  EXPECT_TRUE(player.sees("名字最少要一个字!"));
  player.pressText("小满");
  EXPECT_FALSE(player.sees("名字最少要一个字!")) << "he has one now";
  player.type("name", "六个字的名字");
  answer(player, 4);
  EXPECT_TRUE(player.sees("名字太长,不符合本大陆要求,请重新修改!"));
  findObject("name")->get<InputField>()->setText("五个字的名");
  answer(player, 4);

  const Record he("PLAYEY_DaTa");
  EXPECT_TRUE(player.sees("姓名:五个字的名\n职业:天启者\n武器类型:剑"));
  EXPECT_TRUE(player.sees("生命:" + std::to_string(he.integer("MHP")) + "\n武力:"));
  EXPECT_TRUE(player.sees("技能1:剑术\n技能2:二连斩\n技能3:惩戒"));
  EXPECT_GE(he.integer("MHP"), 214);
  EXPECT_LE(he.integer("MHP"), 240);
  answer(player, 1);
  EXPECT_EQ(account::characterExists(), 0);
  answer(player, 1);
  EXPECT_EQ(account::characterExists(), 1);
  EXPECT_EQ(he.text("NAME"), "五个字的名");

  // Neither the story nor the questions come again.
  player.open(town);
  EXPECT_FALSE(player.sees("下一页"));
  EXPECT_FALSE(player.canPress("FuBenWaiShiJian_0.XuanXiang1"));
}

TEST(FirstVisit, LetsThePlayerTurnBackAndBeginAgain) {
  Player player;
  beginNewGame();
  player.open(town);
  player.pressText("下一页");
  player.wait(1);
  player.pressText("上一页");
  player.wait(1);
  EXPECT_FALSE(player.canPress("FuBenWaiShiJian_YouXiBeiJingJieShao.turnBack"));
  EXPECT_TRUE(player.sees("最后一个太平的秋天"));

  hearTheStory(player);
  answer(player, 1);
  const Record he("PLAYEY_DaTa");
  // All the way to the summary and back, question by question.
  answer(player, 3);
  for (int question = 2; question <= 7; ++question) answer(player, 2);
  player.type("name", "小明");
  answer(player, 4);
  const int health = he.integer("MHP");
  for (int step = 0; step < 2; ++step) player.press("FuBenWaiShiJian_0.goBack");
  EXPECT_EQ(he.integer("SKILL", 2), 0);
  EXPECT_EQ(he.integer("MHP"), health);
  for (int question = 6; question >= 1; --question) player.press("FuBenWaiShiJian_0.goBack");
  EXPECT_FALSE(player.canPress("FuBenWaiShiJian_0.goBack"));
  EXPECT_EQ(he.integer("MHP"), 1);
  EXPECT_EQ(he.text("WeaponType"), "剑");

  // Or all at once.
  answer(player, 3);
  for (int question = 2; question <= 7; ++question) answer(player, 2);
  answer(player, 4);
  EXPECT_TRUE(player.sees("姓名:小明"));
  answer(player, 2);
  EXPECT_EQ(playerName(), "vu");
  EXPECT_EQ(he.integer("MHP"), 1);
  EXPECT_EQ(he.integer("SKILL", 2), 0);

  // Who leaves in the middle is told the story again at the next visit, and welcomed after it.
  answer(player, 1);
  answer(player, 3);
  hearTheStory(player);
  EXPECT_EQ(he.text("WeaponType"), "剑");
  findOne<FuBenWaiShiJian_0>()->XiaoHui();
  player.wait(0.1f);
  player.press("hide newcomer");
}

TEST(FirstVisit, GoesOnWithARebirthThatWasLeft) {
  Player player;
  beginNewGame();
  account::storyTold() = 1;
  player.open(town);
  EXPECT_FALSE(player.canPress("FuBenWaiShiJian_0.XuanXiang1"));
  account::characterExists() = 0;
  player.open(town);
  answer(player, 1);
  EXPECT_TRUE(player.sees("好的,第一题"));
}

namespace {

// Presses what a new player would press next, with a finger alone; false when the town is open to him.
bool goOn(Player& player) {
  for (const char* way : {"YongHuYinSi.TongYi", "sence0.StartGame", "sence0.NewGameB", "sence0.NewGameA",
                          "FuBenWaiShiJian_YouXiBeiJingJieShao.turnOver", "FuBenWaiShiJian_YouXiBeiJingJieShao.JieShu"}) {
    if (player.canPress(way)) return player.press(way);
  }
  if (const auto questions = findOne<FuBenWaiShiJian_0>()) {
    const bool naming = questions->DangQianWenTiTag == 8;
    if (naming) player.pressText("山雀");
    answer(player, naming ? 4 : 1);
    return true;
  }
  for (const char* page : {"hide message", "hide newcomer"})
    if (player.canPress(page)) return player.press(page);
  const bool arrived = player.canPress("sceneB.BatterInterface_Open");
  player.wait(0.5f);
  return !arrived || !player.canPress("sceneB.BatterInterface_Open");
}

}  // namespace

TEST(FirstVisit, CanBeLeftAnywhereOnTheWayToTheTown) {
  int way = 0;
  for (int left = 0; left <= way; ++left) {
    SCOPED_TRACE("left after " + std::to_string(left));
    Player player;
    player.open("Consent");
    for (int step = 0; step < left; ++step) goOn(player);
    player.open("Consent");
    int steps = 0;
    while (steps < 100 && goOn(player)) ++steps;
    if (left == 0) way = steps;
    EXPECT_LT(steps, 100);
    EXPECT_EQ(SavedText("PLAYEY_DaTa_NAME"), "山雀");
    EXPECT_EQ(account::storyTold(), 1);
  }
}
