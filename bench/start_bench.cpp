// From the start of the program to a title that answers, as a returning player sees it: the data files are read anew,
// and the game runs in a window as it does in play. Has to stay below 400 ms, also in a real window (bench/idle_bench.cpp).
#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <future>
#include <thread>

#include "data/tables.h"
#include "platform/game.h"
#include "platform/object.h"
#include "platform/pictures/painter.h"
#include "platform/sdl/window.h"
#include "startup/new_game.h"
#include "store/settings.h"

namespace {

using Clock = std::chrono::steady_clock;

[[noreturn]] void startUntilTheMenuIsThere(const std::filesystem::path& file) {
  std::future<void> tables = std::async(std::launch::async, [] {
    loadTables();
    loadPainter();
  });
  Game game(file);
  settings::fitScreen();
  Window window(game.display);
  tables.get();
  game.scenes.load("Consent");
  for (Clock::time_point last = Clock::now();;) {
    const Clock::time_point now = Clock::now();
    window.turn(game, now - last);
    last = now;
    const Ref<Object> menu = findObject("continue");
    if (menu && menu->active() && window.shown() == "Sence0") _exit(0);
    std::this_thread::sleep_until(now + std::chrono::microseconds(16667));
  }
}

// In a process of its own, which has read nothing yet; false when something went wrong in it.
template <class Work>
bool apart(Work work) {
  const pid_t child = fork();
  if (child == 0) {
    work();
    _exit(0);
  }
  int result = 0;
  return waitpid(child, &result, 0) == child && result == 0;
}

void StartToTitle(benchmark::State& state) {
  setenv("SDL_VIDEODRIVER", "dummy", 0);
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("riftbanner-start-bench-" + std::to_string(getpid()));
  std::filesystem::remove_all(folder);
  bool well = apart([&] {
    Game game(folder / "save");
    beginNewGame();
    game.frame();
  });
  for (auto _ : state) {
    const Clock::time_point begun = Clock::now();
    well = well && apart([&] { startUntilTheMenuIsThere(folder / "save"); });
    state.SetIterationTime(std::chrono::duration<double>(Clock::now() - begun).count());
  }
  if (!well) state.SkipWithError("the game did not get to its title");
  std::filesystem::remove_all(folder);
}
BENCHMARK(StartToTitle)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

}  // namespace
