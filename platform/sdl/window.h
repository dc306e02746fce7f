// The window in which a player plays: it hands on what mouse, fingers and keys do, and shows the game's pictures.
#pragma once

#include <chrono>
#include <memory>
#include <string>

#include "platform/display.h"
#include "platform/input.h"
#include "platform/sdl/canvas.h"

class Game;
struct SDL_Window;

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

 private:
  void close();
  void readEvents(Input& input, Display& display);
  void apply(const Display& display);
  void showNotice(Game& game);

  SDL_Window* window_ = nullptr;
  SDL_Renderer* renderer_ = nullptr;
  std::unique_ptr<SdlCanvas> canvas_;
  Display applied_;
  std::string scene_;  // that was shown last
  Input aside_;     // what happens while a notice lies over the game
  double due_ = 0;  // frames of game time that should have passed, and have not
};
