#include "dungeon/shop/stock.h"

#include <algorithm>

#include "platform/random.h"
#include "store/account.h"
#include "store/bands.h"
#include "store/catalogue.h"
#include "store/record.h"
#include "store/warehouse.h"

namespace dungeon {
namespace {

struct Shelf {
  int upTo;  // floor
  TagPool goods;
};
const Shelf gearByFloor[] = {{1, TagPool("DiLao_ZhuangBei_0")},
                             {4, TagPool("DiLao_ZhuangBei_1")},
                             {7, TagPool("DiLao_ZhuangBei_2")},
                             {0, TagPool("DiLao_ZhuangBei_3")}};
const Shelf itemsByFloor[] = {
    {2, TagPool("DiLao_DaoJu_0")}, {6, TagPool("DiLao_DaoJu_1")}, {0, TagPool("DiLao_DaoJu_2")}};

// How far a piece of each grade is refined, how many traits it has, and how many times its worth it costs. In the bag,
// 70, 90, 100, 120 and 135 belong to the grade below (inventory/quality.h). The last one is epic, and made like a piece
// that is found.
struct Grade {
  int leastRefined, mostRefined, traits;
  float price;
};
constexpr Grade grades[] = {{50, 69, 0, 0.5f},   {71, 89, 1, 0.7f},   {91, 99, 2, 0.9f}, {101, 119, 3, 1.1f},
                            {121, 134, 4, 1.3f}, {136, 149, 4, 1.5f}, {80, 129, 4, 2}};
constexpr int epic = 6;

float drawDiscount() {
  const int luck = rng().below(0, 100);
  const float cut = account::talent("ZheKouQuan");
  return luck <= whole(cut * 100) ? rng().between(0.01f, cut + 0.1f) : 0;
}

int moreLines() { return account::talentLevel("DaoJuDianKuoZhang"); }

// Before the discount. Items are dearer the deeper the floor.
float fullPrice(const Offer& offer) {
  const auto gold = static_cast<float>(Record(offer.tag()).integer("GOLD"));
  if (offer.shop == shops::items) return gold * (static_cast<float>(floor()) * 0.2f + 1);
  return gold * grades[std::clamp(dungeonShopLine(offer.line).read().grade, 0, epic)].price;
}

bool isTool(const ItemRecord& item) { return item.kind() == "工具"; }

bool take(const Offer& offer) {
  if (offer.shop == shops::gear) return bag::add(dungeonShopLine(offer.line).read());
  const ItemRecord item(offer.tag());
  if (!isTool(item)) return bag::add(item.tag(), 1);
  item.owned() += 1;
  return true;
}

}  // namespace

void stockGear() {
  const int lines = rng().between(10, 14) + moreLines();
  const TagPool& goods = bandOf(gearByFloor, floor()).goods;
  int epics = rng().between(0, 2);
  for (int line = 0; line < shopLines; ++line) {
    const Offer offer{shops::gear, line};
    if (line >= lines) {
      offer.tag() = "";
      continue;
    }
    const bool rare = epics > 0 && account::talentLevel("HeiShiJunHuo") >= 1;
    epics -= rare;
    Piece piece(rare ? GuDingShuJuHuoQu::SuiJiShiShiZhuangBeiHuoQu() : rng().pick(goods));
    piece.grade = rare ? epic : rng().below(0, epic);
    const Grade& grade = grades[piece.grade];
    piece.refine = rng().between(grade.leastRefined, grade.mostRefined);
    for (int k = 0; k < grade.traits; ++k)
      piece.traits[static_cast<size_t>(k)] = GuDingShuJuHuoQu::SuiJiCiTiaoTagHuoQu();
    dungeonShopLine(line).write(piece);
    offer.left() = 1;
    offer.discount() = drawDiscount();
  }
}

void stockItems() {
  const int lines = rng().between(5, 7) + floor() + moreLines();
  const TagPool& goods = bandOf(itemsByFloor, floor()).goods;
  for (int line = 0; line < shopLines; ++line) {
    const Offer offer{shops::items, line};
    offer.tag() = line < lines ? rng().pick(goods) : "";
    if (line >= lines) continue;
    offer.left() = offer.tag() == "GanLiang" ? rng().between(2, 4) : rng().between(1, 2);
    offer.discount() = drawDiscount();
  }
}

int priceOf(const Offer& offer) {
  return whole(static_cast<float>(whole(fullPrice(offer))) * (1 - offer.discount()));
}

int owned(std::string_view tag) {
  const ItemRecord item(tag);
  if (isTool(item)) return item.owned();
  const int cell = firstSlot(bag::capacity(), [tag](int each) { return bagTag(each) == tag; });
  return cell < 0 ? 0 : int{bagCount(cell)};
}

Purchase buy(const Offer& offer) {
  if (offer.left() < 1) return Purchase::soldOut;
  const Cost price = Cost().add(money::dungeonCoins, priceOf(offer));
  if (!price.canPay()) return Purchase::noFunds;
  if (!take(offer)) return Purchase::noRoom;
  price.pay();
  offer.left() -= 1;
  return Purchase::done;
}

}  // namespace dungeon
