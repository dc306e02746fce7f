// For tests that play by chance, one game for each seed.
#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <string>

// Plays with seed 1, 2, ... up to the last one, or until the seconds are over; stops at a failure, which names its seed.
// TEST_SEED in the environment starts with another seed; TEST_SECONDS plays for that long, whatever the seed.
template <class Play>
void playSeeds(uint64_t last, int seconds, const Play& play) {
  const char* first = std::getenv("TEST_SEED");
  const char* asked = std::getenv("TEST_SECONDS");
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(asked ? std::atoi(asked) : seconds);
  for (uint64_t seed = first ? std::strtoull(first, nullptr, 10) : 1;; ++seed) {
    SCOPED_TRACE("TEST_SEED=" + std::to_string(seed));
    play(seed);
    if (testing::Test::HasFailure() || (!asked && seed >= last) || std::chrono::steady_clock::now() >= end) return;
  }
}
