// Small helpers for numbered slots and for values that depend on a level, a floor or a difficulty.
#pragma once

#include <climits>
#include <initializer_list>
#include <span>

#include "platform/random.h"

// The lowest slot from 0 to count - 1 that passes the test; -1 when none does.
template <class Test>
int firstSlot(int count, Test test) {
  for (int slot = 0; slot < count; ++slot)
    if (test(slot)) return slot;
  return -1;
}

// The first row whose `upTo` is not below the value. The last row of every list is open upwards.
template <class Rows>
const auto& bandOf(const Rows& rows, int value) {
  auto row = std::begin(rows);
  while (value > row->upTo && std::next(row) != std::end(rows)) ++row;
  return *row;
}

// One band of a ladder of tiers: `tier` always, or in `percent` of 100 draws and else `other`.
struct TierBand {
  int upTo;
  int tier;
  int percent = 100;
  int other = 0;
};

// The tier for a level or floor; draws at most once.
inline int drawTier(std::span<const TierBand> bands, int level) {
  const TierBand& band = bandOf(bands, level);
  return band.percent >= 100 || chance(band.percent) ? band.tier : band.other;
}
