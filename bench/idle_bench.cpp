// What the processor does while the player only looks, for 20 s at 1920 x 1080. Has to stay below 2 % of a core: a
// laptop's battery is what this is about. Ask in a real window; without one, SDL alone takes 3 %, since it looks for events
// 1,000 times a second:
//   SDL_VIDEODRIVER=x11 xvfb-run -s '-screen 0 1920x1080x24' build/release/bench --benchmark_filter=idle
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <ctime>

#include "battle/main_manager_controller.h"
#include "battle/weather.h"
#include "platform/game.h"
#include "platform/sdl/window.h"
#include "store/account.h"
#include "store/saved.h"
#include "tests/battle_player.h"
#include "tests/battle_request.h"
#include "tests/campaign.h"

namespace {

// Ends the time that is measured.
class Leaver : public Component {
 public:
  void onStart() override { after(20, "leave"); }
  void leave() { Game::current().display.quit = true; }
};
COMPONENT(Leaver, leave)

void idle(benchmark::State& state, const char* scene, bool hidden = false, const char* weather = nullptr,
          Vec2 size = {1920, 1080}) {
  setenv("SDL_VIDEODRIVER", "dummy", 0);
  Game game;
  game.display.windowSize = size;
  BattleRequest().write();
  seeTown();
  if (std::string_view(scene) == "map") {
    beginRun();
    account::screen() = account::screens::campaign;
  }
  Window window(game.display);
  game.scenes.load(std::string_view(scene) == "battle" ? "scene2" : std::string_view(scene) == "title" ? "Sence0" : "senceB");
  game.frame();
  if (std::string_view(scene) == "battle") {
    findOne<MainManagerController>()->StartZhanDou();
    BattlePlayer(1).wait();
    if (weather) {
      SavedText("TianQi") = weather;
      findOne<TianQiKongZhi>()->TianQiBianHua();
    }
  }
  const auto shown = [&](float seconds) {
    for (Tick end = game.now() + framesIn(seconds); game.now() < end;)
      window.turn(game, std::chrono::duration<double>(frameSeconds));
  };
  game.pass(40);  // the clouds that greet whoever opens the map have gone
  shown(5);
  for (Uint32 id = 1; hidden && id < 9999; ++id) {
    if (SDL_Window* opened = SDL_GetWindowFromID(id)) SDL_HideWindow(opened);
  }
  for (auto _ : state) {
    createObject("leaver").add<Leaver>();
    const std::clock_t begun = std::clock();
    const Tick first = game.now();
    window.play(game);
    const double seconds = static_cast<double>(game.now() - first) / 60;
    state.counters["% of a core"] = 100.0 * static_cast<double>(std::clock() - begun) / CLOCKS_PER_SEC / seconds;
  }
}
BENCHMARK_CAPTURE(idle, Title, "title")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(idle, Town, "town")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(idle, LargeTown, "town", false, nullptr, Vec2{3840, 2160})->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(idle, Map, "map")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(idle, Battle, "battle")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(idle, RainyBattle, "battle", false, "大雨")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(idle, HiddenBattle, "battle", true)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
