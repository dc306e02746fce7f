// Mouse and finger on the screen: what lies under them, and how controls answer. Each press has one hit.
//
// Who presses means what he has read. So nothing answers that has only just come up, and taps of one finger without a
// pause mean what was there when the first one began: not the next price, nor a button of another page.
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
    trusted_ = true;
    gliding = {};
  }
  // The player has just been told what the next press would cost him. Whoever taps on hasn't read that yet.
  void warn() { warned_ = true; }

  // The control that is being pressed, or that was, until what it leads to comes.
  bool holds(const Object& object) const { return held_.get() == &object || leads_.get() == &object; }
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

  bool wasRead();

  Ref<Object> held_, leads_, touched_;
  bool stray_ = false, trusted_ = false;
  // Such taps: when they began, the newest frame that the player can have seen then, on which button that was, what was
  // to be read, and whether a warning came since.
  double beganAt_ = 0;
  Tick sawUntil_ = 0;
  Ref<Button> first_;
  std::set<std::string> read_;
  bool onButton_ = false, warned_ = false;
  double tappedAt_ = -1;
  Ref<ScrollView> scrolled_;
  Vec2 pressedAt_, last_;
  bool scrolling_ = false;
  float speed_ = 0;  // of the list under the finger, a frame
};
