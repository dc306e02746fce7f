#include "platform/clockwork.h"

#include <algorithm>
#include <cmath>

#include "platform/game.h"
#include "platform/guard.h"
#include "platform/object.h"

Tick framesIn(float seconds) {
  // A little less than one frame too many, so that 0.1 s is 6 frames and not 7.
  const double frames = std::ceil(static_cast<double>(seconds) * 60.0 - 0.01);
  constexpr double most = 1e15;
  return frames >= 1 ? static_cast<Tick>(std::min(frames, most)) : 1;
}

void Call::run() const {
  Game::current().stayAwake();
  destroy(destroys);
  Component* component = on.get();
  if (!component || component->removed() || component->object().destroyed()) return;
  if (function) {
    guarded(component->type().name, "delayed function", function);
  } else if (!operation.empty()) {
    component->call(operation, argument);
  }
}

// --- Delayed calls ------------------------------------------------------------------------------------------------

namespace {
constexpr auto later = [](const auto& a, const auto& b) {
  return a.due != b.due ? a.due > b.due : a.order > b.order;
};
}  // namespace

void Schedule::add(Tick due, Call call) {
  entries_.push_back({due, order_++, std::move(call)});
  std::ranges::push_heap(entries_, later);
}

void Schedule::cancel(const Component& on, std::string_view operation) {
  const auto gone = std::erase_if(
      entries_, [&](const Entry& entry) { return entry.call.on.get() == &on && entry.call.operation == operation; });
  if (gone) std::ranges::make_heap(entries_, later);
}

namespace {
bool onTheWay(const Call& call) { return call.setOut && call.on && !call.on->object().destroyed(); }
}  // namespace

bool Schedule::lets(const Object& pressed) const {
  return std::ranges::all_of(entries_, [&](const Entry& entry) {
    return !onTheWay(entry.call) || entry.call.wayBack.get() == &pressed;
  });
}

void Schedule::turnBack() {
  const auto gone = std::erase_if(entries_, [](const Entry& entry) { return onTheWay(entry.call); });
  if (gone) std::ranges::make_heap(entries_, later);
}

bool Schedule::awaits(const Component& on) const {
  return std::ranges::any_of(entries_, [&on](const Entry& entry) { return entry.call.on.get() == &on; });
}

void Schedule::run(Tick now) {
  while (!entries_.empty() && entries_.front().due <= now) {
    std::ranges::pop_heap(entries_, later);
    const Call call = std::move(entries_.back().call);
    entries_.pop_back();
    call.run();
  }
}

std::optional<Tick> Schedule::next() const {
  if (entries_.empty()) return std::nullopt;
  return entries_.front().due;
}

// --- Moving objects -----------------------------------------------------------------------------------------------

void Tweens::add(Object& object, Vec2 local, Tick now, Tick frames, Call then) {
  stop(object);
  tweens_.push_back({object, object.place, local, now, frames, std::move(then)});
}

void Tweens::stop(const Object& object) {
  for (Tween& tween : tweens_) {
    if (tween.object.get() == &object) tween.object = {};
  }
}

bool Tweens::moving(const Object& object) const {
  return std::ranges::any_of(tweens_, [&](const Tween& tween) { return tween.object.get() == &object; });
}

void Tweens::changeParent(const Object& object, const Object& parent) {
  const Object& before = *object.parent();
  for (Tween& tween : tweens_) {
    if (tween.object.get() != &object) continue;
    for (Vec2* end : {&tween.from, &tween.to}) {
      *end = parent.toLocal(before.toWorld(*end + before.origin)) - parent.origin;
    }
  }
}

void Tweens::place(Tick now) {
  for (Tween& tween : tweens_) {
    Object* object = tween.object.get();
    if (!object) continue;
    const float part = static_cast<float>(now - tween.start) / static_cast<float>(tween.frames);
    object->place = part < 1 ? tween.from + (tween.to - tween.from) * part : tween.to;
  }
}

void Tweens::run(Tick now) {
  place(now);
  std::vector<Call> arrived;
  std::erase_if(tweens_, [&](Tween& tween) {
    const Object* object = tween.object.get();
    if (!object || object->destroyed()) return true;
    if (now - tween.start < tween.frames) return false;
    arrived.push_back(std::move(tween.then));
    return true;
  });
  for (const Call& call : arrived) call.run();
}

std::optional<Tick> Tweens::next() const {
  std::optional<Tick> next;
  for (const Tween& tween : tweens_) {
    const Tick due = tween.start + tween.frames;
    if (tween.object && (!next || due < *next)) next = due;
  }
  return next;
}
