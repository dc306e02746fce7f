#include "store/account.h"

#include <cmath>

int account::experienceFor(int level) {
  const float base = std::pow(static_cast<float>(level), 3.0f) + static_cast<float>(5 * level);
  return whole(0.15f * base) + 300;
}

void account::gain(int more) {
  int held = saturatingAdd(experience(), more);
  while (level() < highestLevel && held >= experienceFor(level())) {
    held -= experienceFor(level());
    level() += 1;
  }
  experience() = held;
}
