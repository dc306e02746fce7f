#include "platform/game.h"

#include <stdexcept>
#include <utility>

#include "platform/drawing.h"
#include "platform/save_file.h"

namespace {
Game* currentGame = nullptr;
}  // namespace

Game::Turn::Turn(Game& game) : before(std::exchange(currentGame, &game)) {}
Game::Turn::~Turn() { currentGame = before; }

Game::Game(const std::filesystem::path& file) {
  theme = Theme::load();
  if (!file.empty()) {
    save = std::make_unique<SaveFile>(file, store);
    notice = save->takeNews();
  }
}

Game::~Game() {
  if (save) save->commit();
}

Game& Game::current() {
  if (!currentGame) throw std::logic_error("no game is running");
  return *currentGame;
}

Store& store() { return Game::current().store; }
Random& rng() { return Game::current().random; }

void Game::live() {
  world.runStarts();
  if (contacts.run()) stayAwake();  // something that can be touched moved, and may go on
  world.runFrames();
  schedule.run(now_);
  tweens.run(now_);
}

bool Game::frame(Canvas* canvas) {
  ++now_;
  playerSeconds_ += static_cast<double>(now_ - seenAt_) / (60 * (quickenedAt_ >= seenAt_ ? speed_ : 1));
  seenAt_ = now_;
  scenes.fitPanels();
  pointer.run();
  live();
  animations.run();
  const bool newScene = scenes.run();
  if (std::exchange(seenSave_, store.version()) != store.version()) {
    world.runSaveChanges();
    sounds.obeySwitches();
  }
  const bool drawn = canvas && !newScene;
  if (drawn) {
    scenes.fitPanels();
    drawWorld(*canvas);
  }
  overlay.clear();
  world.deleteGone();
  input.endFrame();
  if (save) {
    save->commit();
    if (std::string news = save->takeNews(); !news.empty()) notice = std::move(news);
  }
  return drawn;
}

void Game::pass(float seconds) {
  for (Tick frames = framesIn(seconds); frames > 0; --frames) frame();
}

void Game::jump() {
  // What moves in the first frame after something happened may touch in the second, which matters to whoever listens.
  const Tick awake = contacts.listened() ? awakeUntil_ : awakeUntil_ - 1;
  if (now_ >= awake && !scenes.busy() && !world.startsDue() && input.quiet()) {
    std::optional<Tick> next;
    for (const std::optional<Tick> due : {schedule.next(), tweens.next(), animations.next(now_)}) {
      if (due && (!next || *due < *next)) next = due;
    }
    if (next && *next > now_ + 1) {
      animations.skip(*next - now_ - 1);
      now_ = *next - 1;
      tweens.place(now_);
    }
  }
  frame();
}

Ref<Camera> Game::camera() const {
  for (Component* component : world.ofType(typeOf<Camera>())) {
    auto& camera = static_cast<Camera&>(*component);
    if (camera.enabled && camera.object().active()) return camera;
  }
  return {};
}

View Game::view() const {
  View view;
  view.screenSize = screen;
  float half = 5.4f;
  if (const Ref<Camera> found = camera()) {
    view.middle = found->object().worldPlace();
    half = found->size;
  }
  view.scale = pageHeight(screen) / (2 * half);
  return view;
}
