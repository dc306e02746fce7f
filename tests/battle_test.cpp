// Whole battles in the real scene.
#include <gtest/gtest.h>

#include "data/pool.h"
#include "tests/battle_player.h"
#include "tests/battle_request.h"
#include "tests/player.h"
#include "tests/seeds.h"

TEST(Battle, AnAttackIsPlayedToItsEnd) {
  Player player;
  BattleRequest().write();
  player.open("scene2");
  player.wait(1);
  EXPECT_TRUE(player.sees("主将 赵云 Lv12"));
  player.pressText("开始战斗");
  BattlePlayer hand(1);
  ASSERT_TRUE(hand.play());
  printf("round %d won %d time %f\n", battlefield().BoutNumber, hand.move().IfWin, player.game.seconds());
}

namespace {

// Any heroes and soldiers of the tables against any others, anywhere.
BattleRequest anyBattle(Random& chance) {
  const auto some = [&](const auto& pool, int least, int most) {
    std::vector<std::string> picked;
    for (int n = chance.between(least, most); n > 0; --n) picked.push_back(chance.pick(pool));
    return picked;
  };
  const TagPool enemies("GuDingShuJuHuoQu_SuoYouDiRenTag"), heroes("GuDingShuJuHuoQu_SuoYouYingXiongTag");
  const std::vector<std::string> kinds = {"准备进攻",          "正在进攻", "事件战斗_玩家进攻",
                                          "事件战斗_玩家防御", "单挑",     "斗技场"};
  const std::vector<std::string> lands = {"城",   "关隘", "军营",      "山地",      "森林",   "樱花之地", "吸血鬼城",
                                          "浅海", "深海", "野战_荒地", "野战_草地", "瞭望塔", "碉堡",     "农场"};
  const std::vector<std::string> soldiers = {
      "1章势力单位", "2章势力单位", "3章势力单位", "4章势力单位", "5章势力单位", "动物",     "农场动物",
      "山贼",        "海贼",        "人类盗贼",    "血族",        "亡灵",        "花之剑姬", "?"};
  BattleRequest request;
  request.kind = chance.pick(kinds);
  request.land = chance.pick(lands);
  request.army = some(heroes.all(), 1, 5);
  for (std::string& soldier : some(enemies.all(), 0, 6)) request.army.push_back(soldier);
  request.level = chance.between(1, 30);
  request.commander = chance.pick(enemies.all());
  request.deputies = some(enemies.all(), 0, 4);
  request.soldiers = chance.pick(soldiers);
  request.soldierCount = chance.between(0, 30);
  request.enemyLevel = chance.between(1, 30);
  request.food = chance.between(0, 400000);
  return request;
}

}  // namespace

TEST(Battle, NoBattleHangs) {
  playSeeds(100, 3, [](uint64_t seed) {
    Random chance(seed);
    Player player;
    anyBattle(chance).write();
    store().setInt("DiJunRenYuanJun", chance.between(0, 1));
    store().setInt("DiRenQiangDu", chance.between(0, 500));
    player.game.random.reseed(seed);
    player.open("scene2");
    findOne<MainManagerController>()->StartZhanDou();
    BattlePlayer hand(seed);
    ASSERT_TRUE(hand.play()) << "round " << battlefield().BoutNumber;
  });
}
