// Draws a scene, or one of its panels alone, into PNG files, or lets it be played by commands. No display is needed.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <sstream>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "combat/grid.h"
#include "hub/event.h"
#include "platform/content.h"
#include "platform/game.h"
#include "platform/input/hand.h"
#include "platform/log.h"
#include "platform/numbers.h"
#include "platform/object.h"
#include "platform/sdl/canvas.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/scene_change.h"
#include "tests/battle_player.h"
#include "tests/battle_request.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* usage =
    "shots SCENE[/PANEL] [--press BUTTON]... [--size 1280x720] [--after SECONDS] [--out FILE] [--save FILE | --town | --run | --dungeon FLOOR | --empty]\n"
    "  --press   a button's text, what it is bound to, or its name: pressed before the picture is taken, one after the other\n"
    "  --event   opens this event first, such as ShiJian1_11 on senceB/events\n"
    "  --set     KEY=VALUE in the save, a whole number or a text\n"
    "  --size    as often as you like; a phone (2340x1080) and a large screen (1920x1080) when none is given\n"
    "  --after   lets the scene run for a while first (1 second when none are given)\n"
    "  --out     the PNG file; each size has its own name when there are several\n"
    "  --save    shows the progress of this save, which stays as it is; else a new game has just begun\n"
    "  --town    a new game too, but the town has told its story: its houses can be pressed\n"
    "  --run     shows it in a campaign that has just begun, with funds, heroes, gear and materials\n"
    "  --chapter of that campaign, from 1 to 5\n"
    "  --dungeon shows it in a dungeon run that has come down to this floor\n"
    "  --battle  shows scene2 with a battle on this land, such as 森林\n"
    "  --empty   shows the scene as if there had never been a game\n"
    "  --play    takes commands afterwards, one a line: \"help\" tells which\n";

constexpr const char* commands =
    "press BUTTON (as --press) | click X Y (in the picture) | drag X Y X Y | type TEXT (after a click on the field)\n"
    "wait SECONDS | texts (all that is shown) | shot FILE | set KEY=VALUE | get KEY | quit\n"
    "in a battle: field (who stands where) | cell COLUMN ROW (a click on it)\n";

struct Size {
  int width, height;
};

struct Options {
  std::string scene;
  std::vector<Size> sizes;
  float after = 1;
  fs::path out, save;
  bool empty = false, town = false, run = false, play = false;
  int chapter = 1;
  int dungeonFloor = 0;
  std::vector<std::string> presses, values;
  std::string event, land;
};

template <class T>
T number(std::string_view word) {
  if (const auto value = numberIn<T>(word)) return *value;
  throw std::invalid_argument("\"" + std::string(word) + "\" is no number");
}

Options read(int count, char** words) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string_view word = words[i];
    const auto value = [&]() -> std::string_view {
      if (i + 1 == count) throw std::invalid_argument(std::string(word) + " needs a value\n" + usage);
      return words[++i];
    };
    if (word == "--help") return {};  // without a scene, it says what it can do
    if (word == "--size") {
      const std::string_view size = value();
      const size_t cross = std::min(size.find('x'), size.size());
      options.sizes.push_back({number<int>(size.substr(0, cross)), number<int>(size.substr(std::min(cross + 1, size.size())))});
      if (options.sizes.back().width < 1 || options.sizes.back().height < 1) throw std::invalid_argument("a picture needs a size");
    } else if (word == "--after") {
      options.after = number<float>(value());
    } else if (word == "--out") {
      options.out = value();
    } else if (word == "--save") {
      options.save = value();
    } else if (word == "--press") {
      options.presses.emplace_back(value());
    } else if (word == "--event") {
      options.event = value();
    } else if (word == "--set") {
      options.values.emplace_back(value());
    } else if (word == "--town") {
      options.town = true;
    } else if (word == "--run") {
      options.run = true;
    } else if (word == "--chapter") {
      options.run = true;
      options.chapter = number<int>(value());
    } else if (word == "--dungeon") {
      options.dungeonFloor = number<int>(value());
    } else if (word == "--battle") {
      options.land = value();
    } else if (word == "--empty") {
      options.empty = true;
    } else if (word == "--play") {
      options.play = true;
    } else if (word.starts_with('-') || !options.scene.empty()) {
      throw std::invalid_argument("unknown option " + std::string(word) + "\n" + usage);
    } else {
      options.scene = word;
    }
  }
  if (options.play) options.sizes.resize(1, {1280, 720});
  if (options.sizes.empty()) options.sizes = {{2340, 1080}, {1920, 1080}};
  if (options.out.empty()) {
    std::string name = options.scene + ".png";
    std::ranges::replace(name, '/', '-');
    options.out = name;
  }
  return options;
}

