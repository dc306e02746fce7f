// How long the player waits for the first pictures of a scene at 1920 x 1080, and for the longest one of its first second.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>

#include "platform/game.h"
#include "platform/sdl/window.h"
#include "store/scene_change.h"
#include "tests/battle_request.h"
#include "tests/campaign.h"

namespace {

using Clock = std::chrono::steady_clock;

void firstPicture(benchmark::State& state, const char* scene, const char* page) {
  setenv("SDL_VIDEODRIVER", "dummy", 0);
  for (auto _ : state) {
    Game game;
    game.display.windowSize = {1920, 1080};
    BattleRequest().write();
    seeTown();
    if (*page) {
      beginRun();
      SavedText("DangQianJieMian") = page;
    }
    Window window(game.display);
    Globe::LoadName = scene;
    game.scenes.load("LoadingSence");
    double longest = 0;
    const auto turn = [&] {
      const Clock::time_point begun = Clock::now();
      window.turn(game, std::chrono::duration<double>(frameSeconds));
      const double ms = std::chrono::duration<double, std::milli>(Clock::now() - begun).count();
      if (getenv("TURNS") && ms > 20) fprintf(stderr, "%s %llu: %.1f ms\n", game.scenes.current().c_str(), (unsigned long long)game.now(), ms);
      return ms;
    };
    while (!game.scenes.isLoaded(scene)) longest = std::max(longest, turn());
    for (const Tick end = game.now() + 60; game.now() < end;) longest = std::max(longest, turn());
    state.SetIterationTime(longest / 1000);
  }
}
BENCHMARK_CAPTURE(firstPicture, Battle, "scene2", "")->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(firstPicture, Map, "senceB", "战役")->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(firstPicture, Town, "senceB", "")->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
