// Pieces of gear and their places, what they are worth, costs.
#include <gtest/gtest.h>

#include "platform/game.h"
#include "store/cost.h"
#include "store/formulas.h"
#include "store/piece.h"
#include "store/saved.h"

namespace {

Piece sample(std::string_view tag) {
  Piece piece(tag, 95, 3);
  piece.traits = {12, -5, 0, 329};
  piece.reforged = 2;
  piece.newTrait = 101;
  for (size_t k = 0; k < piece.growth.size(); ++k) piece.growth[k] = static_cast<int>(k) + 1;
  return piece;
}

void gear(const std::string& tag, const std::string& quality, int base) {
  store().setString(tag + "_QUALITY", quality);
  for (const char* field : {"ATK", "INT", "DEF", "MAC", "CS", "HP", "MP", "MOVE"})
    store().setInt(tag + "_" + field, base);
}

}  // namespace

TEST(Places, NameTheirKeysAsTheSaveDoes) {
  const struct {
    Place place;
    std::vector<const char*> keys;  // tag, refinement, trait 3, growth of ATK, stars
  } cases[] = {
      {warehouseCell(7), {"Grid_7", "Grid_7_JingLian", "7_TeXing3", "7_ATK_ZengZhang", "Grid_7_QiangHua"}},
      {heroGear("JueSeWuQi", 4),
       {"JueSeWuQi_4", "JueSeWuQiJingLian_4", "JueSeWuQi_4_TeXing3", "JueSeWuQi_4_ATK", "JueSeWuQiQiangHua_4"}},
      {bagCell(30), {"DiLao_Grid_30", "DiLao_Grid_30_JingLian", "DiLao_TeXing3_30", "30_ATK_ZengZhang"}},
      {memberGear("JueSeHuJia", 2),
       {"DiLao_JueSeHuJia_2", "DiLao_JueSeHuJiaJingLian_2", "DiLao_JueSeHuJiaTeXing3_2", "JueSeHuJia_2_ATK"}},
      {shopLine(17), {"WuPinLan_17", "WuPinLanJingLian_17", "WuPinLanTeXing3_17", nullptr, "WuPinLanQiangHua_17"}},
      {dungeonShopLine(5),
       {"DiLao_ZhuangBeiShangDian_NameTag_5", "DiLao_ZhuangBeiShangDian_JingLian_5",
        "DiLao_ZhuangBeiShangDian_TeXing3_5"}},
      {accountCopy("AWM-550"), {nullptr, "AWM-550_JingLian", "AWM-550_TeXing3"}},
  };
  for (const auto& [place, keys] : cases) {
    Game game;
    place.write(sample("AWM-550"));
    const int numbers[] = {0, 95, 329, 1, 3};
    for (size_t k = 0; k < keys.size(); ++k) {
      if (!keys[k]) continue;
      EXPECT_TRUE(k == 0 ? SavedText(keys[k]) == "AWM-550" : SavedInt(keys[k]) == numbers[k]) << keys[k];
    }
    EXPECT_EQ(place.tag(), "AWM-550");
  }
}

TEST(Places, APieceKeepsEverythingOnItsWay) {
  Game game;
  const Place cell = warehouseCell(3);
  const Place weapon = heroGear("JueSeWuQi", 0);
  cell.write(sample("YinJian"));
  weapon.write(Piece("GangJian", 80));
  swapPieces(cell, weapon);
  EXPECT_EQ(weapon.read(), sample("YinJian"));
  EXPECT_EQ(cell.read(), Piece("GangJian", 80));

  EXPECT_EQ(firstFree(warehouseCell, 4), 0);
  movePiece(weapon, warehouseCell(0));
  EXPECT_EQ(warehouseCell(0).read(), sample("YinJian"));
  EXPECT_EQ(weapon.read(), Piece());
  movePiece(cell, cell);
  EXPECT_EQ(cell.tag(), "GangJian");
  warehouseCell(1).write(Piece("A"));
  EXPECT_EQ(firstFree(warehouseCell, 2), -1);
  EXPECT_EQ(firstFree(warehouseCell, 0), -1);
}

