// Pictures of which only the changed parts were drawn look like whole ones.
#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "battle/main_manager_controller.h"
#include "platform/sdl/canvas.h"
#include "platform/sdl/page.h"
#include "tests/battle_request.h"
#include "tests/campaign.h"
#include "tests/player.h"
#include "tests/seeds.h"

namespace {

// Presses here and there, and looks at each frame.
void playAndCompare(Player& player, uint64_t seed) {
  Game& game = player.game;
  Random chance(seed);
  SdlCanvas canvas(1280, 720);
  for (int frame = 0; frame < 400; ++frame) {
    if (chance.between(0, 19) == 0) {
      const std::vector<Ref<Button>> buttons = findAll<Button>();
      const Ref<Button> button = buttons.empty() ? nullptr : chance.pick(buttons);
      const bool aimed = button && button->object().active() && chance.between(0, 1) == 0;
      player.click(aimed ? game.view().toScreen(button->object().worldPlace())
                         : Vec2{static_cast<float>(chance.between(0, 1279)), static_cast<float>(chance.between(0, 719))});
    }
    if (!game.frame(&canvas)) continue;
    canvas.finish();
    if (chance.between(0, 9) != 0) continue;
    const Bitmap parts = canvas.read(), whole = canvas.read(true);
    ASSERT_EQ(parts.pixels(), whole.pixels()) << "frame " << frame << " of " << game.scenes.current();
  }
}

}  // namespace

TEST(Page, PartsLookLikeTheWholeInABattle) {
  playSeeds(1, [](uint64_t seed) {
    Player player;
    BattleRequest().write();
    player.game.random.reseed(seed);
    player.open("scene2");
    findOne<MainManagerController>()->StartZhanDou();
    playAndCompare(player, seed);
  });
}

TEST(Page, PartsLookLikeTheWholeInTownAndOnTheMap) {
  playSeeds(2, [](uint64_t seed) {
    Player player;
    beginNewGame();
    seeTown();
    beginRun();
    player.game.random.reseed(seed);
    if (seed % 2 == 0) SavedText("DangQianJieMian") = "战役";
    player.open("senceB");
    playAndCompare(player, seed);
  });
}

// What lies beside the box may be no memory of the window any more.
TEST(Page, CopiesNothingBesideTheBox) {
  constexpr int side = 8;
  constexpr uint32_t untouched = 1;
  Page page(nullptr);
  page.renew(side, side);
  std::vector<uint32_t> window(side * side, untouched);
  ASSERT_TRUE(page.copy({2, 3, 3, 2}, SDL_PIXELFORMAT_RGB888, &window[3 * side + 2], side * 4));
  EXPECT_EQ(std::ranges::count(window, untouched), side * side - 3 * 2);
}
