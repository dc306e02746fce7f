// The longest time for which the window does not answer after a press, at 1920 x 1080 and when nothing of what it shows
// was ever painted. Has to stay below 100 ms. Every button that can be reached is pressed once, so that no panel is
// left out; OPENINGS=1 tells how long each took. Another scene's first picture is measured in first_picture_bench.cpp.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "battle/main_manager_controller.h"
#include "bench/busy.h"
#include "campaign/map/map_screen.h"
#include "platform/controls.h"
#include "platform/drawing.h"
#include "platform/game.h"
#include "platform/sdl/window.h"
#include "programs/quick_run.h"
#include "store/account.h"
#include "tests/battle_player.h"
#include "tests/battle_request.h"

namespace {

std::string nameOf(const Button& button) {
  std::string name;
  for (const Action& action : button.actions.list) name += (name.empty() ? "" : "; ") + action.source;
  return name;
}

// Presses what it has not pressed yet, else what it pressed least.
class Visitor {
 public:
  Visitor(Game& game, const std::string& scene) : game_(game), scene_(scene) {}

  // False when there is nothing new to press for long, or it leads out of the scene.
  bool step() {
    const auto next = choose();
    if (!next) return false;
    const std::string name = nameOf(*next->get<Button>());
    if (pressed_[name] > 2) return false;
    Window window(game_.display);  // has painted nothing yet
    for (int i = 0; i < 40; ++i) turn(window);
    const bool first = pressed_[name]++ == 0;
    game_.pointer.trustNext();
    game_.input.movePointer(game_.view().toScreen(next->worldPlace()));
    double most = 0, busiest = 0;
    for (int i = 0; i < 60; ++i) {
      if (i < 2) game_.input.button(0, i == 0);
      const double before = busyTime(), took = turn(window);
      busiest = std::max(busiest, busyTime() - before);
      if (!game_.scenes.isLoaded(scene_) || game_.scenes.busy() || game_.display.quit) {
        pressed_[name] = never;
        return false;
      }
      most = std::max(most, took);
    }
    if (first && getenv("OPENINGS")) std::printf("%6.0f ms  %6.0f busy  %s\n", most, busiest, name.c_str());
    if (first && most > longest) longest = most, slowest = name;
    return true;
  }

  double longest = 0;
  std::string slowest;
  std::ptrdiff_t count() const {
    return std::ranges::count_if(pressed_, [](const auto& button) { return button.second > 0; });
  }

 private:
  static constexpr int never = 1000;
  Ref<Object> choose() {
    std::vector<Drawn> list;
    listDrawn(game_.world.root(), list);
    Ref<Object> best;
    int least = 0;
    for (auto drawn = list.rbegin(); drawn != list.rend(); ++drawn) {
      const Ref<Button> button = drawn->object->get<Button>();
      if (!button || !button->interactable || !button->enabled || button->actions.empty()) continue;
      const Ref<Object> hit = game_.pointer.at(game_.view().toScreen(drawn->object->worldPlace()));
      if (!(hit == *drawn->object) || !game_.pointer.answers(*hit)) continue;
      const int times = pressed_[nameOf(*button)];
      if (times < never && (!best || times < least)) best = *drawn->object, least = times;
    }
    return best;
  }

  double turn(Window& window) {
    const auto begun = std::chrono::steady_clock::now();
    window.turn(game_, std::chrono::duration<double>(frameSeconds));
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begun).count();
  }

  Game& game_;
  std::string scene_;
  std::map<std::string, int> pressed_;
};

void openings(benchmark::State& state, const char* scene, void (*prepare)()) {
  setenv("SDL_VIDEODRIVER", "dummy", 0);
  for (auto _ : state) {
    Game game;
    game.display.windowSize = game.screen = {1920, 1080};
    Visitor visitor(game, scene);
    // Whatever leads out of the scene ends a visit, and the next one begins.
    for (std::ptrdiff_t known = -1; visitor.count() > known;) {
      known = visitor.count();
      game.store.clear();
      BattleRequest().write();
      seeTown();
      openChapters();
      prepare();
      game.scenes.load(scene);
      game.pass(5);
      if (account::screen() == account::screens::campaign) findOne<ChuangGuanController>()->JinRuJuDian();
      if (const auto battle = findOne<MainManagerController>()) {
        battle->StartZhanDou();
        BattlePlayer fighter(1);
        fighter.wait();
        fighter.move().tap(*findOneTagged("Player"));
      }
      for (int i = 0; i < 150 && visitor.step(); ++i) {}
      game.display.quit = false;
    }
    state.SetIterationTime(visitor.longest / 1000);
    state.SetLabel(visitor.slowest);
    state.counters["buttons"] = static_cast<double>(visitor.count());
  }
}
const auto asItIs = [] {};
void once(benchmark::internal::Benchmark* bench) {
  bench->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(openings, Title, "Sence0", asItIs)->Apply(once);
BENCHMARK_CAPTURE(openings, Town, "senceB", asItIs)->Apply(once);
BENCHMARK_CAPTURE(openings, Campaign, "senceB", [] { beginRichRun(); })->Apply(once);
BENCHMARK_CAPTURE(openings, Dungeon, "senceB", [] { beginDungeon(3); })->Apply(once);
BENCHMARK_CAPTURE(openings, Battle, "scene2", asItIs)->Apply(once);

}  // namespace
