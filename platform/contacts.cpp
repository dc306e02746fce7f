#include "platform/contacts.h"

#include <algorithm>
#include <cmath>

#include "platform/game.h"
#include "platform/guard.h"
#include "platform/object.h"

BoxCollider::Box BoxCollider::box() const {
  const Object& own = object();
  const Vec2 scale = own.worldScale();
  const Vec2 full = (size == Vec2{} ? own.size : size) * scale;
  return {own.toWorld(offset), {std::abs(full.x) / 2, std::abs(full.y) / 2}, own.worldTurn()};
}

bool BoxCollider::contains(Vec2 world) const {
  const Box own = box();
  const Vec2 local = turned(world - own.middle, -own.turn);
  return std::abs(local.x) <= own.half.x && std::abs(local.y) <= own.half.y;
}

namespace {

using Box = BoxCollider::Box;

// How far a box reaches along a direction.
float reach(const Box& box, Vec2 direction) {
  const Vec2 local = turned(direction, -box.turn);
  return std::abs(local.x) * box.half.x + std::abs(local.y) * box.half.y;
}

bool apart(const Box& a, const Box& b, Vec2 direction) {
  const Vec2 way = b.middle - a.middle;
  // Boxes that only share an edge do not touch, even when the edge comes out of a rounded sum.
  return std::abs(way.x * direction.x + way.y * direction.y) >= reach(a, direction) + reach(b, direction) - 0.001f;
}

bool touch(const Box& a, const Box& b) {
  if (a.turn == 0 && b.turn == 0) {
    return std::abs(a.middle.x - b.middle.x) < a.half.x + b.half.x - 0.001f &&
           std::abs(a.middle.y - b.middle.y) < a.half.y + b.half.y - 0.001f;
  }
  for (const Box* box : {&a, &b}) {
    if (apart(a, b, turned({1, 0}, box->turn)) || apart(a, b, turned({0, 1}, box->turn))) return false;
  }
  return true;
}

void tell(Object& object, Object& other) {
  std::vector<Ref<Component>> listeners;
  for (const auto& component : object.components()) {
    if (component->type().contacts && component->enabled) listeners.emplace_back(*component);
  }
  for (const Ref<Component>& listener : listeners) {
    if (listener->removed()) continue;
    guarded(listener->type().name, "onContact", [&] { listener->onContact(other); });
  }
}

}  // namespace

bool Contacts::run() {
  struct Entry {
    BoxCollider* collider;
    Box box;
    uint64_t id;
    bool moved;
  };
  const std::vector<Component*>& all = Game::current().world.ofType(typeOf<BoxCollider>());
  std::vector<Entry> entries;
  entries.reserve(all.size());
  std::vector<size_t> moved;
  for (Component* component : all) {
    auto& collider = static_cast<BoxCollider&>(*component);
    if (!collider.enabled || !collider.object().active()) {
      collider.seen_ = 0;
      continue;
    }
    const Box box = collider.box();
    const bool changed = collider.seen_ != collider.order() || !(box == collider.last_);
    collider.seen_ = collider.order();
    collider.last_ = box;
    if (changed) moved.push_back(entries.size());
    entries.push_back({&collider, box, collider.order(), changed});
  }

  // Pairs that touched before stay as they are unless one of them moved or went away.
  std::vector<Pair> touching;
  const auto resting = [&](uint64_t id) {
    const auto found = std::ranges::lower_bound(entries, id, {}, &Entry::id);
    return found != entries.end() && found->id == id && !found->moved;
  };
  for (const Pair& pair : touching_) {
    if (resting(pair.first) && resting(pair.second)) touching.push_back(pair);
  }
  std::vector<std::pair<Pair, std::pair<Ref<BoxCollider>, Ref<BoxCollider>>>> entered;
  for (const size_t at : moved) {
    for (size_t other = 0; other < entries.size(); ++other) {
      if (other == at || (entries[other].moved && other < at)) continue;  // two that moved are compared once
      if (!touch(entries[at].box, entries[other].box)) continue;
      const Entry& first = entries[std::min(at, other)];
      const Entry& second = entries[std::max(at, other)];
      if (&first.collider->object() == &second.collider->object()) continue;
      const Pair pair{first.id, second.id};
      touching.push_back(pair);
      if (!std::ranges::binary_search(touching_, pair)) entered.push_back({pair, {*first.collider, *second.collider}});
    }
  }
  std::ranges::sort(touching);
  touching_ = std::move(touching);
  std::ranges::sort(entered, {}, [](const auto& entry) { return entry.first; });

  // All are told, even when an earlier one destroyed an object; a collider that was taken off or switched off is not.
  for (const auto& [pair, colliders] : entered) {
    const auto& [first, second] = colliders;
    const auto gone = [](const Ref<BoxCollider>& collider) { return collider->removed() || !collider->enabled; };
    if (gone(first) || gone(second)) continue;
    tell(first->object(), second->object());
    if (gone(first) || gone(second)) continue;
    tell(second->object(), first->object());
  }
  return !moved.empty();
}

COMPONENT(BoxCollider, size, offset, enabled)
