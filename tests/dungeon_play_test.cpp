// An automatic player goes down into the dungeons.
#include <gtest/gtest.h>

#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "tests/dungeon_player.h"
#include "tests/seeds.h"

TEST(DungeonPlay, GoesDownUntilItEnds) {
  for (int seed = 1; seed <= 5; ++seed) {
    Player player;
    beginNewGame();
    seeTown();
    makeOwnCharacter();
    for (const char* told : {"DiLaoMoShiJieSuo", "JiaoCheng_WanJiaZhuSuoJieShao"}) store().setInt(told, 1);
    player.game.random.reseed(static_cast<uint64_t>(seed));
    player.open("senceB");
    DungeonPlayer hand(player, static_cast<uint64_t>(seed));
    hand.setOut(dungeon::modes::random, "简单");
    hand.play();
    std::printf("%s-> floor %d, %d of %d, supplies %d, %s\n", hand.log.c_str(), int{dungeon::floor()}, hand.wins,
                hand.fights, int{dungeon::supplies()}, player.text("end-0").c_str());
    if (HasFailure()) break;
  }
}
