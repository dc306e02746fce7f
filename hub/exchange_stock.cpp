#include "hub/exchange_stock.h"

#include "data/tables.h"
#include "platform/random.h"
#include "store/account.h"
#include "store/record.h"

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
    if (records("exchange").has(Key(tag, "_", page.goods, "_0"))) tags.emplace_back(tag);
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
