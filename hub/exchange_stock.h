// What the exchange of the town has to sell, and its deals. data/exchange.tsv lists the goods of its three pages.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "store/cost.h"
#include "store/saved.h"

namespace exchange {

// One page for each currency.
struct Page {
  std::string_view currency;
  std::string_view price;     // field of an item's record
  std::string_view stock;     // field of the save for what is left of it
  std::string_view goods;     // column of the table
  float cheapest, dearest;    // what a price is multiplied with: drawn anew for each stock
  float sellingPart;          // what the player gets of a price
};
inline constexpr std::array<Page, 3> pages = {{
    {money::gold, "GOLD", "JinBiGouMaiShuLiang", "gold", 0.75f, 1.5f, 0.65f},
    {money::coupons, "GOLDA", "DianQuanGouMaiShuLiang", "coupons", 1.0f, 1.5f, 0.3f},
    {money::medals, "GOLDB", "MaoXianXunZhangGouMaiShuLiang", "medals", 1.0f, 2.0f, 0.1f},
}};

// The tags on a page, in order.
std::vector<std::string> goods(const Page& page);
inline SavedInt stock(const Page& page, std::string_view tag) { return SavedInt(tag, "_", page.stock); }
// One for each item, whatever the page; 0 = not drawn yet.
inline SavedFloat priceFactor(std::string_view tag) { return SavedFloat(tag, "_JiaGeFuDong"); }

// What the exchange does with an item at all.
enum Trade { both, onlyBuying, onlySelling };
Trade tradeOf(std::string_view tag);

// How many units the player may sell until the next stock. A talent raises it.
int sellingLimit();
inline SavedInt sellingLeft() { return SavedInt("ShangChengKeChuShouShuLiang"); }
inline int mostToSell() { return sellingLeft() - 1; }  // the last one always stays

// New goods, new prices, and the player may sell again.
void restock();

// Of one unit on a page.
int price(const Page& page, std::string_view tag);
// What the player gets for so many units of this price.
int sellingPrice(const Page& page, int price, int number = 1);

enum class Answer { done, nothing, noMoney, soldOut, full, noneOwned, tooMany };
// For the price that the player was shown.
Answer buy(const Page& page, std::string_view tag, int number, int price);
Answer sell(const Page& page, std::string_view tag, int number, int price);

}  // namespace exchange
