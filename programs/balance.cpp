// Tells how hard the game is, for players that play by themselves on all cores. docs/balance.md has what it last said.
#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "campaign/battles/army.h"
#include "platform/log.h"
#include "platform/save_file.h"
#include "store/account.h"
#include "store/daily.h"
#include "store/node.h"
#include "tests/account_player.h"
#include "tests/dungeon_player.h"
#include "tests/new_campaign.h"
#include "tests/play_many.h"
#include "tests/rehearsal.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* usage =
    "balance [--games N] [--keep FOLDER] [--row N] WHAT\n"
    "  campaigns             how often each chapter is won; 40 minutes\n"
    "  dungeon               the same for the dungeon\n"
    "  arms                  armies with each class, and without it\n"
    "  log CHAPTER SEED      one campaign, fight by fight\n"
    "  places CHAPTER DAY    how often the army of that day takes each place\n"
    "  --games  for each row: 100, unless you want it sooner\n"
    "  --keep   grown accounts and armies in this folder. Empty it after a change to their chapter\n"
    "  --row    only this one of a table, counted from 0; log and places go by it, too\n"
    "  --side   whom he leads in chapter 5: 1 赵军, 2 奥军, 3 教皇军 (unless you ask for another one), 4 东军\n";

using Rules = CampaignPlayer::Rules;

struct Options {
  int games = 100, row = -1, side = 3;
  fs::path folder;
  std::vector<std::string> what;
} options;

// A player who gets stuck tells nothing of the balance.
void mustGoOn(bool wentOn, uint64_t seed) {
  if (wentOn && !testing::Test::HasFailure()) return;
  std::printf("The player got stuck with seed %d\n", static_cast<int>(seed));
  std::fflush(stdout);
  _exit(1);
}

int percent(int part, int all) { return all == 0 ? 0 : (100 * part + all / 2) / all; }

// --- Accounts -----------------------------------------------------------------------------------------------------

// What `make` leaves in the save; it is asked only once for each name.
template <class Make>
SaveCopy kept(const std::string& name, const Make& make) {
  const fs::path file = options.folder / name;
  while (fs::exists(file)) {
    Store copy;
    if (SaveFile(file, copy).state() != SaveFile::State::off) return SaveCopy(copy);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));  // another process reads it
  }
  const SaveCopy made = make();
  Store copy;
  SaveFile saved(file, copy);
  made.restore(copy);
  saved.commit();
  return made;
}

constexpr int accounts = 8;  // they serve all games

// One after so many campaigns of chapter 1, in tens: the first ten on the usual rules, the others on those that suit
// him.
std::optional<SaveCopy> accountAfter(int runs, uint64_t seed) {
  if (runs == 0) return std::nullopt;
  const uint64_t owner = (seed - 1) % accounts + 1;
  return kept("account-" + std::to_string(owner) + "-" + std::to_string(runs), [&] {
    std::optional<SaveCopy> account = accountAfter(runs - 10, owner);
    for (int run = runs - 10; run < runs; ++run) {
      NewCampaign campaign(1000 * owner + static_cast<uint64_t>(run),
                           {.rules = run < 10 ? Rules::usual : Rules::suited}, account);
      campaign.hand.play(100);
      campaign.player.open("senceB");
      accountPlayer::betweenCampaigns();
      account.emplace();
    }
    return *account;
  });
}

void growAccounts(int runs) {
  playMany<bool>(accounts, [runs](uint64_t seed) { return accountAfter(runs, seed).has_value(); });
}

// --- Campaigns ----------------------------------------------------------------------------------------------------

