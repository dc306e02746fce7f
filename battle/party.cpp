#include "battle/party.h"

#include "inventory/warehouse.h"
#include "store/bands.h"

bool party::putInBag(std::string_view tag, int count) {
  const auto holding = [](std::string_view what) {
    return firstSlot(bag::capacity(), [what](int cell) { return dungeon::bagTag(cell) == what; });
  };
  if (const int cell = holding(tag); cell >= 0) {
    dungeon::bagCount(cell) += count;
    return true;
  }
  const int free = holding("");
  if (free < 0) return false;
  dungeon::bagTag(free) = tag;
  dungeon::bagCount(free) = count;
  return true;
}

void party::takeFromBag(int cell, int count) {
  dungeon::bagCount(cell) -= count;
  if (dungeon::bagCount(cell) < 1) dungeon::bagTag(cell) = "";
}
