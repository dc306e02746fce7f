// The source of chance. Rules draw from the game's one seeded source, in a fixed order; looks and sounds have their own.
#pragma once

#include <cstddef>
#include <cstdint>

class Random {
 public:
  explicit Random(uint64_t seed = 1) { reseed(seed); }
  // Chance taken out: each draw lies at this part of what it could be. In the middle, the likelier thing happens.
  static Random steady(double part = 0.5);
  void reseed(uint64_t seed);

  // A whole number from a to b, both included; a when b is not above it.
  int between(int a, int b);
  // A whole number from a to b - 1; a when nothing else is left.
  int below(int a, int b);
  // A number from a to b, both included.
  float between(float a, float b);

  // One entry of a list, or the list's missing value when it is empty.
  template <class List>
  typename List::value_type pick(const List& list) {
    if (list.empty()) return {};
    return list[static_cast<size_t>(below(0, static_cast<int>(list.size())))];
  }
  // The same, and the list loses the entry.
  template <class List>
  typename List::value_type take(List& list) {
    if (list.empty()) return {};
    const auto drawn = list.begin() + below(0, static_cast<int>(list.size()));
    auto entry = *drawn;
    list.erase(drawn);
    return entry;
  }

 private:
  uint64_t next();
  uint64_t state_[2];
  bool steady_ = false;
};

// The current game's source of chance for rules.
Random& rng();
// Whether something happens that does so in so many of 100 cases.
inline bool chance(int percent) { return rng().below(0, 100) < percent; }