struct Row {
  const char* what;
  CampaignPlayer::Setup setup;
  int runsBefore = 0;
};
constexpr Row rows[] = {{"chapter 1, gentlest rules", {0, Rules::gentlest}},
                        {"chapter 1, usual rules", {0, Rules::usual}},
                        {"chapter 1, rules that suit him, enemy at 160 %", {0, Rules::suited, 160}, 10},
                        {"chapter 1, usual rules", {0, Rules::usual}, 10},
                        {"chapter 1, hardest rules", {0, Rules::hardest}, 10},
                        {"chapter 2, rules that suit him, enemy at 112 %", {1, Rules::suited, 112}, 20},
                        {"chapter 2, usual rules", {1, Rules::usual}, 20},
                        {"chapter 3, rules that suit him, enemy at 100 %", {2, Rules::suited, 100}, 30},
                        {"chapter 3, usual rules", {2, Rules::usual}, 30},
                        {"chapter 4, rules that suit him, enemy at 135 %", {3, Rules::suited, 135}, 30},
                        {"chapter 4, usual rules", {3, Rules::usual}, 30},
                        {"chapter 5, usual rules, enemy at 190 %", {4, Rules::usual, 190}, 10},
                        {"chapter 5, usual rules", {4, Rules::usual}, 10},
                        {"chapter 5, rules that suit him, enemy at 100 %", {4, Rules::suited, 100}, 10},
                        {"chapter 1, rules that their page advises", {0, Rules::advised}}};

// The one that stands for a chapter, counted from 1, unless another one is asked for.
const Row& rowOf(int chapter) {
  if (options.row >= 0 && options.row < static_cast<int>(std::size(rows))) return rows[options.row];
  const auto found = std::ranges::find(rows, chapter - 1, [](const Row& row) { return row.setup.chapter; });
  if (found == std::end(rows)) throw std::invalid_argument("there is no chapter " + std::to_string(chapter));
  return *found;
}

CampaignPlayer::Setup setupOf(const Row& row) {
  CampaignPlayer::Setup setup = row.setup;
  setup.side = options.side;
  return setup;
}

struct Campaign {
  bool won = false, capitalLost = false;
  int days = 0, taken = 0, first = -1;  // places
  int levels = 0;                       // that the account gained
  int battles = 0;
  std::array<Pace, 128> paces = {};
  std::array<char, 2048> army = {};  // what it had on day 10, a word for each
};

std::string whatTheArmyHas() {
  std::set<std::string> words;
  for (const int place : lineup(true)) {
    const roster::Member member(place);
    if (isHero(member.record())) words.insert("hero:" + member.record().text("NAME"));
    words.insert("class:" + member.profession().get());
    for (int k = 0; k < roster::skillSlots; ++k)
      if (member.skill(k) != 0) words.insert("skill:" + SkillRecord(int{member.skill(k)}).name());
    for (const auto part : gearParts)
      if (const std::string tag = member.gear(part).tag(); !tag.empty()) words.insert("gear:" + GearRecord(tag).name());
  }
  std::string all;
  for (const std::string& word : words) all += word + " ";
  return all;
}

Campaign playCampaign(const Row& row, uint64_t seed) {
  NewCampaign campaign(seed, setupOf(row), accountAfter(row.runsBefore, seed));
  CampaignPlayer& hand = campaign.hand;
  const SavedInt victories = account::victories();
  const int before = victories, level = account::level();
  Campaign result;
  if (hand.play(9)) {
    whatTheArmyHas().copy(result.army.data(), result.army.size() - 1);
    hand.play(100);
  }
  mustGoOn(true, seed);
  result.won = victories > before;
  result.capitalLost = run::protectedNodeLost();
  result.days = run::day();
  result.taken = static_cast<int>(hand.taken.size());
  if (!hand.taken.empty()) result.first = hand.taken.front();
  result.battles = static_cast<int>(std::min(hand.paces.size(), result.paces.size()));
  std::copy_n(hand.paces.begin(), result.battles, result.paces.begin());
  campaign.player.open("senceB");
  result.levels = account::level() - level;
  return result;
}

