#include "store/warehouse.h"

#include "platform/numbers.h"
#include "platform/random.h"
#include "store/account.h"
#include "store/bands.h"
#include "store/catalogue.h"
#include "store/dungeon.h"
#include "store/record.h"

namespace {
bool put(const Piece& piece, Place (*place)(int), int cell) {
  if (cell >= 0) place(cell).write(piece);
  return cell >= 0;
}
}  // namespace

bool warehouse::add(const Piece& piece) { return put(piece, warehouseCell, freeCell()); }

// Who unlearns the talent during a run keeps the cells in which something lies.
int bag::capacity() {
  const int room = whole(account::talent("DiLaoCangKu")) + 30;
  int cells = dungeon::allBagCells;
  while (cells > room && dungeon::bagTag(cells - 1).empty()) --cells;
  return cells;
}

bool bag::add(const Piece& piece) { return put(piece, bagCell, freeCell()); }

bool bag::add(std::string_view tag, int count) {
  const auto holding = [](std::string_view what) {
    return firstSlot(capacity(), [what](int cell) { return dungeon::bagTag(cell) == what; });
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

void bag::take(int cell, int count) {
  dungeon::bagCount(cell) -= count;
  if (dungeon::bagCount(cell) < 1) dungeon::bagTag(cell) = "";
}

bool books::add(int id, std::string_view bookKind) {
  const int same = firstSlot(slots, [&](int slot) { return skill(slot) == id && kind(slot) == bookKind; });
  if (same >= 0) {
    count(same) += 1;
    return true;
  }
  const int free = firstSlot(slots, [](int slot) { return skill(slot) == 0; });
  if (free < 0) return false;
  skill(free) = id;
  kind(free) = bookKind;
  count(free) = 1;
  return true;
}

void consumables::list(std::string_view tag, int among) {
  if (firstSlot(among, [tag](int slot) { return listed(slot) == tag; }) >= 0) return;
  const int free = firstSlot(among, [](int slot) { return listed(slot).empty(); });
  if (free >= 0) listed(free) = tag;
}

void consumables::spend(std::string_view tag, int number) {
  const SavedInt owned = ItemRecord(tag).owned();
  owned -= number;
  if (owned > 0) return;
  const int slot = firstSlot(slots, [tag](int each) { return listed(each) == tag; });
  if (slot >= 0) listed(slot) = "";
}

std::vector<std::string> heirlooms::all() {
  std::vector<std::string> tags = GuDingShuJuHuoQu::ZhuangBeiTags;
  if (constexpr const char* staff = "SiShenZhiZhang"; owned(staff)) tags.emplace_back(staff);
  return tags;
}

void heirlooms::rollFirstRefinements() {
  for (const std::string& tag : all()) {
    const SavedInt refine(tag, "_JingLian");
    if (refine == 0) refine = rng().between(85, 99);
  }
}
