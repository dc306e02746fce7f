// The window in which a player plays: it hands on what mouse, fingers and keys do, and shows the game's pictures.
#pragma once

#include <chrono>
#include <memory>
#include <string>

#include "platform/display.h"
#include "platform/input/input.h"
#include "platform/sdl/canvas.h"

class Game;
struct SDL_Cursor;
struct SDL_Window;

// Tells what ended the game, in a box of its own.
void showFailure(const std::string& text);

class Window {
 public:
  // Throws a std::runtime_error that tells the player what is missing.
  explicit Window(const Display& wishes);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  // Until the game or the player wants to leave.
  void play(Game& game);
  // Reads what happened, lets as much game time pass as is due, and shows at most one picture.
  void turn(Game& game, std::chrono::duration<double> sinceLast);
  // The scene that the player sees; none at first.
  const std::string& shown() const { return scene_; }
  // Nothing has moved for a while: a look now and then is enough.
  bool rests() const { return quiet_ > restful; }

 private:
  void close();
  void readEvents(Game& game, Input& input);
  void apply(const Display& display);
  void fillScreen();
  void leaveScreen();
  void showCursor(Picture picture);
  void showNotice(Game& game);
  void show(const Game& game);
  bool hidden() const;

  SDL_Window* window_ = nullptr;
  SDL_Cursor* cursor_ = nullptr;  // the game's own
  SDL_Renderer* card_ = nullptr;  // none: it is drawn on without a graphics card
  std::unique_ptr<SdlCanvas> canvas_;
  int width_ = 0, height_ = 0;  // that it had before it filled the screen
  Display applied_;
  std::string scene_;  // that was shown last
  bool waits_ = false;  // a new scene has begun, but its pictures are still being painted
  Input aside_;     // what happens while the game stands still
  int quiet_ = 0;   // pictures on which nothing changed, while the player did nothing
  static constexpr int restful = 30;  // so many of them, and it rests
  int naps_ = 0;    // since the player did anything; in the town, the clerk moves all the time
  double due_ = 0;  // frames of game time that should have passed, and have not
};
