// Whole runs of a campaign, day after day.
#include <gtest/gtest.h>

#include "startup/new_game.h"
#include "store/legion.h"
#include "tests/campaign.h"
#include "tests/campaign_player.h"
#include "tests/seeds.h"

TEST(CampaignPlay, GoesOnForThirtyDaysWhateverHappens) {
  playSeeds(2, [](uint64_t seed) {
    Player player;
    beginNewGame();
    player.game.random.reseed(seed);
    seeTown();
    openChapters();
    player.open("senceB");
    CampaignPlayer hand(player, seed);
    hand.setOut({.chapter = static_cast<int>(seed % 5)});
    EXPECT_EQ(run::active(), 1);
    if (seed % 2 == 0) {  // strong enough to see the whole country
      legion::level() = 20;
      roster::Member(0).level() = roster::Member(1).level() = 30;
      run::funds() = 300000;
    }
    const bool alive = hand.play(30);
    EXPECT_TRUE(alive || run::active() == 0 || run::leaderless()) << hand.log;
    EXPECT_GT(hand.fights, 0);
  });
}

// Every chapter begins on its own pages and goes on by itself.
TEST(CampaignPlay, KnowsTheWayThroughEachChapter) {
  for (int chapter = 0; chapter < 5; ++chapter) {
    SCOPED_TRACE("chapter " + std::to_string(chapter + 1));
    Player player;
    beginNewGame();
    seeTown();
    openChapters();
    player.open("senceB");
    CampaignPlayer hand(player, 7);
    hand.interrupted = false;
    hand.setOut({.chapter = chapter});
    EXPECT_EQ(run::chapter(), chapter);
    while (hand.play(2) && hand.fights == 0 && run::day() < 10) {}  // he may want to prepare
    EXPECT_GT(hand.fights, 0);
  }
}

// Somebody who presses whatever can be pressed, in the town and on the map, never finds himself without a way on.
TEST(CampaignPlay, EveryButtonLeadsSomewhere) {
  playSeeds(8, [](uint64_t seed) {
    Random chance(seed);
    Player player;
    beginNewGame();
    seeTown();
    beginRun();
    player.game.random.reseed(seed);
    if (chance.between(0, 3) != 0) SavedText("DangQianJieMian") = "战役";
    player.open("senceB");
    std::string pressed;
    for (int press = 0; press < 200; ++press) {
      const std::string next = player.pressAnything(chance);
      ASSERT_FALSE(next.empty()) << "nothing can be pressed after" << pressed;
      pressed += " " + next;
      player.wait(chance.between(0, 3) == 0 ? 2 : 0.1f);
      ASSERT_FALSE(testing::Test::HasFailure()) << "after" << pressed;
      if (!player.game.scenes.isLoaded("senceB")) player.open("senceB");
    }
  });
}
