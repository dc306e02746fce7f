#include "platform/input/input.h"

#include <algorithm>
#include <utility>

namespace {
bool any(const std::array<bool, Input::buttons>& flags) { return std::ranges::find(flags, true) != flags.end(); }
}  // namespace

bool Input::pressed(InputKey key) const { return std::ranges::find(keysPressed_, key) != keysPressed_.end(); }

bool Input::quiet() const {
  return later_.empty() && !any(held_) && !any(pressed_) && !any(released_) && wheel_ == 0 && keysHeld_.empty() &&
         keysPressed_.empty() && typed_.empty() && touches_.empty();
}

void Input::movePointer(Vec2 place) { take({-1, false, place}); }

void Input::button(int button, bool down) {
  if (button >= 0 && button < buttons) take({button, down, {}});
}

void Input::take(const Event& event) {
  const bool moves = event.button < 0;
  if (!later_.empty() || (moves && event.place != pointer_ && (any(pressed_) || any(released_)))) {
    later_.push_back(event);
    return;
  }
  if (moves) {
    pointer_ = event.place;
    return;
  }
  const auto index = static_cast<size_t>(event.button);
  if (!event.down && !held_[index]) return;
  if (event.down && event.button == 0) pressedAt_ = pointer_;
  held_[index] = event.down;
  (event.down ? pressed_ : released_)[index] = true;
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

void Input::letGo() {
  for (const Event& event : std::exchange(later_, {}))
    if (event.button < 0) pointer_ = event.place;
  for (size_t button = 0; button < buttons; ++button)
    if (held_[button]) held_[button] = pressed_[button] = released_[button] = false;
  keysHeld_.clear();
  std::erase_if(touches_, [](const Touch& touch) { return touch.phase != TouchPhase::ended; });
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
  for (const Event& event : std::exchange(later_, {})) take(event);
}