TEST(Formulas, GearIsWorthItsRefinementAndEnhancement) {
  Game game;
  const struct {
    const char* quality;
    int base, stars;
    float refine;
    int attack, critical;
  } cases[] = {
      {"稀有", 7, 0, 95, 6, 6},        {"传承", 100, 3, 100, 175, 100}, {"稀有", 100, 3, 100, 115, 100},
      {"普通", 100, 1, 100, 104, 100}, {"史诗", 10, 5, 120, 27, 12},    {"普通", 10, 5, 120, 15, 12},
      {"", -3, 0, 95, -2, -2},
  };
  for (const auto& [quality, base, stars, refine, attack, critical] : cases) {
    gear("X", quality, base);
    const std::array<int, 8> numbers = YuZhiShuju::ZhuangBeiShuZhiZhuanHuan("X", stars, refine);
    EXPECT_EQ(numbers[0], attack) << quality << base;
    EXPECT_EQ(numbers[4], critical) << quality << base;
    EXPECT_EQ(numbers[7], base);
  }
  EXPECT_EQ(YuZhiShuju::ZhuangBeiShuZhiZhuanHuan("", 5, 100), (std::array<int, 8>{}));
}

TEST(Formulas, AHeroWearsThreePiecesAndTheirGrowth) {
  Game game;
  gear("W", "普通", 10);
  gear("B", "传承", 20);
  Piece worn = sample("");
  heroGear("JueSeWuQi", 2).write(worn);
  heroGear("JueSeShiPin", 2).write(worn);
  const auto sum = [](int slot) {
    return YuZhiShuju::ZhuangBeiShuZhiZhuanHuan_QuanZhuangBei(slot, "W", 0, 100, "B", 2, 50, "", 0, 0);
  };
  // 10 + 1.5 * 20 / 2 and twice the growth; no BJSD (18), MOVE without growth.
  EXPECT_EQ(sum(2), (std::array<int, 19>{27, 29, 31, 33, 30, 37, 39, 30, 16, 18, 20, 22, 24, 26, 28, 30, 32, 34, 38}));
  EXPECT_EQ(sum(999), (std::array<int, 19>{25, 25, 25, 25, 20, 25, 25, 30}));
}

TEST(Formulas, TheTransferMovesEverythingButTheTagAndBJSD) {
  Game game;
  const Place cell = warehouseCell(5);
  const Place slot = heroGear("JueSeHuJia", 1);
  cell.write(sample("A"));
  YuZhiShuju::ZhuangBeiEWaiShuXingTiHuan(5, 1, "JueSeHuJia", "装备到角色");
  Piece expected = sample("");
  expected.growth[growthIndex("BJSD")] = 0;
  EXPECT_EQ(slot.read(), expected);
  EXPECT_EQ(cell.read(), Piece("A"));
  YuZhiShuju::ZhuangBeiEWaiShuXingTiHuan(5, 1, "JueSeHuJia", "卸下装备");
  expected.tag = "A";
  EXPECT_EQ(cell.read(), expected);
  EXPECT_EQ(slot.read(), Piece());
  YuZhiShuju::ZhuangBeiEWaiShuXingTiHuan(5, 1, "JueSeHuJia", "?");
  EXPECT_EQ(cell.read(), expected);
  YuZhiShuju::ZhuangBeiEWaiShuXingTiHuan(5, 1, "JueSeHuJia", "出售");
  EXPECT_EQ(cell.read(), Piece("A"));
}

TEST(Cost, IsPaidWholeOrNotAtAll) {
  Game game;
  Cost cost;
  cost.add(money::gold, 100).item("KuangShi", 3).item("KuangShi", 2).item("", 0);
  SavedInt gold(money::gold);
  SavedInt ore("KuangShi_DURGQUANTITY");
  gold = 100;
  ore = 4;
  EXPECT_FALSE(cost.pay());
  ASSERT_EQ(cost.missing().size(), 1u);
  EXPECT_EQ(cost.missing()[0].key, "KuangShi_DURGQUANTITY");
  EXPECT_EQ(cost.missing()[0].amount, 1);
  EXPECT_EQ(gold, 100);
  ore += 1;
  EXPECT_TRUE(cost.pay());
  EXPECT_EQ(gold, 0);
  EXPECT_EQ(ore, 0);
  EXPECT_TRUE(Cost().pay());
}
