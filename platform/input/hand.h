// A hand on the screen for programs: finds controls as a player does, presses, types, drags, and reads what is shown.
// Tests use it through tests/player.h, `shots` to get to the screen that it draws.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/game.h"

class Hand {
 public:
  explicit Hand(Game& game) : game_(game) {}

  // The topmost shown button that can be pressed and is bound to this ("sence0.NewGameA", "sceneB.open(3)", "hide menu"),
  // or that has this text on it; or none.
  Ref<Object> boundTo(std::string_view binding) const;
  Ref<Object> labelled(std::string_view text) const;

  // Scrolls to where the object can be seen.
  void reveal(const Object& object);
  // Scrolls to the object and presses it. What stands in the way is said, and nothing pressed; "" when all went well.
  std::string press(Ref<Object> object);
  std::string slide(Ref<Object> slider, float value);
  void click(Vec2 screen);
  void drag(Vec2 from, Vec2 to, float seconds);

  // All texts that are shown, from the lowest to the topmost, without markup.
  std::vector<std::string> texts() const;
  // What stands on an object, also on a button.
  static std::string textOn(const Object& object);

 private:
  template <class Fits>
  Ref<Object> button(Fits&& fits) const;

  Game& game_;
};
