// One running game: everything that scenes and rules share. The newest one is the current one while it exists.
#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "platform/animation.h"
#include "platform/calendar.h"
#include "platform/camera.h"
#include "platform/clockwork.h"
#include "platform/contacts.h"
#include "platform/display.h"
#include "platform/input/input.h"
#include "platform/input/pointer.h"
#include "platform/overlay.h"
#include "platform/pictures/pictures.h"
#include "platform/random.h"
#include "platform/scene/scenes.h"
#include "platform/scene/theme.h"
#include "platform/sound/sounds.h"
#include "platform/store.h"
#include "platform/web/services.h"
#include "platform/world.h"

class Canvas;
class SaveFile;

class Game {
 public:
  // Without a file, the save lives in memory only.
  explicit Game(const std::filesystem::path& save = {});
  ~Game();
  Game(const Game&) = delete;
  Game& operator=(const Game&) = delete;
  static Game& current();

 private:
  // Makes this game the current one: first of all members, so that it still is while the others go.
  struct Turn {
    explicit Turn(Game& game);
    ~Turn();
    Game* before;
  };
  Turn turn_{*this};

 public:
  Store store;
  Random random;  // all draws of rules
  Random looks;   // sounds, flicker, anything that no rule depends on
  Calendar calendar;
  Input input;
  Display display;
  Theme theme;
  Pictures pictures;
  Sounds sounds;
  Schedule schedule;
  Tweens tweens;
  Contacts contacts;
  Animations animations;
  World world;
  Scenes scenes;
  Pointer pointer;
  Overlay overlay;
  Services services;
  std::unique_ptr<SaveFile> save;
  // What the player has to be told about the save; the window shows it over the game until it is pressed away.
  std::string notice;

  Tick now() const { return now_; }
  double seconds() const { return static_cast<double>(now_) / 60; }

  // One frame of game time. With a canvas it is drawn too; false when it was not, since a new scene just began.
  bool frame(Canvas* canvas = nullptr);
  // Lets game time pass, each frame of it.
  void pass(float seconds);
  // Without a window: one frame, at the next time at which anything that a rule may notice is due.
  void jump();
  // What happened now may move something in the next frames, so jump() leaves none of them out. Operations that are
  // called by name, delayed calls and everything newly made say so by themselves; a component that counts frames says so
  // in each, and so does whoever changes the world between two frames.
  void stayAwake() { awakeUntil_ = now_ + 2; }
  Tick awakeUntil() const { return awakeUntil_; }

  // While nothing is to be seen but a bar, the window may run as many frames for a picture as it can.
  void hurry() { hurriedAt_ = now_; }
  bool hurrying() const { return hurriedAt_ != 0 && hurriedAt_ + 1 >= now_; }
  // What the player only watches, and wishes to see faster: the window shows it so many times as fast.
  void quicken(int times) {
    quickenedAt_ = now_;
    speed_ = times;
  }
  int speed() const { return quickenedAt_ + 1 >= now_ ? speed_ : 1; }
  // How long the player has seen the game: of game time that is shown twice as fast, he sees half.
  double playerSeconds() const { return playerSeconds_; }

  // The size of the screen in pixels; without a window it is what a test sets.
  Vec2 screen{1280, 720};
  // What of the world is seen, and how it lies on the screen.
  Ref<Camera> camera() const;
  View view() const;

 private:
  friend class Aside;
  void live();  // one frame of all that stands in the world

  Tick now_ = 0;
  Tick awakeUntil_ = 2, hurriedAt_ = 0, quickenedAt_ = 0, seenAt_ = 0;
  int speed_ = 1;
  double playerSeconds_ = 0;
  uint64_t seenSave_ = 0;  // the store's version that the world was told of
};