// Of each kind, what goes with victory most: its share of victories, against that of the armies without it.
void tellWhatWins(const std::vector<Campaign>& games) {
  struct Count {
    int games = 0, won = 0;
  } all;
  std::map<std::string, Count> with;
  for (const Campaign& game : games) {
    if (game.army[0] == 0) continue;
    all = {all.games + 1, all.won + game.won};
    std::istringstream words(game.army.data());
    for (std::string word; words >> word;) with[word] = {with[word].games + 1, with[word].won + game.won};
  }
  if (all.won < 20) return;  // too few to tell
  for (const std::string_view kind : {"hero:", "class:", "skill:", "gear:"}) {
    double most = 0;
    std::string best;
    for (const auto& [word, count] : with) {
      const Count without{all.games - count.games, all.won - count.won};
      if (!word.starts_with(kind) || count.games < 20 || without.games < 20) continue;
      const double times = 1.0 * count.won * without.games / count.games / std::max(1, without.won);
      if (times > most) std::tie(most, best) = std::tie(times, word);
    }
    if (most > 0) std::printf("  most victories with %s %.1f times as many\n", best.c_str(), most);
  }
}

void tellPace(const std::vector<Campaign>& games) {
  std::vector<float> early, minutes, phases;
  for (const Campaign& game : games)
    for (const Pace& pace : std::span(game.paces).first(static_cast<size_t>(game.battles))) {
      if (&pace < &game.paces[10]) early.push_back(pace.minutes());
      minutes.push_back(pace.minutes());
      phases.push_back(pace.longestPhase);
    }
  if (minutes.empty()) return;
  const auto spread = [](const char* what, std::vector<float>& all) {
    std::ranges::sort(all);
    std::printf("  %s: %.1f, nine of ten under %.1f, at most %.1f\n", what, all[all.size() / 2],
                all[all.size() * 9 / 10], all.back());
  };
  spread("minutes of one of the first ten battles", early);
  spread("minutes of any battle", minutes);
  spread("seconds of its longest enemy phase", phases);
}

void campaigns() {
  for (int number = 0; const Row& row : rows) {
    if (options.row >= 0 && options.row != number++) continue;
    growAccounts(row.runsBefore);
    const auto games = playMany<Campaign>(options.games, [&row](uint64_t seed) { return playCampaign(row, seed); });
    const auto sum = [&games](auto part) {
      int all = 0;
      for (const Campaign& game : games) all += std::invoke(part, game);
      return all;
    };
    const auto mean = [&](auto part) { return 1.0 * sum(part) / options.games; };
    std::printf("%s, after %d runs: won %d of %d, the capital lost in %d\n", row.what, row.runsBefore,
                sum(&Campaign::won), options.games, sum(&Campaign::capitalLost));
    std::printf("  %.1f days (%d ended after day 20), %.1f places taken, %.1f levels for the account\n",
                mean(&Campaign::days), sum([](const Campaign& game) { return game.days > 20; }), mean(&Campaign::taken),
                mean(&Campaign::levels));
    std::map<int, int> firsts;
    for (const Campaign& game : games)
      if (game.won) ++firsts[game.first];
    if (!firsts.empty()) std::printf("  the winners took first:");
    for (const auto& [place, count] : firsts) std::printf(" place %d (%d)", place, count);
    if (!firsts.empty()) std::printf("\n");
    tellWhatWins(games);
    tellPace(games);
  }
}

void log(const Row& row, uint64_t seed) {
  NewCampaign campaign(seed, setupOf(row), accountAfter(row.runsBefore, seed));
  const int before = account::victories();
  campaign.hand.play(100);
  std::printf("%s%s on day %d\n", campaign.hand.log.c_str(), account::victories() > before ? "won" : "lost",
              int{run::day()});
}

