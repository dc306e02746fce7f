// A player for tests: loads real scene files, presses controls, types, drags, lets time pass and reads what is shown.
//
//   Player player("senceB/settings");
//   player.press("sceneB.turnMusic");       // needs a shown, pressable control that is bound to this
//   player.pressText("继续");               // ... or one with this text on it
//   EXPECT_TRUE(player.sees("金币不足!"));
#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "platform/game.h"
#include "platform/input/hand.h"
#include "platform/random.h"

class Player {
 public:
  // With no scene, the test makes its own objects. "scene/panel" opens one panel alone. Without a file, the save lives
  // in memory only.
  explicit Player(std::string_view scene = {}, const std::filesystem::path& save = {});

  Game game;

  void open(std::string_view scene);
  void wait(float seconds) { game.pass(seconds); }
  // Lets time pass until this scene runs, for at most 30 s.
  bool waitForScene(std::string_view scene);

  // By binding ("sence0.NewGameA", "sceneB.open(3)", "hide menu") or by the text on it. False, and a failed test, when no
  // such control is shown and pressable, or when another one covers it.
  bool press(std::string_view binding);
  bool pressText(std::string_view text);
  bool pressObject(std::string_view name);
  // Whether press() would find it.
  bool canPress(std::string_view binding) const;
  // Nobody presses what he can't see yet: the curtain may be on its way up. For at most a second.
  void waitFor(const Ref<Object>& control);
  // Presses any control that can be pressed, and says what it does; "" when there is none.
  std::string pressAnything(Random& chance);
  void type(std::string_view field, std::string_view text);
  void slide(std::string_view slider, float value);
  void drag(Vec2 from, Vec2 to, float seconds = 0.3f) { hand_.drag(from, to, seconds); }
  void click(Vec2 screen) { hand_.click(screen); }
  // Two taps of a finger, the second before anybody can have read what the first has shown.
  void doubleTap(Vec2 screen);

  // All texts that are shown, from the lowest to the topmost, without markup.
  std::vector<std::string> texts() const { return hand_.texts(); }
  bool sees(std::string_view text) const;  // within any of them
  // One object's text, also a button's.
  std::string text(std::string_view object) const;

 private:
  bool pressSeen(const Ref<Object>& object, std::string_view what);
  // No press reaches what a picture hides.
  void expectSeen(const Object& control) const;

  Hand hand_{game};
};
