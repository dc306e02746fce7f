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

 private:
  friend class Contacts;
  Box last_;
  uint64_t seen_ = 0;  // its order when `last_` was written: a clone is a new one
};

// Finds which boxes begin to touch. Each pair is told once per entering, in the order of creation.
class Contacts {
 public:
  // True when something that can be touched moved, so that the next frame matters.
  bool run();

 private:
  struct Pair {
    uint64_t first, second;
    friend auto operator<=>(const Pair&, const Pair&) = default;
  };
  std::vector<Pair> touching_;  // sorted
};
