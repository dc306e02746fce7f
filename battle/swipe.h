// One finger pans an object: a swipe sets the direction, and the object goes on that way until the finger lifts.
#pragma once

#include "platform/object.h"

enum class TouchMoveDir { idle, left, right, up, down };

class FllowTarget : public Component {
 public:
  void onFrame() override;

  static Ref<Object> target;  // whatever is panned; nothing at first
  float minDis = 1;           // a movement counts beyond this, in pixels squared
  TouchMoveDir moveDir = TouchMoveDir::idle;
};
