// Game time: frames of 1/60 s, the calls that wait for their time, and the objects on their way to a place.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/component.h"
#include "platform/geometry.h"
#include "platform/ref.h"

using Tick = uint64_t;
constexpr float frameSeconds = 1.0f / 60.0f;

// How many frames a time takes: at least one, also for what is not a number.
Tick framesIn(float seconds);

// Something to be done later: an operation by name or a function, lost when its component is gone, or the end of an
// object.
struct Call {
  Ref<Component> on = {};
  std::string operation = {};
  Argument argument = {};
  std::function<void()> function = {};
  Ref<Object> destroys = {};
  bool setOut = false;  // the screen waits for it, and takes no presses ...
  Ref<Object> wayBack = {};  // ... but here

  void run() const;
};

// Delayed calls: equal times run in the order in which they were asked for.
class Schedule {
 public:
  void add(Tick due, Call call);
  void cancel(const Component& on, std::string_view operation);
  bool awaits(const Component& on) const;
  void run(Tick now);
  std::optional<Tick> next() const;

  // What the player has set out for (Component::setOut): whether this may be pressed until then, and the way back.
  bool lets(const Object& pressed) const;
  void turnBack();

 private:
  struct Entry {
    Tick due;
    uint64_t order;
    Call call;
  };
  std::vector<Entry> entries_;  // a heap, the next one first
  uint64_t order_ = 0;
};

// Objects moving straight to a place.
class Tweens {
 public:
  void add(Object& object, Vec2 local, Tick now, Tick frames, Call then);
  void stop(const Object& object);
  bool moving(const Object& object) const;
  // Its way in the world stays the same under another parent.
  void changeParent(const Object& object, const Object& parent);
  // Puts all where they are at this time.
  void place(Tick now);
  void run(Tick now);
  // The next arrival.
  std::optional<Tick> next() const;

 private:
  struct Tween {
    Ref<Object> object;
    Vec2 from, to;
    Tick start, frames;
    Call then;
  };
  std::vector<Tween> tweens_;
};
