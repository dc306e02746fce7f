// For tests that play by chance, one game for each seed.
#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <string>

// Plays so many games, with seeds 1, 2, ...; an eighth of them where sanitizers make them ten times as slow. Stops at a
// failure, which names its seed.
// In the environment, TEST_SEED plays that game alone, and TEST_SECONDS goes on for that long, from TEST_SEED or 1.
template <class Play>
void playSeeds(uint64_t games, const Play& play) {
#if defined(__SANITIZE_ADDRESS__)
  games = (games + 7) / 8;
#endif
  const char* first = std::getenv("TEST_SEED");
  const char* asked = std::getenv("TEST_SECONDS");
  if (first) games = 1;
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(asked ? std::atoi(asked) : 0);
  uint64_t seed = first ? std::strtoull(first, nullptr, 10) : 1;
  for (uint64_t played = 0; asked ? std::chrono::steady_clock::now() < end : played < games; ++played, ++seed) {
    SCOPED_TRACE("TEST_SEED=" + std::to_string(seed));
    play(seed);
    if (testing::Test::HasFailure()) return;
  }
}
