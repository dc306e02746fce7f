#include "hub/exchange_stock.h"

#include <cstdint>
#include <limits>

#include "data/tables.h"
#include "platform/random.h"
#include "store/account.h"
#include "store/daily.h"
#include "store/record.h"
#include "store/warehouse.h"

namespace {

int drawStock(const exchange::Page& page, std::string_view tag) {
  // One recruitment letter is enough.
  if (tag == "WangLingZhanShiBao" && ItemRecord(tag).owned() > 0) return 0;
  const Record row(tag, records("exchange"));
  return rng().between(row.integer(page.goods, 0), row.integer(page.goods, 1));
}

}  // namespace

std::vector<std::string> exchange::goods(const Page& page) {
  std::vector<std::string> tags;
  for (const std::string_view tag : table("exchange").tags())
    if (Record(tag, records("exchange")).has(page.goods, 0)) tags.emplace_back(tag);
  return tags;
}

exchange::Trade exchange::tradeOf(std::string_view tag) {
  return static_cast<Trade>(ItemRecord(tag).integer("ChuShou"));
}

int exchange::sellingLimit() { return whole(account::talent("DaoMai") + 200.0f); }

void exchange::restock() {
  sellingLeft() = sellingLimit();
  for (const Page& page : pages) {
    const float trader = &page == &pages[0] ? account::talent("CaoPanShou") : 0.0f;
    for (const std::string& tag : goods(page)) {
      priceFactor(tag) = rng().between((1 - trader) * page.cheapest, (1 + trader) * page.dearest);
      stock(page, tag) = drawStock(page, tag);
    }
  }
}

int exchange::price(const Page& page, std::string_view tag) {
  const int base = ItemRecord(tag).integer(page.price);
  const float factor = priceFactor(tag);
  return factor == 0 ? base : partOf(base, factor);
}

int exchange::sellingPrice(const Page& page, int price, int number) {
  return whole(static_cast<float>(int64_t{price} * number) * page.sellingPart);
}

exchange::Answer exchange::buy(const Page& page, std::string_view tag, int number, int price) {
  if (number < 1) return Answer::nothing;
  const int64_t total = int64_t{price} * number;
  SavedInt balance(page.currency);
  if (balance < total) return Answer::noMoney;
  if (stock(page, tag) < number) return Answer::soldOut;
  const ItemRecord item(tag);
  if (item.owned() > std::numeric_limits<int>::max() - number) return Answer::full;
  balance -= static_cast<int>(total);
  item.owned() += number;
  if (item.kind() == "消耗品") consumables::list(tag, 30);
  stock(page, tag) -= number;
  daily::count(daily::trades, number);
  return Answer::done;
}

exchange::Answer exchange::sell(const Page& page, std::string_view tag, int number, int price) {
  if (number < 1) return Answer::nothing;
  if (number > mostToSell()) return Answer::tooMany;
  const ItemRecord item(tag);
  if (item.owned() < number) return Answer::noneOwned;
  SavedInt(page.currency) += sellingPrice(page, price, number);
  item.owned() -= number;
  if (page.currency != money::medals) stock(page, tag) += number;
  daily::count(daily::trades, number);
  sellingLeft() -= number;
  return Answer::done;
}
