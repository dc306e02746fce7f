// Mouse and finger on the screen: what lies under them, and how controls answer. Each press has one hit.
//
// Who taps twice means what he has seen: when the first tap has shown something new, such as the next price under the
// finger or another page, the second one does nothing.
#pragma once

#include <set>
#include <string>
#include <vector>

#include "platform/clockwork.h"
#include "platform/controls.h"
#include "platform/geometry.h"
#include "platform/object.h"

class Pointer {
 public:
  // The topmost shown control or enabled collider under the pointer, with its tag; or none. A press on a control
  // never reaches the field behind it.
  Ref<Object> hit() const { return at(screen()); }
  Ref<Object> at(Vec2 screen) const;
  Vec2 world() const;  // where the pointer is in the world
  // Whether it takes presses now: not while the player has set out for somewhere else (Component::setOut), and not on a
  // page that is fading away.
  bool answers(const Object& object) const;

  // What the newest press fell on. When it ends, something else may lie there.
  Ref<Object> touched() const { return touched_; }
  // It came too soon to mean that, or too late.
  bool stray() const { return stray_; }
  // The next press means what it hits, however soon it comes: a program's.
  void trustNext() {
    lastTime_ = warnedAt_ = -1;
    gliding = {};
  }
  // The player has just been told what the next press would cost him. Who taps twice hasn't read that yet.
  void warn() { warnedAt_ = clock_; }

  // The control that is being pressed.
  bool holds(const Object& object) const { return held_.get() == &object; }
  // The input field that takes what is typed.
  Ref<InputField> focus;
  // The list that runs on since the finger has left it, slower and slower, until something is pressed or scrolls it.
  Ref<ScrollView> gliding;

  void run();

 private:
  Vec2 screen() const;
  void press();
  void drag();
  void release();
  void glide();

  bool followsTooSoon();

  Ref<Object> held_, touched_;
  bool stray_ = false;
  // The last button that was pressed: where, when, and what was to be read.
  Ref<Object> lastButton_;
  std::set<std::string> lastRead_;
  Vec2 lastPlace_;
  double lastTime_ = -1, warnedAt_ = -1, pressedTime_ = 0;
  double clock_ = 0;  // the player's seconds: of game time that is shown twice as fast, he sees half
  Tick ranAt_ = 0;
  Ref<ScrollView> scrolled_;
  Vec2 pressedAt_, last_;
  bool scrolling_ = false;
  float speed_ = 0;  // of the list under the finger, a frame
};
