// How hard the game is, for the player that plays by itself. The measurements run only when they are asked for, and take
// a minute:
//   build/release/tests --gtest_also_run_disabled_tests --gtest_filter='Balance*' 2>/dev/null
#include <gtest/gtest.h>

#include <iostream>
#include <map>

#include "campaign/run/settlement.h"
#include "startup/new_game.h"
#include "tests/campaign.h"
#include "tests/campaign_player.h"
#include "tests/rehearsal.h"

namespace {

// The first day of chapter 1, with the rules as the page offers them.
struct NewCampaign {
  explicit NewCampaign(uint64_t seed) : hand(player, seed) {
    beginNewGame();
    player.game.random.reseed(seed);
    seeTown();
    player.open("senceB");
    hand.interrupted = false;
    hand.setOut();
  }
  std::string ending() const {
    if (run::leaderless()) return "the leader fell";
    if (run::active() == 1) return "it is not over";
    if (SavedInt("PLAYEY_TongGuan") > 0) return "it was won";
    return run::protectedNodeLost() ? "the capital was lost" : "the days were over";
  }
  Player player;
  CampaignPlayer hand;
};

int firstBattlesWon(uint64_t games, bool withHiredSoldiers) {
  int won = 0;
  for (uint64_t seed = 1; seed <= games; ++seed) won += NewCampaign(seed).hand.firstBattle(withHiredSoldiers);
  return won;
}

}  // namespace

TEST(Balance, HiredSoldiersWinTheFirstBattle) { EXPECT_GE(firstBattlesWon(8, true), 7); }

TEST(Balance, DISABLED_FirstBattle) {
  std::cout << "Measured: the first battle is won " << firstBattlesWon(40, true) << " times of 40 with hired soldiers, "
            << firstBattlesWon(40, false) << " times without" << std::endl;
}

// The same enemies meet the army of day 10 and that of day 20.
TEST(Balance, DISABLED_Growth) {
  int runs = 0, early = 0, late = 0;
  const auto wins = [](Player& player) {
    int won = 0;
    for (const char* general : {"JiangJun_Jian", "JiangJun_Fu", "JiangJun_Qiang"})
      won += Rehearsal(player).wins({.commander = general,
                                     .power = "叛军",
                                     .level = 4,
                                     .soldiers = 7,
                                     .officers = {"CanMou", "ShuShi"},
                                     .troops = "1章军队中级"},
                                    7);
    return won;
  };
  for (uint64_t seed = 1; seed <= 12; ++seed) {
    NewCampaign campaign(seed);
    if (!campaign.hand.play(9)) continue;
    const int before = wins(campaign.player);
    if (!campaign.hand.play(10)) continue;
    ++runs;
    early += before;
    late += wins(campaign.player);
  }
  std::cout << "Measured: of " << 3 * runs << " battles the armies of day 10 win " << early << ", those of day 20 "
            << late << std::endl;
}

TEST(Balance, DISABLED_Campaigns) {
  constexpr int campaigns = 24;
  double days = 0, taken = 0;
  std::map<std::string, int> endings;
  for (uint64_t seed = 1; seed <= campaigns; ++seed) {
    NewCampaign campaign(seed);
    campaign.hand.play(100);
    days += run::day();
    taken += campaign.hand.taken;
    ++endings[campaign.ending()];
    std::cout << "Measured: campaign " << seed << ", day " << run::day() << ", " << campaign.ending() << "\n"
              << campaign.hand.log;
  }
  std::cout << "Measured: on average " << days / campaigns << " days and " << taken / campaigns << " places taken";
  for (const auto& [ending, count] : endings) std::cout << "; " << ending << ": " << count;
  std::cout << std::endl;
}
