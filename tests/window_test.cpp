#include "platform/sdl/window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "platform/component.h"
#include "platform/game.h"
#include "tests/patience.h"

namespace {

// Counts how often it is drawn.
struct Drawn : Component {
  int times = 0;
  void onDraw(Canvas&, const Spot&, float) override { ++times; }
};
COMPONENT(Drawn)

// A window that nobody sees. Events are pushed as a player's mouse and keys would.
struct WindowTest : testing::Test {
  Game game;
  std::unique_ptr<Window> window;

  WindowTest() {
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    window = std::make_unique<Window>(game.display);
    SDL_PumpEvents();
    SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
  }
  ~WindowTest() override {
    window.reset();
    SDL_setenv("SDL_VIDEODRIVER", "", 1);
  }

  void push(SDL_Event event) { SDL_PushEvent(&event); }
  void mouse(Uint32 type, int x, int y, Uint32 which = 0) {
    SDL_Event event{};
    event.type = type;
    event.button.which = which;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = y;
    push(event);
  }
  void key(Uint32 type, SDL_Scancode code, bool repeat = false, Uint16 held = KMOD_NONE) {
    SDL_Event event{};
    event.type = type;
    event.key.keysym.scancode = code;
    event.key.keysym.mod = held;
    event.key.repeat = repeat;
    push(event);
  }
  void turn(double frames = 1) { window->turn(game, std::chrono::duration<double>(frames / 60)); }
  static SDL_Window* opened() {
    for (Uint32 id = 1;; ++id)
      if (SDL_Window* found = SDL_GetWindowFromID(id)) return found;
  }
};

}  // namespace

TEST_F(WindowTest, GameTimeFollowsTheClockAndNeverRunsAway) {
  const Tick start = game.now();
  for (int i = 0; i < 30; ++i) turn(2);
  EXPECT_EQ(game.now() - start, 60u);
  for (int i = 0; i < 60; ++i) turn(0.5);  // a fast screen shows no picture twice
  EXPECT_EQ(game.now() - start, 90u);
  game.quicken(2);
  turn(1);
  EXPECT_EQ(game.now() - start, 92u);
  turn(1);  // what is shown faster says so in each frame
  EXPECT_EQ(game.now() - start, 93u);
  turn(600);  // after a long stop the game goes on where it was
  EXPECT_LE(game.now() - start, 103u);
}

TEST_F(WindowTest, TheGameGoesOnWhileNobodySeesIt) {
  turn();
  const Drawn& drawn = createObject("drawn").add<Drawn>();
  SDL_HideWindow(opened());
  for (int i = 0; i < 5; ++i) turn();
  const Tick before = game.now();
  EXPECT_EQ(drawn.times, 0);
  EXPECT_TRUE(SDL_IsScreenSaverEnabled());
  SDL_ShowWindow(opened());
  turn();
  EXPECT_EQ(drawn.times, 1);
  EXPECT_EQ(game.now(), before + 1);
}

TEST_F(WindowTest, FillsTheScreenAndBecomesWhatItWas) {
  game.display.windowSize = {900, 700};
  turn();
  ASSERT_EQ(game.screen, (Vec2{1024, 720})) << "no smaller than its least size, and no larger than the screen";
  for (int time = 0; time < 2; ++time) {
    game.display.fullScreen = true;
    for (int i = 0; i < 3; ++i) turn();
    EXPECT_EQ(game.screen, (Vec2{1024, 768}));
    game.display.fullScreen = false;
    for (int i = 0; i < 3; ++i) turn();
    EXPECT_EQ(game.screen, (Vec2{1024, 720}));
  }
}

TEST_F(WindowTest, ToBuildASceneTakesNoneOfItsTime) {
  game.scenes.loadTexts({{"before", "<panel/>"}});
  turn();
  game.scenes.load("Privacy");
  const Tick before = game.now();
  turn(3);  // the machine is slow
  EXPECT_EQ(game.now(), before + 1);
  turn(6);
  EXPECT_EQ(game.now(), before + 2);
}

TEST_F(WindowTest, ASceneBeginsWhenItsPicturesAreThere) {
  game.display.fullScreen = true;  // as this scene wants it: a window is empty after each change
  turn();
  game.scenes.load("Sence0");
  turn();
  const Tick begun = game.now();
  ASSERT_TRUE(comes([&] {
    EXPECT_EQ(game.now(), begun);
    if (window->shown() != "Sence0") turn(3);  // they may have been quick
    return window->shown() == "Sence0";
  }));
  const SDL_Surface& seen = *SDL_GetWindowSurface(opened());
  const auto* pixels = static_cast<const Uint32*>(seen.pixels);
  EXPECT_NE(pixels[0], pixels[seen.w * seen.h / 2]) << "they are seen, and no empty ground";
  turn();
  EXPECT_EQ(game.now(), begun + 1);
}

