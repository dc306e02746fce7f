// What the shops of a campaign have on their shelves. A new stock comes each day; another one costs a point, of which
// there are few a day.
#pragma once

#include "store/piece.h"
#include "store/saved.h"

// Pieces of gear, for the level of the legion.
namespace equipmentStock {
inline constexpr int lines = 18;
inline SavedInt soldOut(int line) { return SavedInt("WuPinLanGouMai_", line); }
inline SavedInt points() { return SavedInt("ZhuangBeiDian_ShuaXinDian"); }
// How well the smiths have been trained to work: what is drawn stays below both.
struct Craft {
  int refinement, stars;
};
Craft craft();
// How many traits a piece gets by how well it is made.
int traitsFor(int refinement);
void redraw();
}  // namespace equipmentStock

// Potions, bombs and materials.
namespace itemStock {
inline constexpr int lines = 27;
inline SavedText item(int line) { return SavedText("DaoJuWuPinLan_", line); }
inline SavedInt soldOut(int line) { return SavedInt("DaoJuWuPinLanGouMai_", line); }
inline SavedInt points() { return SavedInt("DaoJuDian_ShuaXinDian"); }
void redraw();
}  // namespace itemStock