void places(const Row& row, int day) {
  using Fights = std::array<std::optional<bool>, 110>;  // by place
  growAccounts(row.runsBefore);
  const auto armies = playMany<Fights>(options.games, [&](uint64_t seed) {
    const std::string name =
        "army-" + std::to_string(row.setup.chapter + 1) + "-" + std::to_string(day) + "-" + std::to_string(seed) +
        "-" + std::to_string(options.side);
    const SaveCopy army = kept(name, [&] {
      NewCampaign campaign(seed, setupOf(row), accountAfter(row.runsBefore, seed));
      campaign.hand.play(day - 1);
      return SaveCopy();
    });
    Player player;
    army.restore();
    player.open("senceB");
    Fights fights{};
    if (run::day() != day || run::active() == 0) return fights;  // it ended before
    for (const chapters::Spot& spot : chapters::country(run::chapter()))
      if (const run::Node node(spot.node); !node.ours() && Strategist::canBeTaken(spot))
        fights.at(static_cast<size_t>(spot.node)) =
            Rehearsal(player).wins(army::forceOf(node), seed, node.terrain(), node.grain());
    return fights;
  });
  for (size_t place = 0; place < Fights().size(); ++place) {
    const auto count = [&](bool won) {
      return std::ranges::count(armies, won, [place](const Fights& all) { return all[place]; });
    };
    if (count(true) + count(false) > 0)
      std::printf("place %zu: won %td of %td\n", place, count(true), count(true) + count(false));
  }
}

// --- The dungeon --------------------------------------------------------------------------------------------------

enum class Explorer { byChance, newcomer, thoughtful, veteran };  // the last one has had ten runs before

struct Dungeon {
  int floor = 0;
  bool cleared = false;  // or left by a portal
};

Dungeon playDungeon(uint64_t seed, Explorer who, std::string_view difficulty) {
  Player player;
  beginNewGame();
  seeTown();
  openDungeon();
  player.game.random.reseed(seed);
  makeOwnCharacter();
  for (int run = who == Explorer::veteran ? 10 : 0;; --run) {
    ItemRecord("YiJieTongXingQuan").owned() = 5;  // one run's tickets
    SavedInt{daily::victories} = 0;
    player.open("senceB");
    DungeonPlayer hand(player, 100 * seed + static_cast<uint64_t>(run));
    hand.random = who == Explorer::byChance;
    hand.newcomer = who == Explorer::newcomer;
    hand.setOut(dungeon::modes::random, run == 0 ? difficulty : "简单");
    mustGoOn(hand.play(), seed);
    if (run == 0) return {dungeon::floor(), SavedInt(daily::victories) > 0};
    accountPlayer::betweenRuns();
  }
}

void dungeons() {
  struct Party {
    const char* what;
    Explorer who;
    std::string_view difficulty = "简单";
  };
  for (int number = 0; const Party& row : {Party{"first run, by chance", Explorer::byChance},
                                           {"first run of a newcomer", Explorer::newcomer},
                                           {"first run of a thoughtful player", Explorer::thoughtful},
                                           {"his eleventh run", Explorer::veteran},
                                           {"his eleventh run, one harder", Explorer::veteran, "普通"},
                                           {"his eleventh run, two harder", Explorer::veteran, "困难"}}) {
    if (options.row >= 0 && options.row != number++) continue;
    int cleared = 0;
    std::map<int, int> depths;
    for (const Dungeon& one :
         playMany<Dungeon>(options.games, [&](uint64_t seed) { return playDungeon(seed, row.who, row.difficulty); })) {
      cleared += one.cleared;
      ++depths[one.floor];
    }
    std::printf("dungeon, %s: cleared %d of %d; ended on", row.what, cleared, options.games);
    for (const auto& [floor, count] : depths) std::printf(" floor %d (%d)", floor, count);
    std::printf("\n");
  }
}

// --- Classes ------------------------------------------------------------------------------------------------------

