// Somebody presses anything in the town, on the map and in the dungeon, and closes the game in between.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <memory>
#include <set>
#include <unordered_map>

#include "battle/main_manager_controller.h"
#include "dungeon/manage.h"
#include "store/cost.h"
#include "tests/campaign.h"
#include "tests/seeds.h"

namespace {

// The save as texts. What is 0 or "" is as good as not there.
using Contents = std::unordered_map<std::string, std::string>;

Contents contents() {
  Contents all;
  store().each([&all](const std::string& key, const Store::Value&) {
    if (std::string text = store().asText(key); !text.empty() && text != "0") all.emplace(key, std::move(text));
  });
  return all;
}

// What each start of the game draws anew, or does in place of a press that was still to come.
bool isAnew(std::string_view key, std::string_view before, std::string_view after) {
  const auto is = [key](auto... names) { return ((key == names) || ...); };
  // When it was.
  if (is("SetTime_JiLuShiJian")) return true;
  // Weather, the arena's opponent and events by chance come with each look at the map.
  if (is("TianQi", "DouJiChang_ZhuJiang", "DouJiChang_Lv", "SuiJiShiJian_HuiHe")) return true;
  // What the player holds is counted again, and so are the places where enemies can strike.
  if (is("JiuGuan_DengJi", "ZhengZhaoSuo_DengJi", "ZhuangBeiDian_DengJi", "DaoJuDian_DengJi")) return true;
  if (is("JinGongMuBian_1", "JinGongMuBian_2")) return true;
  // The report about an attack opens by itself. Who comes is drawn when it opens first: then somebody leads him.
  if (is("991_Node_ZhuJiang", "992_Node_ZhuJiang")) return before.empty();
  if (is("YingZhanShiLi") || (key.starts_with("99") && key.find("_Node_") != key.npos)) return true;
  // Whoever breaks off a challenge can try again.
  if (is("DiLao_ZhanDouShiJian")) return after.empty();
  if (key.starts_with("DiLaoJieDian_LeiXing_")) return after == "挑战" || after == "吸血鬼营地";
  // Who lines up for an event's battle is called back and asked again; who has fought in one, is told what came of it.
  if (is("ZhanYi_DiJunJinGong") || (key.starts_with("ShiJian_") && before == "999")) return true;
  return key.starts_with("ShiJian") && key.ends_with("_ShengLi");
}

std::string changes(const Contents& before, const Contents& after) {
  static const std::string nothing;
  const auto in = [](const Contents& all, const std::string& key) -> const std::string& {
    const auto found = all.find(key);
    return found == all.end() ? nothing : found->second;
  };
  std::set<std::string> lines;
  for (const Contents* side : {&before, &after})
    for (const auto& [key, value] : *side)
      if (const std::string &was = in(before, key), &is = in(after, key); was != is && !isAnew(key, was, is))
        lines.insert(key + ": \"" + was + "\" -> \"" + is + "\"\n");
  std::string list;
  for (const std::string& line : lines) list += line;
  return list;
}

// Plays on one save file, one start of the game after the other.
class Restless {
 public:
  explicit Restless(uint64_t seed) : chance_(seed) {
    std::filesystem::remove_all(folder_);
    std::filesystem::create_directories(folder_);
    player_ = std::make_unique<Player>("", folder_ / "save");
    begin(seed);
    closeAndOpen(contents());
    lost.clear();
  }
  ~Restless() {
    player_.reset();
    std::filesystem::remove_all(folder_);
  }

  std::string lost, log;  // what was not there again; what he did

  // False when nothing could be pressed.
  bool press() {
    const std::string does = step() ? "step" : player_->pressAnything(chance_);
    log += "; " + does;
    player_->wait(chance_.between(0, 3) == 0 ? 2 : 0.1f);
    if (!player_->game.scenes.isLoaded("senceB")) leaveTown();
    return !does.empty();
  }

