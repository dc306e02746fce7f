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

bool listens(const Object& object) {
  return std::ranges::any_of(object.components(),
                             [](const auto& component) { return component->type().contacts && component->enabled; });
}

}  // namespace

bool Contacts::run() {
  struct Entry {
    BoxCollider* collider;
    bool listens;
  };
  const std::vector<Component*>& all = Game::current().world.ofType(typeOf<BoxCollider>());
  std::vector<Entry> entries;
  entries.reserve(all.size());
  for (Component* component : all) {
    auto& collider = static_cast<BoxCollider&>(*component);
    if (collider.enabled && collider.object().active()) entries.push_back({&collider, listens(collider.object())});
  }
  std::vector<Box> boxes;
  if (std::ranges::any_of(entries, &Entry::listens))
    for (const Entry& entry : entries) boxes.push_back(entry.collider->box());
  const bool moved = boxes != boxes_;

  std::vector<Pair> touching;
  std::vector<std::pair<Pair, std::pair<Ref<BoxCollider>, Ref<BoxCollider>>>> entered;
  for (size_t at = 0; at < boxes.size(); ++at) {
    if (!entries[at].listens) continue;
    for (size_t other = 0; other < boxes.size(); ++other) {
      if (other == at || (entries[other].listens && other < at)) continue;  // two that listen are compared once
      if (!touch(boxes[at], boxes[other])) continue;
      const BoxCollider& first = *entries[std::min(at, other)].collider;
      const BoxCollider& second = *entries[std::max(at, other)].collider;
      if (&first.object() == &second.object()) continue;
      const Pair pair{first.order(), second.order()};
      touching.push_back(pair);
      if (!std::ranges::binary_search(touching_, pair)) entered.push_back({pair, {first, second}});
    }
  }
  std::ranges::sort(touching);
  touching_ = std::move(touching);
  boxes_ = std::move(boxes);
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
  return moved;
}

COMPONENT(BoxCollider, size, offset, enabled)