// Eight soldiers, four each of two classes, meet the same three enemies at three levels; says how many of the nine
// battles they win.
int battlesWon(const char* one, const char* other, uint64_t seed) {
  const std::pair<const char*, battle::Force> enemies[] = {
      {"野战_草地", {.commander = "MinBingDuiZhang", .power = "叛军", .soldiers = 10}},
      {"野战_草地", {.commander = "JiangJun_Qiang", .power = "叛军", .soldiers = 4, .officers = {"CanMou"}}},
      {"军营", {.commander = "JiangJun_Jian", .power = "叛军", .soldiers = 6}}};
  int won = 0;
  for (uint64_t fight = 0; const int level : {3, 8, 15})
    for (auto [land, force] : enemies) {
      Player player;
      beginNewGame();
      beginRun();
      SavedInt("ChuShiTongShuai_Lv") = 300;  // everybody is led
      legion::level() = roster::Member(0).level() = level;
      for (int place = 1; place < roster::places; ++place) roster::Member(place).number() = roster::nobody;
      for (int k = 0; k < 8; ++k) GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(k % 2 ? one : other, level);
      force.level = level;
      force.troops = "1章军队中级";
      won += Rehearsal(player).wins(force, 100 * seed + fight++, land);
    }
  return won;
}

void arms() {
  constexpr std::array classes = {"JunShi_Jian",   "JunShi_Fu",   "JunShi_Qiang",    "RenZhe",
                                  "JunShi_QiBing", "JunShi_Gong", "JunShi_HuoQiang", "CanMou"};
  std::vector<std::pair<const char*, const char*>> armies;
  for (int repeat = 0; repeat < 3; ++repeat)
    for (size_t one = 0; one < classes.size(); ++one)
      for (size_t other = one; other < classes.size(); ++other) armies.emplace_back(classes[one], classes[other]);
  const std::vector<int> wins = playMany<int>(static_cast<int>(armies.size()), [&armies](uint64_t seed) {
    return battlesWon(armies[seed - 1].first, armies[seed - 1].second, seed);
  });
  for (const char* kind : classes) {
    const auto share = [&](int least, int most) {  // of armies that have it in so many of their halves
      int won = 0, fought = 0;
      for (size_t k = 0; k < armies.size(); ++k)
        if (const int halves = (armies[k].first == kind) + (armies[k].second == kind);
            halves >= least && halves <= most)
          won += wins[k], fought += 9;
      return percent(won, fought);
    };
    std::printf("%s: of 100 battles %d won with it, %d without, %d alone\n", kind, share(1, 2), share(0, 0),
                share(2, 2));
  }
}

void measure() {
  const std::vector<std::string>& what = options.what;
  const auto is = [&](const char* word, size_t numbers) { return what.size() == numbers + 1 && what[0] == word; };
  if (is("--help", 0)) return void(std::fputs(usage, stdout));
  if (is("campaigns", 0)) return campaigns();
  if (is("dungeon", 0)) return dungeons();
  if (is("arms", 0)) return arms();
  if (is("log", 2)) return log(rowOf(std::stoi(what[1])), std::max(1ul, std::stoul(what[2])));
  if (is("places", 2)) return places(rowOf(std::stoi(what[1])), std::stoi(what[2]));
  throw std::invalid_argument(std::string("what is to be measured?\n") + usage);
}

}  // namespace

int main(int count, char** words) {
  diary::onError([](const std::string& text) { ADD_FAILURE() << "the game logged an error: " << text; });
  const fs::path scratch = fs::temp_directory_path() / ("riftbanner-balance-" + std::to_string(getpid()));
  options.folder = scratch;
  int status = 0;
  try {
    for (int i = 1; i < count; ++i) {
      const std::string word = words[i];
      if (word == "--games" && i + 1 < count) {
        options.games = std::max(1, std::stoi(words[++i]));
      } else if (word == "--row" && i + 1 < count) {
        options.row = std::stoi(words[++i]);
      } else if (word == "--side" && i + 1 < count) {
        options.side = std::stoi(words[++i]);
      } else if (word == "--keep" && i + 1 < count) {
        options.folder = words[++i];
      } else {
        options.what.push_back(word);
      }
    }
    fs::create_directories(options.folder);
    measure();
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "balance: %s\n", failure.what());
    status = 1;
  }
  fs::remove_all(scratch);
  return status;
}
