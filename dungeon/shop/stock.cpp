#include "dungeon/shop/stock.h"

#include "platform/random.h"
#include "store/account.h"
#include "store/bands.h"
#include "store/catalogue.h"
#include "store/dungeon.h"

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

// How far a piece of each grade is refined, and how many traits it has. The last one is epic, like a piece that is
// found.
struct Grade {
  int leastRefined, mostRefined, traits;
};
constexpr Grade grades[] = {{50, 69, 0},   {70, 89, 1},   {90, 99, 2}, {100, 119, 3},
                            {120, 134, 4}, {135, 149, 4}, {80, 129, 4}};
constexpr int epic = 6;

float drawDiscount() {
  const int luck = rng().below(0, 100);
  const float cut = account::talent("ZheKouQuan");
  return luck <= whole(cut * 100) ? rng().between(0.01f, cut + 0.1f) : 0;
}

int moreLines() { return SavedInt("DaoJuDianKuoZhang_Lv"); }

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
    const bool rare = epics > 0 && SavedInt("HeiShiJunHuo_Lv") >= 1;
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

}  // namespace dungeon
