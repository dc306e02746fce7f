// Mouse and finger on the screen: what lies under them, and how controls answer. Each press has one hit.
#pragma once

#include <vector>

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

  // The control that is being pressed.
  bool holds(const Object& object) const { return held_.get() == &object; }
  // The input field that takes what is typed.
  Ref<InputField> focus;

  void run();

 private:
  Vec2 screen() const;
  void press();
  void drag();
  void release();

  Ref<Object> held_;
  Ref<ScrollView> scrolled_;
  Vec2 pressedAt_, last_;
  bool scrolling_ = false;
};
