// How smooth a campaign is without a graphics card, at 1920 x 1080, while somebody presses whatever there is, five
// times a second: of 100 frames, one may take longer than a screen shows it, and none longer than 50 ms.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "bench/busy.h"
#include "platform/controls.h"
#include "platform/game.h"
#include "platform/sdl/window.h"
#include "programs/quick_run.h"

namespace {

std::vector<Vec2> buttons(Game& game) {
  std::vector<Vec2> places;
  for (const Ref<Button>& button : findAll<Button>()) {
    if (!button->object().active() || !button->interactable || button->actions.empty()) continue;
    const Vec2 place = game.view().toScreen(button->object().worldPlace());
    if (game.pointer.at(place) == Ref<Object>(button->object())) places.push_back(place);
  }
  return places;
}

void frames(benchmark::State& state) {
  setenv("SDL_VIDEODRIVER", "dummy", 0);
  std::vector<double> took;
  for (auto _ : state) {
    Game game;
    game.display.windowSize = game.screen = {1920, 1080};
    Window window(game.display);
    const auto turn = [&] {
      const double before = busyTime();
      window.turn(game, std::chrono::duration<double>(frameSeconds));
      return busyTime() - before;
    };
    Random chance(7);
    for (int press = 0; press < 1000; ++press) {
      if (press % 50 == 0 || !game.scenes.isLoaded("senceB")) {
        game.store.clear();
        beginRichRun();
        game.scenes.load("senceB");
        for (int i = 0; i < 120; ++i) turn();
      }
      const std::vector<Vec2> places = buttons(game);
      game.pointer.trustNext();
      if (!places.empty()) game.input.movePointer(chance.pick(places));
      for (int i = 0; i < 12; ++i) {
        if (i < 2) game.input.button(0, i == 0);
        took.push_back(turn());
      }
      game.display.quit = false;
    }
  }
  const auto late = std::ranges::count_if(took, [](double each) { return each > 1000.0 / 60; });
  state.counters["% late"] = 100.0 * static_cast<double>(late) / static_cast<double>(took.size());
  state.counters["longest ms"] = *std::ranges::max_element(took);
}
BENCHMARK(frames)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
