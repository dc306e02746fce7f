// What has to hold whatever number is changed. How hard the game is as a whole, programs/balance.cpp tells.
#include <gtest/gtest.h>

#include <set>

#include "campaign/battles/army.h"
#include "tests/new_campaign.h"
#include "tests/rehearsal.h"

TEST(Balance, HiredSoldiersWinTheFirstBattle) {
  int won = 0;  // usually five of six: bad luck alone can't make this fail
  for (uint64_t seed = 1; seed <= 24 && won < 8; ++seed) won += NewCampaign(seed).hand.firstBattle();
  EXPECT_EQ(won, 8);
}

// Each battle raises the garrisons: a capital that lies further away is too strong by the time an army gets there.
TEST(Balance, NoCapitalLiesFurtherThanSixFightsAway) {
  Game game;
  beginNewGame();
  for (int chapter = 0; chapter < 4; ++chapter) {
    chapters::writeMap(chapter);
    // What the usurper of chapter 4 takes on day 10 is no way for a young army.
    const std::set<int> closed = chapter == 3 ? std::set{2, 4, 24, 26} : std::set<int>();
    std::set<int> reached;
    for (const chapters::Spot& spot : chapters::country(chapter))
      if (run::Node(spot.node).ours()) reached.insert(spot.node);
    for (int fights = 0; fights < 6; ++fights) {
      const std::set<int> before = reached;
      for (const chapters::Spot& spot : chapters::country(chapter))
        if (!spot.mark && !spot.event && !closed.contains(spot.node) &&
            std::ranges::any_of(spot.roads, [&before](int node) { return before.contains(node); }))
          reached.insert(spot.node);
    }
    for (const int enemy : {0, 1})
      if (const int capital = attacks::capital(enemy); capital > 0) {
        EXPECT_TRUE(reached.contains(capital)) << "place " << capital << " of chapter " << chapter + 1;
      }
  }
}

TEST(Balance, TheShopSellsWhateverCanBeUsedInBattle) {
  Game game;
  beginNewGame();
  std::set<std::string> offered;
  for (int day = 0; day < 60; ++day) {
    itemStock::redraw();
    for (int line = 0; line < itemStock::lines; ++line) offered.insert(itemStock::item(line));
  }
  for (const std::string& item : DaoJuLan::DaoJuKu) EXPECT_TRUE(offered.contains(item)) << item;
}

// His officers heal him faster than soldiers can strike. Whoever can't get past him sees no later chapter.
TEST(Balance, BombsFellTheLordOfTheSect) {
  Player player;
  beginNewGame();
  beginRun(2);
  legion::level() = roster::Member(0).level() = 5;
  roster::Member(1).number() = roster::nobody;
  for (int k = 0; k < 8; ++k) GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(k % 2 ? "JunShi_Jian" : "JunShi_Gong", 5);
  for (const int training : {0, 1, 2, 3, 38}) SavedInt(training, "_BuDuiXunLian") = 1;
  ItemRecord("HongTianLei").owned() = 12;
  const run::Node capital(1);
  capital.soldiers() = 0;
  int won = 0;  // usually nine of ten, and without bombs none
  for (uint64_t seed = 1; seed <= 8 && won < 2; ++seed)
    won += Rehearsal(player).wins(army::forceOf(capital), seed, "城");
  EXPECT_EQ(won, 2);
}
