// Somebody who presses whatever can be pressed, in a dungeon and around it.
#include <gtest/gtest.h>

#include "dungeon/floors/foes.h"
#include "dungeon/manage.h"
#include "hub/scene_b.h"
#include "platform/object.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/battle.h"
#include "store/scene_change.h"
#include "store/settings.h"
#include "tests/player.h"
#include "tests/seeds.h"

namespace {

using namespace dungeon;

// Unless something lies over it.
bool pressTwice(Player& player, const Object& button) {
  const Vec2 middle = player.game.view().toScreen(button.worldPlace());
  if (!button.active() || player.game.pointer.at(middle) != button) return false;
  for (int press = 0; press < 2; ++press) player.click(middle);
  return true;
}

// Somewhere to go, or anything else.
std::string pressSomething(Player& player, Random& chance) {
  const int beside = Cell{partyCell()}.neighbour(chance.between(0, 3));
  if (chance.between(0, 2) == 0 && beside != nowhere &&
      pressTwice(player, findOne<DiLaoManage>()->diLaoGeZis[static_cast<size_t>(beside)]->object()))
    return "go to " + std::to_string(beside);
  return player.pressAnything(chance);
}

// A battle as the dungeon sees it. Sometimes the game ends in the middle of it.
void fight(Random& chance) {
  for (int place = 0; place < partyPlaces; ++place)
    if (chance.between(0, place == 0 ? 30 : 8) == 0) dungeon::Member{place}.state() = "重伤";
  battle::End end{.IfWin = chance.between(0, 3) != 0};
  if (chance.between(0, 4) != 0) battle::decide(end);
}

void expectOrder() {
  const DiLaoManage& run = *findOne<DiLaoManage>();
  const bool below = run.object().active(), on = below && open() == 1;
  EXPECT_EQ(on, SavedText("DangQianJieMian") == "地牢");
  const SoundSource& music = *run._sceneB->BGMAudioSource;
  const bool heard = music.playing() || !run._sceneB->_SuiJiFuBen->active();  // a campaign has music of its own
  const bool dungeonMusic = heard && music.clip == run.diLaoGuanQiaShuJu->HuoQuBGM();
  EXPECT_TRUE(dungeonMusic == below || settings::musicOff() != 0);
  EXPECT_TRUE(!on || dungeon::Member{0}.here());
  const Vec2 stands = run.WanJiaXianShi->worldPlace();
  const Vec2 cell = run.diLaoGeZis[static_cast<size_t>(int{partyCell()})]->object().worldPlace();
  EXPECT_TRUE(!on || !run.KeCaoZuoKaiGuan || distance(stands, cell) < 0.01f);
}

}  // namespace

TEST(DungeonPress, EveryButtonLeadsSomewhere) {
  playSeeds(6, [](uint64_t seed) {
    Random chance(seed);
    Player player;
    beginNewGame();
    player.game.random.reseed(seed);
    dungeon::mode() = chance.pick(std::array{modes::random, modes::endless, modes::boss});
    dungeon::difficulty() = chance.pick(difficulties);
    beginDungeon(chance.between(1, chosenMode().lastFloor));
    ItemRecord("YiJieTongXingQuan").owned() = 100;
    player.open("senceB");
    std::string pressed;
    for (int press = 0; press < 300; ++press) {
      const std::string next = pressSomething(player, chance);
      ASSERT_FALSE(next.empty()) << "nothing can be pressed after" << pressed;
      pressed += "; " + next;
      player.wait(chance.between(0, 3) == 0 ? 2 : 0.1f);
      const bool left = !player.game.scenes.isLoaded("senceB");
      if (left && Globe::LoadName == "scene2") {
        EXPECT_EQ(open() == 1, kind::dungeon());  // he may have found his way into a campaign
        fight(chance);
      }
      if (left || chance.between(0, 60) == 0) player.open("senceB");
      expectOrder();
      ASSERT_FALSE(testing::Test::HasFailure()) << "after" << pressed;
    }
  });
}
