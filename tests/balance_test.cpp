// How hard the game is, for players that play by themselves. The table is printed only when it is asked for; it takes
// some minutes on all cores:
//   build/release/tests --gtest_also_run_disabled_tests --gtest_filter='Balance*Table' 2>/dev/null
//   build/release/tests --gtest_also_run_disabled_tests --gtest_filter='Balance*OneCampaign' 2>/dev/null   # with
//   TEST_SEED=7
#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <iostream>
#include <numeric>
#include <optional>
#include <thread>

#include "campaign/battles/army.h"
#include "campaign/run/settlement.h"
#include "platform/save_file.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/daily.h"
#include "tests/account_player.h"
#include "tests/campaign_player.h"
#include "tests/dungeon_player.h"
#include "tests/play_many.h"
#include "tests/rehearsal.h"
#include "tests/save_copy.h"

namespace {

using Rules = CampaignPlayer::Rules;

int asked(const char* name, int usual) {
  const char* given = std::getenv(name);
  return given ? std::atoi(given) : usual;
}

// Its first day, for a new account to which all chapters are open, or for one that has grown.
struct NewCampaign {
  explicit NewCampaign(uint64_t seed, int chapter = 0, Rules rules = Rules::usual, const SaveCopy* account = nullptr,
                       int enemy = 0)
      : hand(player, seed) {
    if (account) {
      account->restore();
    } else {
      beginNewGame();
      seeTown();
      openChapters();
    }
    player.game.random.reseed(seed);
    player.open("senceB");
    hand.interrupted = false;
    hand.profession = "ShuShi";  // who strikes from afar wins most
    hand.side = 3;               // the papal army has the nearest goal
    hand.setOut(chapter, rules, enemy);
  }
  Player player;
  CampaignPlayer hand;
};

// TEST_ACCOUNTS names a folder that keeps grown accounts and armies, since they take most of the time. Empty it after a
// change to their chapter.
std::filesystem::path keptFile(const std::string& name) {
  const char* folder = std::getenv("TEST_ACCOUNTS");
  return folder ? std::filesystem::path(folder) / name : std::filesystem::path();
}
std::optional<SaveCopy> kept(const std::string& name) {
  while (std::filesystem::exists(keptFile(name))) {
    Store copy;
    const SaveFile saved(keptFile(name), copy);
    if (saved.state() != SaveFile::State::off) return SaveCopy(copy);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));  // another process reads it
  }
  return std::nullopt;
}
void keep(const std::string& name, const SaveCopy& save) {
  if (keptFile(name).empty()) return;
  Store copy;
  SaveFile saved(keptFile(name), copy);
  save.restore(copy);
  saved.commit();
}

// An account after so many campaigns of chapter 1, ten or more: the first ten on the usual rules, the others on those
// that suit him. Each tenth is kept.
SaveCopy grow(uint64_t seed, int runs) {
  const std::string name = "account-" + std::to_string(seed) + "-" + std::to_string(runs);
  if (const auto before = kept(name)) return *before;
  std::optional<SaveCopy> account;
  if (runs > 10) account = grow(seed, runs - 10);
  for (int run = runs - 10; run < runs; ++run) {
    NewCampaign campaign(1000 * seed + static_cast<uint64_t>(run), 0, run < 10 ? Rules::usual : Rules::suited,
                         account ? &*account : nullptr);
    campaign.hand.play(100);
    campaign.player.open("senceB");
    accountPlayer::betweenCampaigns();
    account.emplace();
  }
  keep(name, *account);
  return *account;
}

// One of eight for each game. A process asks for one only.
const SaveCopy& grownAccount(uint64_t seed, int runs) {
  static const SaveCopy grown = grow((seed - 1) % 8 + 1, runs);
  return grown;
}

struct Campaign {
  bool won = false, capitalLost = false;
  int days = 0, taken = 0, fights = 0, wins = 0;
};

