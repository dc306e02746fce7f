// What a unit shows of itself while it moves, when it is hit hard and when it
// falls, and the kind of its weapon.
#pragma once

#include <string_view>

#include "platform/object.h"

// Leaves something behind on the ground, step by step, as long as it is shown.
class Trail : public Component {
 public:
  Ref<Object> mark;
  void onFrame() override;

 private:
  Vec2 last_;
};

// Puts all of it on a template of a unit. Its voice tells what it is made of;
// `flies` leaves no trail.
void markUnit(Object& unit, std::string_view voice, bool flies);
