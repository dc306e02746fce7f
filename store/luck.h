// While it exists, chance begins at this seed; afterwards the game's own goes on as if nothing had been drawn. So an
// offer stays what it was, however often it is looked at, and also when the game was closed meanwhile.
#pragma once

#include "platform/random.h"

class OwnLuck {
 public:
  explicit OwnLuck(uint64_t seed) { rng().reseed(seed); }
  ~OwnLuck() { rng() = before_; }
  OwnLuck(const OwnLuck&) = delete;

 private:
  const Random before_ = rng();
};
