// How long the player waits for a scene at 1920 x 1080 once the loading bar is full, and the longest time for which the
// window does not answer, until a second later. That one has to stay below 100 ms.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <string_view>

#include "bench/busy.h"
#include "platform/game.h"
#include "platform/sdl/window.h"
#include "store/scene_change.h"
#include "tests/battle_request.h"
#include "tests/campaign.h"

namespace {

double milliseconds(std::chrono::steady_clock::time_point since) {
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - since).count();
}

void firstPicture(benchmark::State& state, const char* scene, void (*prepare)()) {
  setenv("SDL_VIDEODRIVER", "dummy", 0);
  double longest = 0, busiest = 0;
  for (auto _ : state) {
    Game game;
    game.display.windowSize = {1920, 1080};
    BattleRequest().write();
    seeTown();
    prepare();
    Window window(game.display);
    const auto turn = [&] {
      const auto begun = std::chrono::steady_clock::now();
      const double before = busyTime();
      window.turn(game, std::chrono::duration<double>(frameSeconds));
      busiest = std::max(busiest, busyTime() - before);
      return milliseconds(begun);
    };
    game.scenes.load("Privacy");
    while (window.shown() != "Privacy") turn();
    goTo(scene);
    auto full = std::chrono::steady_clock::now();
    while (!game.scenes.isLoaded(scene)) {
      full = std::chrono::steady_clock::now();
      longest = std::max(longest, turn());
    }
    while (window.shown() != scene) longest = std::max(longest, turn());
    state.SetIterationTime(milliseconds(full) / 1000);
    for (const Tick end = game.now() + 60; game.now() < end;) longest = std::max(longest, turn());
  }
  state.counters["longest ms"] = longest;
  state.counters["busiest ms"] = busiest;  // without what other programs do meanwhile
}
const auto nothing = [] {};
void timed(benchmark::internal::Benchmark* bench) {
  bench->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(firstPicture, Title, "Sence0", nothing)->Apply(timed);
BENCHMARK_CAPTURE(firstPicture, Battle, "scene2", nothing)->Apply(timed);
BENCHMARK_CAPTURE(firstPicture, Dungeon, "senceB", [] { beginDungeon(3); })->Apply(timed);
BENCHMARK_CAPTURE(firstPicture, Map, "senceB", [] { beginRichRun(); })->Apply(timed);
BENCHMARK_CAPTURE(firstPicture, Town, "senceB", nothing)->Apply(timed);

}  // namespace
