#include "battle/party.h"

#include "store/bands.h"

bool party::putInBag(std::string_view tag, int count) {
  const auto holds = [](std::string_view what) {
    return [what](int cell) { return store().getString(Key("DiLao_Grid_", cell)) == what; };
  };
  int cell = firstSlot(bagSize(), holds(tag));
  if (cell >= 0) {
    SavedInt("DiLao_GridShuLiang_", cell) += count;
    return true;
  }
  cell = firstSlot(bagSize(), holds(""));
  if (cell < 0) return false;
  SavedText("DiLao_Grid_", cell) = tag;
  SavedInt("DiLao_GridShuLiang_", cell) = count;
  return true;
}