void listScenes() {
  std::fputs(usage, stdout);
  std::puts("\nScenes and their panels:");
  for (const std::string& scene : Game().scenes.names()) {
    std::printf("  %s\n", scene.c_str());
    std::vector<std::string> panels;
    for (const auto& entry : fs::directory_iterator(contentFile("scenes/" + scene))) {
      const fs::path& file = entry.path();
      if (file.extension() == ".xml" && file.stem() != "scene") panels.push_back(file.stem().string());
    }
    std::ranges::sort(panels);
    for (const std::string& panel : panels) std::printf("  %s/%s\n", scene.c_str(), panel.c_str());
  }
}

// A copy of a save in a folder of its own, for as long as it is needed.
class Copy {
 public:
  explicit Copy(const fs::path& save) {
    if (save.empty()) return;
    if (!fs::exists(save)) throw std::invalid_argument("there is no save " + save.string());
    std::string name = (fs::temp_directory_path() / "shots-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("there is no room for a copy of the save");
    folder_ = name;
    fs::copy_file(save, file());
    const fs::path latest = save.string() + "-wal";
    if (fs::exists(latest)) fs::copy_file(latest, file().string() + "-wal");
  }
  ~Copy() {
    std::error_code failed;
    if (!folder_.empty()) fs::remove_all(folder_, failed);
  }
  Copy(const Copy&) = delete;
  Copy& operator=(const Copy&) = delete;

  fs::path file() const { return folder_.empty() ? folder_ : folder_ / "save"; }

 private:
  fs::path folder_;
};

void setValue(const std::string& text) {
  const size_t sign = text.find('=');
  if (sign == std::string::npos) throw std::invalid_argument("--set needs KEY=VALUE");
  const std::string key = text.substr(0, sign), value = text.substr(sign + 1);
  const bool whole = !value.empty() && value.find_first_not_of("0123456789", value[0] == '-') == std::string::npos;
  whole ? store().setInt(key, number<int>(value)) : store().setString(key, value);
}

void press(Game& game, const std::string& button) {
  Hand hand(game);
  Ref<Object> found = hand.boundTo(button);
  if (!found) found = hand.labelled(button);
  const std::string trouble = hand.press(found ? found : findObject(button));
  if (!trouble.empty()) {
    std::string shown;
    for (const std::string& text : hand.texts()) shown += "\n  " + text;
    throw std::runtime_error("\"" + button + "\": " + trouble + "\nThe screen says:" + shown);
  }
  game.pass(1.5f);  // before a battle, a drum sounds first
  while (game.scenes.isLoaded("LoadingSence") || game.scenes.busy()) game.pass(0.5f);
}

void save(Game& game, SdlCanvas& canvas, const fs::path& file) {
  // At the third time, every picture is painted in just the size in which it is shown.
  for (int i = 0; i < 3; ++i) {
    game.frame(&canvas);
    canvas.finish();
  }
  canvas.savePng(file);
  std::printf("%s\n", file.c_str());
}

// --- By commands --------------------------------------------------------------------------------------------------

// Until the player can do something in a battle, or it is over: at most a minute.
void waitForTurn(Game& game) {
  const BattlePlayer battle(0);
  for (const Tick begun = game.now(); findOne<MoveController>() && game.now() - begun < 3600; game.frame())
    if (battle.over() || battle.mayAct()) return;
}

void tellField() {
  std::printf("round %d", battlefield().BoutNumber);
  for (const char* side : {"Player", "Enemy", "SceneObject"}) {
    std::printf("\n%s:", side);
    for (const Ref<Object>& object : findTagged(side)) {
      const Ref<VariableController> unit = object->get<VariableController>();
      const Vec2 place = object->worldPlace();
      const bool moves = unit && side != std::string_view("SceneObject");
      std::printf("%s%ld %ld", moves ? "\n  " : "  ", std::lround(place.x / grid::cell), std::lround(place.y / grid::cell));
      if (unit) std::printf(" %s", unit->NameShow.c_str());
      if (moves)
        std::printf(", health %d of %d, mana %d, steps %d%s%s%s", unit->health().CurrentHp, unit->health().MaxHp,
                    unit->health().CurrentMp, static_cast<int>(unit->Locomoyivity), unit->IsMove ? ", may go" : "",
                    unit->IsFire ? ", may act" : "", unit->seen() ? "" : ", unseen");
    }
  }
  std::printf("\n");
}

void obey(Game& game, SdlCanvas& canvas, const std::string& line) {
  std::istringstream words(line);
  std::string what, rest;
  words >> what;
  std::getline(words >> std::ws, rest);
  std::istringstream values(rest);
  Vec2 from, to;
  Hand hand(game);
  if (what == "press") {
    press(game, rest);
  } else if (what == "click" && values >> from.x >> from.y) {
    hand.click(from);
  } else if (what == "cell" && values >> from.x >> from.y) {
    hand.click(game.view().toScreen(from * grid::cell));
  } else if (what == "drag" && values >> from.x >> from.y >> to.x >> to.y) {
    hand.drag(from, to, 0.4f);
  } else if (what == "type") {
    game.input.type(rest);
  } else if (what == "wait") {
    game.pass(number<float>(rest));
  } else if (what == "texts") {
    for (const std::string& text : hand.texts()) std::printf("%s\n", text.c_str());
  } else if (what == "field") {
    tellField();
  } else if (what == "shot" && !rest.empty()) {
    save(game, canvas, rest);
  } else if (what == "set") {
    setValue(rest);
  } else if (what == "get") {
    std::printf("%d \"%s\"\n", store().getInt(rest), store().getString(rest).c_str());
  } else if (!what.empty()) {
    std::fputs(commands, stdout);
  }
  game.pass(0.5f);
  waitForTurn(game);
}

void play(Game& game, SdlCanvas& canvas) {
  for (std::string line; std::getline(std::cin, line) && line != "quit";) {
    try {
      obey(game, canvas, line);
    } catch (const std::exception& failure) {
      std::printf("%s\n", failure.what());
    }
    std::puts(".");  // the answer is over
    std::fflush(stdout);
  }
}

// ------------------------------------------------------------------------------------------------------------------

void draw(const Options& options, Size size, const fs::path& file) {
  const Copy copy(options.save);
  Game game(copy.file());
  if (options.save.empty() && !options.empty) beginNewGame();
  if (options.town) seeTown();
  if (options.run) beginRichRun(options.chapter - 1);
  if (options.dungeonFloor > 0) beginDungeon(options.dungeonFloor);
  if (!options.land.empty()) BattleRequest{.land = options.land}.write();
  Globe::LoadName = "Sence0";  // so that the loading scene has something to load
  SdlCanvas canvas(size.width, size.height);
  game.screen = canvas.size();
  for (const std::string& value : options.values) setValue(value);
  game.scenes.loadPanel(options.scene);
  if (!options.event.empty() && !Event::exists(options.event)) throw std::invalid_argument("there is no event " + options.event);
  Event::open(options.event);
  for (const std::string& button : options.presses) {
    game.pass(0.5f);
    press(game, button);
  }
  game.pass(options.after);
  options.play ? play(game, canvas) : save(game, canvas, file);
}

}  // namespace

int main(int count, char** words) {
  int errors = 0;
  diary::onError([&errors](const std::string& text) {
    ++errors;
    std::fprintf(stderr, "error: %s\n", text.c_str());
  });
  try {
    const Options options = read(count, words);
    if (options.scene.empty()) {
      listScenes();
      return 0;
    }
    for (const Size size : options.sizes) {
      fs::path file = options.out;
      if (options.sizes.size() > 1) {
        file.replace_filename(file.stem().string() + "-" + std::to_string(size.width) + "x" + std::to_string(size.height) + ".png");
      }
      draw(options, size, file);
    }
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "shots: %s\n", failure.what());
    return 1;
  }
  return errors > 0 ? 1 : 0;
}
