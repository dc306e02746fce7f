// An automatic player goes down into the dungeons.
#include <gtest/gtest.h>

#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "tests/dungeon_player.h"
#include "tests/seeds.h"

TEST(DungeonPlay, GoesDownUntilItEnds) {
  constexpr std::array kinds = {dungeon::modes::random, dungeon::modes::endless, dungeon::modes::boss};
  playSeeds(8, [&](uint64_t seed) {
    Player player;
    beginNewGame();
    seeTown();
    for (const char* told : {"DiLaoMoShiJieSuo", "JiaoCheng_WanJiaZhuSuoJieShao", "TongGuanChengJiu_40", "TongGuanChengJiu_42"})
      store().setInt(told, 1);
    player.game.random.reseed(seed);
    makeOwnCharacter();
    player.open("senceB");
    DungeonPlayer hand(player, seed);
    hand.interrupted = true;
    hand.random = seed % 2 == 0;
    hand.setOut(kinds[seed % 3], dungeon::difficulties[seed % 5]);
    const int medals = SavedInt(money::medals);
    if (!hand.play()) return;
    EXPECT_GE(SavedInt(money::medals), medals);
    for (const char* paper : {"EventDialog.XiaoHui", "hide dungeon-message", "DiLaoManage.closeSettlement"})
      if (player.canPress(paper)) player.press(paper);
    player.wait(0.5f);
    EXPECT_TRUE(player.canPress("DiLaoMoShiXuanZe.knock"));
  });
}
