// What the shops of a campaign have on their shelves, and what it costs. A new stock comes each day; another one costs a
// point, of which there are few a day.
#pragma once

#include <algorithm>

#include "data/pool.h"
#include "store/account.h"
#include "store/cost.h"
#include "store/piece.h"
#include "store/saved.h"

// Pieces of gear, for the level of the legion.
namespace equipmentStock {
inline constexpr int lines = 18;
inline SavedInt soldOut(int line) { return SavedInt("WuPinLanGouMai_", line); }
inline SavedInt points() { return SavedInt("ZhuangBeiDian_ShuaXinDian"); }
inline int mostPoints() { return account::talentLevel("ZhuangBeiDianKuoZhang") + 1; }
// The shelves are longer with each city.
inline int shown() { return std::clamp(3 * SavedInt("ZhuangBeiDian_DengJi") + 5, 5, lines); }
// How well the smiths have been trained to work: what is drawn stays below both.
struct Craft {
  int refinement, stars;
};
Craft craft();
// How many traits a piece gets by how well it is made.
int traitsFor(int refinement);
int priceOf(const Piece& piece);
void redraw();
bool redrawForPoint();  // false when no point is left
Purchase buy(int line);  // into the warehouse
}  // namespace equipmentStock

// Potions, bombs and materials.
namespace itemStock {
inline constexpr int lines = 27;
inline SavedText item(int line) { return SavedText("DaoJuWuPinLan_", line); }
inline SavedInt soldOut(int line) { return SavedInt("DaoJuWuPinLanGouMai_", line); }
inline SavedInt points() { return SavedInt("DaoJuDian_ShuaXinDian"); }
inline int mostPoints() { return account::talentLevel("DaoJuDianKuoZhang") + 1; }
inline int shown() { return std::clamp(5 * SavedInt("DaoJuDian_DengJi") + 7, 7, lines); }
int priceOf(std::string_view item);
// What the shop takes back, and what it pays for it.
inline const TagPool takenBack{"DaoJuDian_ChuShou"};
int paidFor(std::string_view item);
void redraw();
bool redrawForPoint();
Purchase buy(int line);
bool sell(std::string_view item);  // one of them; false when there is none, or the shop does not take it
}  // namespace itemStock
