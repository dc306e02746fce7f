// Boxes that can be touched, by one another and by the pointer.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "platform/component.h"

// Makes an object touchable. The box stands around the object's middle and turns with it.
class BoxCollider : public Component {
 public:
  Vec2 size;  // 0 means the object's own size
  Vec2 offset;

  struct Box {
    Vec2 middle, half;
    float turn = 0;
    friend bool operator==(const Box&, const Box&) = default;
  };
  Box box() const;  // in the world
  bool contains(Vec2 world) const;
};

// Finds which boxes begin to touch, where one of the two objects listens: has an onContact. Each pair is told once per
// entering, in the order of creation.
class Contacts {
 public:
  // True when something moved, and somebody listens: the next frame matters.
  bool run();
  bool listened() const { return !boxes_.empty(); }

 private:
  struct Pair {
    uint64_t first, second;
    friend auto operator<=>(const Pair&, const Pair&) = default;
  };
  std::vector<Pair> touching_;           // sorted
  std::vector<BoxCollider::Box> boxes_;  // as they stood; none while nobody listens
};