Campaign playCampaign(uint64_t seed, int chapter, Rules rules, int runsBefore, int enemy) {
  NewCampaign campaign(seed, chapter, rules, runsBefore > 0 ? &grownAccount(seed, runsBefore) : nullptr, enemy);
  const SavedInt victories("PLAYEY_TongGuan");
  const int before = victories;
  campaign.hand.play(100);
  if (testing::Test::HasFailure()) {
    std::cout << "The player failed with seed " << seed << " in chapter " << chapter + 1 << std::endl;
    _exit(1);
  }
  return {victories > before,  run::protectedNodeLost(), run::day(),
          campaign.hand.taken, campaign.hand.fights,     campaign.hand.wins};
}

// Who goes down into the dungeon.
enum class Explorer { byChance, newcomer, thoughtful, veteran };  // the last one has had ten runs before

struct Dungeon {
  int floor = 0;
  bool cleared = false;  // or left by a portal
};

Dungeon playDungeon(uint64_t seed, Explorer who, std::string_view difficulty) {
  Player player;
  beginNewGame();
  seeTown();
  for (const char* told : {"DiLaoMoShiJieSuo", "JiaoCheng_WanJiaZhuSuoJieShao"}) store().setInt(told, 1);
  player.game.random.reseed(seed);
  makeOwnCharacter();
  for (int run = who == Explorer::veteran ? 10 : 0;; --run) {
    ItemRecord("YiJieTongXingQuan").owned() = 5;  // one run's tickets
    SavedInt(daily::victories) = 0;
    player.open("senceB");
    DungeonPlayer hand(player, 100 * seed + static_cast<uint64_t>(run));
    hand.random = who == Explorer::byChance;
    hand.newcomer = who == Explorer::newcomer;
    hand.setOut(dungeon::modes::random, run == 0 ? difficulty : "简单");
    if (!hand.play()) {
      std::cout << "The player failed with seed " << seed << " in the dungeon" << std::endl;
      _exit(1);
    }
    if (run == 0) return {dungeon::floor(), SavedInt(daily::victories) > 0};
    accountPlayer::betweenRuns();
  }
}

int firstBattlesWon(uint64_t games, bool withHiredSoldiers) {
  int won = 0;
  for (uint64_t seed = 1; seed <= games; ++seed) won += NewCampaign(seed).hand.firstBattle(withHiredSoldiers);
  return won;
}

}  // namespace

TEST(Balance, HiredSoldiersWinTheFirstBattle) { EXPECT_GE(firstBattlesWon(8, true), 7); }

TEST(Balance, DISABLED_Table) {
  const int games = asked("TEST_GAMES", 96);  // a row
  struct Row {
    const char* what;
    int chapter;
    Rules rules;
    int runsBefore = 0;
    int enemy = 0;  // percent of his strength; 0: the rules decide
  };
  const int only = asked("TEST_ROW", -1);  // its number, counted from 0
  int number = 0;
  for (const Row& row :
       {Row{"chapter 1, gentlest rules", 0, Rules::gentlest},
        {"chapter 1, usual rules", 0, Rules::usual},
        {"chapter 1, usual rules, account after ten runs", 0, Rules::usual, 10},
        {"chapter 1, rules that suit him, account after ten runs", 0, Rules::suited, 10, 125},
        {"chapter 1, hardest rules, account after ten runs", 0, Rules::hardest, 10},
        {"chapter 2, rules that suit him, account after twenty runs", 1, Rules::suited, 20, 180},
        {"chapter 3, rules that suit him, account after thirty runs", 2, Rules::suited, 30},
        {"chapter 4, rules that suit him, account after thirty runs", 3, Rules::suited, 30},
        {"chapter 5, usual rules, stronger enemy, account after ten runs", 4, Rules::usual, 10, 210}}) {
    if (only >= 0 && only != number++) continue;
    int won = 0, lost = 0, late = 0, fights = 0, wins = 0;
    double days = 0, taken = 0;
    for (const Campaign& one : playMany<Campaign>(games, [&](uint64_t seed) {
           return playCampaign(seed, row.chapter, row.rules, row.runsBefore, row.enemy);
         })) {
      won += one.won;
      lost += one.capitalLost;
      late += one.days > 20;
      fights += one.fights;
      wins += one.wins;
      days += one.days;
      taken += one.taken;
    }
    std::cout << row.what << ": won " << won << " of " << games << "; " << days / games << " days (" << late
              << " ended after day 20), " << taken / games << " places taken, " << wins << " of " << fights
              << " fights won, the capital lost " << lost << " times" << std::endl;
  }
}