TEST_F(WindowTest, HandsOnWhatThePlayerDoes) {
  // What is pushed without game time waits for the next frame.
  mouse(SDL_MOUSEBUTTONDOWN, 300, 200);
  key(SDL_KEYDOWN, SDL_SCANCODE_W);
  turn(0);
  EXPECT_TRUE(game.input.pressed());
  EXPECT_TRUE(game.input.pressed(InputKey::w));
  EXPECT_EQ(game.input.pointer(), (Vec2{300, 200}));
  turn();
  EXPECT_FALSE(game.input.pressed());
  EXPECT_TRUE(game.input.held());
  key(SDL_KEYDOWN, SDL_SCANCODE_W, true);  // held keys are pressed once ...
  key(SDL_KEYDOWN, SDL_SCANCODE_BACKSPACE, true);  // ... but those that edit
  key(SDL_KEYDOWN, SDL_SCANCODE_SPACE, false, KMOD_LCTRL);
  mouse(SDL_MOUSEBUTTONUP, 300, 200);
  turn(0);
  EXPECT_FALSE(game.input.held());
  EXPECT_FALSE(game.input.pressed(InputKey::w));
  EXPECT_TRUE(game.input.held(InputKey::w));
  EXPECT_TRUE(game.input.pressed(InputKey::backspace));
  EXPECT_FALSE(game.input.pressed(InputKey::space)) << "that was for the input method";
  turn();

  game.display.touchesAsMouse = false;
  mouse(SDL_MOUSEBUTTONDOWN, 10, 10, SDL_TOUCH_MOUSEID);
  SDL_Event finger{};
  finger.type = SDL_FINGERDOWN;
  finger.tfinger.x = finger.tfinger.y = 0.5f;
  push(finger);
  turn(0);
  EXPECT_FALSE(game.input.pressed());
  ASSERT_EQ(game.input.touches().size(), 1u);
  EXPECT_EQ(game.input.touches()[0].place, game.screen / 2);
}

TEST_F(WindowTest, LeavesTheKeysToTheInputMethodWhileItComposes) {
  SDL_version version;
  SDL_GetVersion(&version);
  if (version.patch >= 50) GTEST_SKIP() << "here SDL 2 is a layer on SDL 3, which takes no typed text from a program";
  SDL_Event event{};
  event.type = SDL_TEXTEDITING;
  SDL_strlcpy(event.edit.text, "tian", sizeof event.edit.text);
  push(event);
  key(SDL_KEYDOWN, SDL_SCANCODE_BACKSPACE);
  turn(0);
  EXPECT_EQ(game.input.composition(), "tian");
  EXPECT_FALSE(game.input.pressed(InputKey::backspace));
  event = {};
  event.type = SDL_TEXTINPUT;
  SDL_strlcpy(event.text.text, "天", sizeof event.text.text);
  push(event);
  turn(0);
  EXPECT_EQ(game.input.composition(), "");
  EXPECT_EQ(game.input.typed(), "天");
}

TEST_F(WindowTest, ANoticeStopsTheGameUntilItIsAnswered) {
  mouse(SDL_MOUSEBUTTONDOWN, 640, 475);
  turn();
  ASSERT_TRUE(game.input.held());
  const Tick before = game.now();
  game.notice = "磁盘已满";
  mouse(SDL_MOUSEBUTTONUP, 640, 475);  // over its button, but pressed before it came
  turn(3);
  EXPECT_FALSE(game.notice.empty());
  EXPECT_FALSE(game.input.held());  // nothing stays pressed behind it
  EXPECT_TRUE(comes([&] { return turn(), window->rests(); })) << "an open notice keeps nobody awake";
  key(SDL_KEYDOWN, SDL_SCANCODE_RETURN);
  turn(3);
  EXPECT_TRUE(game.notice.empty());
  EXPECT_EQ(game.now(), before);
  turn(1);
  EXPECT_FALSE(game.input.pressed(InputKey::enter));
  EXPECT_EQ(game.now(), before + 1);

  push({SDL_QUIT});
  turn(1);
  EXPECT_TRUE(game.display.quit);
}