  void closeAndOpen() {
    player_->wait(3);
    if (!player_->game.scenes.isLoaded("senceB")) leaveTown();
    constexpr const char* newDay = "hide day-report";  // each start begins it, too
    if (player_->canPress(newDay)) player_->press(newDay);
    closeAndOpen(contents());
  }

 private:
  void begin(uint64_t seed) {
    beginNewGame();
    player_->game.random.reseed(seed);
    seeTown();
    openChapters();
    makeOwnCharacter();
    if (seed % 3 == 1) beginRichRun(static_cast<int>(seed / 3 % 5));
    if (seed % 3 == 2) {
      dungeon::mode() = chance_.pick(std::array{dungeon::modes::random, dungeon::modes::endless, dungeon::modes::boss});
      dungeon::difficulty() = chance_.pick(dungeon::difficulties);
      beginDungeon(chance_.between(1, 4));
      ItemRecord("YiJieTongXingQuan").owned() = 100;
    }
    for (const auto purse : {money::gold, money::coupons, money::medals, money::skillPoints}) SavedInt{purse} = 5000000;
  }

  // The way from the title into the game.
  void closeAndOpen(const Contents& expected) {
    log += "; <close>";
    player_.reset();
    player_ = std::make_unique<Player>("", folder_ / "save");
    player_->game.calendar.set(Moment{2024, 5, 1, 12, ++starts_, 0});
    player_->game.random.reseed(static_cast<uint64_t>(chance_.between(1, 1 << 30)));
    player_->open("Sence0");
    enter();
    lost += changes(expected, contents());
  }
  void enter() {
    player_->wait(0.3f);
    player_->press("sence0.StartGame");
    player_->waitForScene("senceB");
    player_->wait(3);
  }

  // To one of the cells beside the party.
  bool step() {
    const Ref<DiLaoManage> floor = findOne<DiLaoManage>();
    const int cell = dungeon::Cell{dungeon::partyCell()}.neighbour(chance_.between(0, 3));
    if (!floor || !floor->object().active() || cell == dungeon::nowhere || chance_.between(0, 2) != 0) return false;
    const Object& there = floor->diLaoGeZis[static_cast<size_t>(cell)]->object();
    const Vec2 place = player_->game.view().toScreen(there.worldPlace());
    if (player_->game.pointer.at(place) != there) return false;
    for (int press = 0; press < 2; ++press) player_->click(place);
    return true;
  }

  // Into a battle, which is over at once or broken off; or back to the title.
  void leaveTown() {
    const auto arrived = [this](const char* scene) { return player_->game.scenes.isLoaded(scene); };
    for (int frames = 0; frames < 600 && !arrived("scene2") && !arrived("Sence0"); ++frames) player_->game.frame();
    if (!arrived("scene2")) return enter();
    if (chance_.between(0, 3) == 0) {
      const Contents before = contents();
      log += "; <fight>";
      findOne<MainManagerController>()->StartZhanDou();
      player_->wait(2);
      return closeAndOpen(before);
    }
    log += "; <fought>";
    fight(chance_.between(0, 3) != 0);
    player_->open("senceB");
    player_->wait(3);
  }

  const std::filesystem::path folder_ = testing::TempDir() + "riftbanner-restarts-" + std::to_string(getpid());
  Random chance_;
  int starts_ = 0;
  std::unique_ptr<Player> player_;
};

class Restarts : public testing::TestWithParam<int> {};

}  // namespace

TEST_P(Restarts, TakeNothingAndGiveNothing) {
  playSeeds(6, [](uint64_t seed) {
    const uint64_t own = 4 * seed + static_cast<uint64_t>(GetParam());
    Restless player(own);
    Random chance(own);
    for (int press = 0; press < 40; ++press) {
      ASSERT_TRUE(player.press()) << "nothing can be pressed after" << player.log;
      if (chance.between(0, 7) == 0) player.closeAndOpen();
      ASSERT_TRUE(player.lost.empty() && !testing::Test::HasFailure()) << player.lost << "after" << player.log;
    }
  });
}

// Several tests, so that all cores work on them.
INSTANTIATE_TEST_SUITE_P(Players, Restarts, testing::Range(0, 4));