TEST(Balance, DISABLED_DungeonTable) {
  struct Row {
    const char* what;
    Explorer who;
    int games;
    std::string_view difficulty = "简单";
  };
  const int only = asked("TEST_ROW", -1);
  int number = 0;
  for (const Row& row : {Row{"first run, by chance", Explorer::byChance, 96},
                         {"first run of a newcomer", Explorer::newcomer, 96},
                         {"first run of a thoughtful player", Explorer::thoughtful, 96},
                         {"his eleventh run", Explorer::veteran, 48},
                         {"his eleventh run, one harder", Explorer::veteran, 48, "普通"},
                         {"his eleventh run, two harder", Explorer::veteran, 48, "困难"}}) {
    if (only >= 0 && only != number++) continue;
    int cleared = 0;
    std::map<int, int> depths;
    for (const Dungeon& one :
         playMany<Dungeon>(row.games, [&](uint64_t seed) { return playDungeon(seed, row.who, row.difficulty); })) {
      cleared += one.cleared;
      ++depths[one.floor];
    }
    std::cout << "dungeon, " << row.what << ": cleared " << cleared << " of " << row.games << "; ended on";
    for (const auto& [floor, count] : depths) std::cout << " floor " << floor << ": " << count << ";";
    std::cout << std::endl;
  }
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

// How often the army of TEST_DAY takes each place of TEST_CHAPTER, counted from 1, or only TEST_PLACE.
TEST(Balance, DISABLED_Places) {
  const int day = asked("TEST_DAY", 20), chapter = asked("TEST_CHAPTER", 1) - 1, only = asked("TEST_PLACE", -1);
  constexpr int tries = 2;
  struct Fights {
    struct {
      int8_t tries, wins, level, soldiers;
    } at[110];
  };
  std::map<int, std::array<int, 4>> sums;
  for (const Fights& army : playMany<Fights>(asked("TEST_GAMES", 16), [&](uint64_t seed) {
         Fights fights{};
         const std::string name =
             "army-" + std::to_string(chapter + 1) + "-" + std::to_string(day) + "-" + std::to_string(seed);
         std::optional<SaveCopy> that = kept(name);
         if (!that) {
           NewCampaign campaign(seed, chapter, chapter == 0 ? Rules::gentlest : Rules::suited,
                                chapter == 0 ? nullptr : &grownAccount(seed, 20));
           campaign.hand.play(day - 1);
           that.emplace();
           keep(name, *that);
         }
         Player player;
         that->restore();
         player.open("senceB");
         if (run::day() != day || run::active() == 0) return fights;  // it ended before
         for (const chapters::Spot& spot : chapters::country(run::chapter())) {
           const run::Node node(spot.node);
           if (node.ours() || spot.event || node.commander() == "HanQinHu" || (only >= 0 && only != spot.node))
             continue;
           auto& at = fights.at[spot.node];
           at = {tries, 0, static_cast<int8_t>(node.level()), static_cast<int8_t>(node.soldiers())};
           for (uint64_t k = 0; k < tries; ++k)
             at.wins += Rehearsal(player).wins(army::forceOf(node), 10 * seed + k, node.terrain(), node.grain());
         }
         return fights;
       })) {
    for (int place = 0; place < 110; ++place) {
      const auto& at = army.at[place];
      if (at.tries == 0) continue;
      std::array<int, 4>& sum = sums[place];
      sum = {sum[0] + at.tries, sum[1] + at.wins, sum[2] + at.tries * at.level, sum[3] + at.tries * at.soldiers};
    }
  }
  for (const auto& [place, sum] : sums)
    std::cout << "place " << place << " of level " << sum[2] / sum[0] << " with " << sum[3] / sum[0]
              << " soldiers: won " << sum[1] << " of " << sum[0] << std::endl;
}

// Armies of eight soldiers, four each of two classes or eight of one, against the same enemies: how many of 100 battles
// are won with each class and without it.
TEST(Balance, DISABLED_ArmsTable) {
  constexpr std::array classes = {"JunShi_Jian",   "JunShi_Fu",   "JunShi_Qiang",    "RenZhe",
                                  "JunShi_QiBing", "JunShi_Gong", "JunShi_HuoQiang", "CanMou"};
  constexpr int kinds = static_cast<int>(classes.size()), rounds = 3;
  struct Enemy {
    const char* land;
    battle::Force force;
  };
  const std::array<Enemy, 3> enemies = {
      {{"野战_草地", {.commander = "MinBingDuiZhang", .power = "叛军", .soldiers = 10}},
       {"野战_草地", {.commander = "JiangJun_Qiang", .power = "叛军", .soldiers = 4, .officers = {"CanMou"}}},
       {"军营", {.commander = "JiangJun_Jian", .power = "叛军", .soldiers = 6}}}};
  std::vector<std::pair<int, int>> armies;
  for (int one = 0; one < kinds; ++one)
    for (int other = one; other < kinds; ++other) armies.emplace_back(one, other);
  struct Fights {
    std::array<bool, 9> won;
  };
  const std::vector<Fights> results = playMany<Fights>(rounds * static_cast<int>(armies.size()), [&](uint64_t game) {
    const auto [one, other] = armies[(game - 1) % armies.size()];
    Fights fights{};
    for (size_t fight = 0; fight < fights.won.size(); ++fight) {
      const int level = std::array{3, 8, 15}[fight / 3];
      Player player;
      beginNewGame();
      beginRun();
      SavedInt("ChuShiTongShuai_Lv") = 300;  // everybody is led
      legion::level() = level;
      for (int place = 1; place < roster::places; ++place) roster::Member(place).number() = roster::nobody;
      for (int k = 0; k < 8; ++k)
        GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(classes[static_cast<size_t>(k % 2 ? one : other)], level);
      roster::Member(0).level() = level;
      Enemy enemy = enemies[fight % 3];
      enemy.force.level = level;
      enemy.force.troops = "1章军队中级";
      fights.won[fight] = Rehearsal(player).wins(enemy.force, 100 * game + fight, enemy.land);
    }
    return fights;
  });
  int all = 0;
  for (const Fights& fights : results) all += static_cast<int>(std::ranges::count(fights.won, true));
  std::cout << "armies of two classes: " << all << " of " << 9 * results.size() << " battles won" << std::endl;
  for (int kind = 0; kind < kinds; ++kind) {
    std::array<int, 9> with{};
    int without = 0, armiesWith = 0, alone = 0;
    for (size_t army = 0; army < results.size(); ++army) {
      const auto [one, other] = armies[army % armies.size()];
      const bool in = one == kind || other == kind;
      armiesWith += in;
      for (size_t fight = 0; fight < 9; ++fight) {
        if (in) with[fight] += results[army].won[fight];
        if (!in) without += results[army].won[fight];
        if (one == kind && other == kind) alone += results[army].won[fight];
      }
    }
    const int fights = 9 * armiesWith, others = 9 * (static_cast<int>(results.size()) - armiesWith);
    std::cout << classes[static_cast<size_t>(kind)] << ": of 100 battles "
              << 100 * std::accumulate(with.begin(), with.end(), 0) / fights << " won with it, "
              << 100 * without / others << " without; alone " << alone << " of " << 9 * rounds << "; by battle";
    for (const int won : with) std::cout << ' ' << won;
    std::cout << " of " << armiesWith << std::endl;
  }
}

// One campaign, fight by fight: TEST_SEED, TEST_CHAPTER.
TEST(Balance, DISABLED_OneCampaign) {
  const uint64_t seed = static_cast<uint64_t>(asked("TEST_SEED", 1));
  const int chapter = asked("TEST_CHAPTER", 1) - 1;
  NewCampaign campaign(seed, chapter, chapter == 0 ? Rules::usual : Rules::suited,
                       chapter == 0 ? nullptr : &grownAccount(seed, 20));
  campaign.hand.play(100);
  std::cout << campaign.hand.log << "ended on day " << run::day() << std::endl;
}
