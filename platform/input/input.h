// Mouse, touches, keys and typed text of one frame. The window feeds it, or a test in its place.
#pragma once

#include <array>
#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/geometry.h"

enum class InputKey : uint8_t {
  none, w, a, s, d, q, e, r, space, enter, escape, backspace, del, left, right, home, end, tab,
};

enum class TouchPhase : uint8_t { began, moved, still, ended };

struct Touch {
  int64_t finger = 0;
  TouchPhase phase = TouchPhase::began;
  Vec2 place;  // pixels from the upper left corner
  Vec2 moved;  // since the last frame
};

class Input {
 public:
  static constexpr int buttons = 3;  // left, right, middle

  // What the rules and controls read.
  Vec2 pointer() const { return pointer_; }  // pixels from the upper left corner
  bool held(int button = 0) const { return held_[static_cast<size_t>(button)]; }
  bool pressed(int button = 0) const { return pressed_[static_cast<size_t>(button)]; }    // went down in this frame
  bool released(int button = 0) const { return released_[static_cast<size_t>(button)]; }  // went up in this frame
  Vec2 pressedAt() const { return pressedAt_; }  // where the left button last went down
  float wheel() const { return wheel_; }
  bool held(InputKey key) const { return keysHeld_.contains(key); }
  bool pressed(InputKey key) const;
  const std::string& typed() const { return typed_; }              // finished text
  const std::string& composition() const { return composition_; }  // what the input method still works on
  const std::vector<Touch>& touches() const { return touches_; }
  bool quiet() const;  // nothing is held and nothing happened

  // What the window or a test tells. A press and its release within one frame are both seen; a release without a press,
  // as of a button that went down elsewhere, is none. Whatever the buttons do within one frame, they do at one place:
  // what comes after a further way is seen in the next frame.
  void movePointer(Vec2 place);
  void button(int button, bool down);
  void turnWheel(float steps) { wheel_ += steps; }
  void key(InputKey key, bool down);
  void type(std::string_view text) { typed_ += text; }
  void compose(std::string_view text) { composition_ = text; }
  void touch(int64_t finger, TouchPhase phase, Vec2 place);
  // Nobody will tell any more how it ends: nothing is held, and what was held meant nothing.
  void letGo();

  // At the end of a frame: what happened in it is over.
  void endFrame();

 private:
  // A way of the pointer (button -1), or a button that went down or up.
  struct Event {
    int button;
    bool down;
    Vec2 place;
  };
  void take(const Event& event);

  Vec2 pointer_, pressedAt_;
  std::vector<Event> later_;  // for the next frame
  std::array<bool, buttons> held_{}, pressed_{}, released_{};
  float wheel_ = 0;
  std::set<InputKey> keysHeld_;
  std::vector<InputKey> keysPressed_;
  std::string typed_, composition_;
  std::vector<Touch> touches_;
};
