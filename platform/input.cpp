#include "platform/input.h"

#include <algorithm>

bool Input::pressed(InputKey key) const { return std::ranges::find(keysPressed_, key) != keysPressed_.end(); }

bool Input::quiet() const {
  const auto any = [](const std::array<bool, buttons>& flags) { return std::ranges::find(flags, true) != flags.end(); };
  return !any(held_) && !any(pressed_) && !any(released_) && wheel_ == 0 && keysHeld_.empty() && keysPressed_.empty() &&
         typed_.empty() && touches_.empty();
}

void Input::button(int button, bool down) {
  if (button < 0 || button >= buttons) return;
  const auto index = static_cast<size_t>(button);
  held_[index] = down;
  (down ? pressed_ : released_)[index] = true;
}

void Input::key(InputKey key, bool down) {
  if (key == InputKey::none) return;
  if (down) {
    keysHeld_.insert(key);
    keysPressed_.push_back(key);
  } else {
    keysHeld_.erase(key);
  }
}

void Input::touch(int64_t finger, TouchPhase phase, Vec2 place) {
  const auto found = std::ranges::find(touches_, finger, &Touch::finger);
  if (found == touches_.end()) {
    if (phase == TouchPhase::began) touches_.push_back({finger, phase, place, {}});
    return;
  }
  found->moved += place - found->place;
  found->place = place;
  if (found->phase != TouchPhase::began || phase == TouchPhase::ended) found->phase = phase;
}

void Input::endFrame() {
  pressed_.fill(false);
  released_.fill(false);
  wheel_ = 0;
  keysPressed_.clear();
  typed_.clear();
  std::erase_if(touches_, [](const Touch& touch) { return touch.phase == TouchPhase::ended; });
  for (Touch& touch : touches_) {
    touch.phase = TouchPhase::still;
    touch.moved = {};
  }
}
