// The game.
#include <cstdio>
#include <filesystem>
#include <future>
#include <optional>
#include <random>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "data/tables.h"
#include "platform/content.h"
#include "platform/game.h"
#include "platform/log.h"
#include "platform/numbers.h"
#include "platform/pictures/painter.h"
#include "platform/sdl/canvas.h"
#include "platform/sdl/speaker.h"
#include "platform/sdl/window.h"
#include "store/settings.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* firstScene = "Consent";

constexpr const char* usage =
    "riftbanner [--save FILE] [--no-window [SECONDS]]\n"
    "  --save FILE   plays with this save instead of the player's own\n"
    "  --no-window   lets SECONDS of game time pass without a window (5 when none are given), with an empty save\n"
    "                unless one is named, and says how far the game came\n";

struct Options {
  fs::path save;
  std::optional<float> trial;  // seconds
  bool help = false;
};

Options read(int count, char** words) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string_view word = words[i];
    if (word == "--help") {
      options.help = true;
    } else if (word == "--save" && i + 1 < count) {
      options.save = words[++i];
    } else if (word == "--no-window") {
      options.trial = 5.0f;
      if (i + 1 < count && words[i + 1][0] != '-') {
        options.trial = numberIn<float>(words[++i]);
        if (!options.trial) throw std::invalid_argument("\"" + std::string(words[i]) + "\" is no number of seconds");
      }
    } else {
      throw std::invalid_argument("unknown option " + std::string(word) + "\n" + usage);
    }
  }
  return options;
}

// For machines without a display: everything runs and is drawn, but nobody sees it.
int tryOut(const fs::path& save, float seconds) {
  int errors = 0;
  diary::onError([&errors](const std::string& text) {
    ++errors;
    std::fprintf(stderr, "error: %s\n", text.c_str());
  });
  Game game(save);
  SdlCanvas canvas(1280, 720);
  game.screen = canvas.size();
  game.scenes.load(firstScene);
  game.pass(seconds);
  game.frame(&canvas);
  canvas.finish();
  std::printf("after %.1f s: scene %s, %zu objects, %d errors\n", game.seconds(),
              game.scenes.current().empty() ? "none" : game.scenes.current().c_str(), game.world.objects(), errors);
  return errors > 0 || game.scenes.current().empty() ? 1 : 0;
}

// The tables are read while the save is, and while the window opens.
int play(const fs::path& named, std::future<void> tables) try {
  Game game(named.empty() ? playersFolder() / "save" : named);
  std::random_device chance;  // each start of the game has its own
  game.random.reseed(chance());
  game.looks.reseed(chance());
  settings::fitScreen();
  Window window(game.display);
  game.sounds.setSpeaker(openSpeaker());
  tables.get();  // a damaged data file ends the game here, with a message that says where
  game.scenes.load(firstScene);
  window.play(game);
  return 0;
} catch (const std::exception& failure) {
  showFailure(failure.what());  // who starts the game from a menu sees no terminal
  throw;
}

}  // namespace

int main(int count, char** words) {
  try {
    const Options options = read(count, words);
    if (options.help) {
      std::fputs(usage, stdout);
      return 0;
    }
    std::future<void> tables = std::async(std::launch::async, [] {
      expectWholeContent();
      loadTables();
      loadPainter();
    });
    if (!options.trial) return play(options.save, std::move(tables));
    tables.get();
    return tryOut(options.save, *options.trial);
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "riftbanner: %s\n", failure.what());
    return 1;
  }
}
