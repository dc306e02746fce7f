#include "platform/random.h"

// xoroshiro128+, seeded by SplitMix64. The distributions of the standard library differ from compiler to compiler, and a
// seed has to give the same game with each.

void Random::reseed(uint64_t seed) {
  // Spread the seed over the whole state, so that neighbouring seeds give unlike rows.
  for (uint64_t& word : state_) {
    seed += 0x9e3779b97f4a7c15u;
    uint64_t mixed = seed;
    mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9u;
    mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111ebu;
    word = mixed ^ (mixed >> 31);
  }
}

Random Random::steady(double part) {
  Random same;
  same.steady_ = true;
  same.state_[0] = static_cast<uint64_t>(part * 18446744073709549568.0);  // a half falls to the lower side
  return same;
}

uint64_t Random::next() {
  if (steady_) return state_[0];
  const uint64_t a = state_[0];
  uint64_t b = state_[1];
  const uint64_t result = a + b;
  b ^= a;
  state_[0] = ((a << 24) | (a >> 40)) ^ b ^ (b << 16);
  state_[1] = (b << 37) | (b >> 27);
  return result;
}

int Random::between(int a, int b) {
  if (b <= a) return a;
  const uint64_t count = static_cast<uint64_t>(static_cast<int64_t>(b) - a) + 1;
  return static_cast<int>(a + static_cast<int64_t>(((next() >> 32) * count) >> 32));
}

int Random::below(int a, int b) { return b <= a ? a : between(a, b - 1); }

float Random::between(float a, float b) {
  if (!(b > a)) return a;
  const double part = static_cast<double>(next() >> 40) / 16777215.0;
  const float value = static_cast<float>(a + (static_cast<double>(b) - a) * part);
  return value > b ? b : value;
}
