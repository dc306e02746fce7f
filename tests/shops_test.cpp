// The equipment shop and the item shop of a stronghold.
#include <gtest/gtest.h>

#include <algorithm>

#include "campaign/members/fitting.h"
#include "campaign/members/preview.h"
#include "campaign/run/income.h"
#include "campaign/shops/equipment_shop.h"
#include "campaign/shops/item_shop.h"
#include "campaign/shops/shelf.h"
#include "campaign/shops/stocks.h"
#include "store/warehouse.h"
#include "tests/campaign.h"

namespace {

struct Shopper : Stronghold {
  Shopper() { run::funds() = 100000; }
};

}  // namespace

TEST(EquipmentShop, AsksForWhatAPieceIsWorth) {
  Game game;
  beginNewGame();
  store().setInt("X_LV", 20);
  store().setInt("X_GOLD", 3000);
  const struct {
    const char* quality;
    int refine, stars, price;
  } cases[] = {{"稀有", 125, 2, 18250},
               {"普通", 90, 0, 7680},
               {"普通", 91, 0, 7823},
               {"高级", 120, 0, 12360},
               {"稀有", 136, 4, 25440},
               {"史诗", 99, 1, 32700},
               {"神器", 2000000000, 4, 2147483647}};
  for (const auto& [quality, refine, stars, price] : cases) {
    store().setString("X_QUALITY", quality);
    EXPECT_EQ(equipmentStock::priceOf(Piece("X", refine, stars)), price) << quality << refine;
  }
}

TEST(EquipmentShop, TakesMoneyOnlyForWhatItHandsOver) {
  Game game;
  beginNewGame();
  beginRun();
  const Piece piece = shopLine(2).read();
  const int price = equipmentStock::priceOf(piece);
  run::funds() = price - 1;
  EXPECT_EQ(equipmentStock::buy(2), Purchase::noFunds);
  run::funds() = price;
  EXPECT_EQ(equipmentStock::buy(equipmentStock::shown()), Purchase::soldOut) << "no such shelf yet";
  EXPECT_EQ(equipmentStock::buy(-1), Purchase::soldOut);
  const int room = warehouse::capacity();
  warehouse::capacity() = 0;
  EXPECT_EQ(equipmentStock::buy(2), Purchase::noRoom);
  EXPECT_EQ(run::funds(), price);
  warehouse::capacity() = room;

  warehouseCell(0).write(Piece("LiangChanPeiJian", 100));
  store().setInt("1_ATK_ZengZhang", 7);  // left behind by another piece
  EXPECT_EQ(equipmentStock::buy(2), Purchase::done);
  EXPECT_EQ(run::funds(), 0);
  EXPECT_EQ(warehouseCell(1).read(), piece);
  run::funds() = price;
  EXPECT_EQ(equipmentStock::buy(2), Purchase::soldOut);
  EXPECT_EQ(run::funds(), price);
}

TEST(EquipmentShop, HasSomethingUsefulOnTheSecondDay) {
  int useful = 0;
  for (uint64_t seed = 1; seed <= 20; ++seed) {
    Game game;
    game.random.reseed(seed);
    beginNewGame();
    beginRun();
    for (const char* soldier : {"JunShi_Jian", "JunShi_Gong", "JunShi_Qiang"})
      GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(soldier, 1);
    run::surveyMap();
    run::nextDay();
    run::bookIncome();
    for (int line = 0; line < equipmentStock::shown(); ++line) {
      const Piece piece = shopLine(line).read();
      const auto whom = fittings(piece);
      if (equipmentStock::priceOf(piece) > 4000 || whom.empty() || whom.front().gain <= 0) continue;
      ++useful;
      break;
    }
  }
  EXPECT_GE(useful, 13) << "of 20 new campaigns; usually 18";
}

TEST(EquipmentShop, ShowsWhatAPieceMakesOfItsWearer) {
  Shopper player;
  shopLine(0).write(Piece("LongJian", 100));  // for level 22
  Piece sword("LiangChanPeiJian", 109);
  sword.traits = {1, 2, 0, 0};
  shopLine(1).write(sword);
  shopLine(2).write(Piece("LiangChanZhongJia", 100));
  const Piece old = roster::Member(0).gear("JueSeWuQi").read();
  player.pressText("装备店");
  player.press("hide equipment-shop-tip");
  const ZhuangBeiDian& shop = *findOne<ZhuangBeiDian>();
  ASSERT_EQ(static_cast<int>(shop.jnlist.size()), equipmentStock::shown());
  EXPECT_FALSE(player.canPress("ZhuangBeiDian.GouMai"));
  player.wait(0.3f);
  for (const Ref<WuPinLan>& each : shop.jnlist) {
    const std::vector<Fitting> whom = fittings(shopLine(each->WuPinLanTag).read());
    EXPECT_EQ(each->helps->text, !whom.empty() && whom.front().gain > 0 ? "▲" : "") << each->WuPinTag;
  }

  shop.jnlist[0]->XuanZhong();
  EXPECT_TRUE(player.sees("能用剑的都不到22级。"));
  shop.jnlist[2]->XuanZhong();
  EXPECT_TRUE(player.sees("军中没有人能用重甲。"));
  shop.jnlist[1]->XuanZhong();
  EXPECT_EQ(player.text("gear-title"), "铁剑 +0");
  EXPECT_TRUE(player.sees("高级:109%"));
  const auto his = std::ranges::find(shop.wearers->whom, 0, &Fitting::place);
  ASSERT_NE(his, shop.wearers->whom.end());
  EXPECT_EQ(roster::Member(0).gear("JueSeWuQi").read(), old) << "it was only tried on";
  EXPECT_TRUE(warehouseCell(0).empty());

  player.press("ZhuangBeiDian.GouMai");
  EXPECT_TRUE(player.sees("恭喜获得:铁剑"));
  EXPECT_TRUE(player.sees("已售空"));
  EXPECT_EQ(run::funds(), 100000 - equipmentStock::priceOf(sword));
  EXPECT_FALSE(player.canPress("ZhuangBeiDian.GouMai"));
  swapPieces(warehouseCell(0), roster::Member(0).gear("JueSeWuQi"));
  const auto now = whatIf(0, [] {});
  for (size_t k = 0; k < now.size(); ++k) EXPECT_EQ(now[k].before, his->changes[k].after) << now[k].label;

  shop.jnlist[1]->XuanZhong();
  EXPECT_TRUE(player.sees("该商品已售空!"));
  player.press("ZhuangBeiDian.ShuaChuShangPin");
  EXPECT_TRUE(player.sees("刷新失败!")) << "the first stock took the point";
  equipmentStock::points() = 1;
  player.press("ZhuangBeiDian.ShuaChuShangPin");
  EXPECT_TRUE(player.sees("刷新成功!"));
  EXPECT_TRUE(player.sees("0/1"));
  EXPECT_EQ(equipmentStock::soldOut(1), 0);
  player.press("hide equipment_shop");
  player.pressText("装备店");
  EXPECT_FALSE(player.canPress("hide equipment-shop-tip")) << "the tip comes once";
}

TEST(ItemShop, SellsOnlyWhatARunCanUse) {
  Game game;
  beginNewGame();
  const TagPool goods{"WuPins"}, usedInBattle{"ZhanChang_DaoJuKu"};
  for (const std::string& tag : goods.all()) {
    const ItemRecord item(tag);
    EXPECT_TRUE(item.kind() == "材料" || std::ranges::count(usedInBattle.all(), tag) > 0) << item.name();
  }
}

TEST(ItemShop, SellsAndTakesBack) {
  Shopper player;
  itemStock::item(0) = "TiLiYaoJi";
  itemStock::item(1) = "JiNengShu";
  SavedInt("YaoShuiYouHua_Lv") = 30;
  const ItemRecord potion("TiLiYaoJi");
  potion.owned() = 0;
  player.pressText("道具店");
  player.press("hide item-shop-tip");
  const DaoJuDian& shop = *findOne<DaoJuDian>();
  ASSERT_EQ(static_cast<int>(shop.jnlist.size()), itemStock::shown());

  shop.jnlist[0]->XuanZhong();
  EXPECT_TRUE(player.sees("生命恢复:390+0%最大生命")) << "with the talent";
  run::funds() = 219;
  player.press("DaoJuDian.GouMai");
  EXPECT_TRUE(player.sees("军资不足!"));
  run::funds() = 220;
  player.press("DaoJuDian.GouMai");
  EXPECT_TRUE(player.sees("恭喜获得:小瓶红药水"));
  EXPECT_EQ(potion.owned(), 1);
  EXPECT_EQ(run::funds(), 0);
  shop.jnlist[0]->XuanZhong();
  EXPECT_TRUE(player.sees("该商品已售空!"));
  EXPECT_FALSE(player.canPress("DaoJuDian.GouMai"));

  player.pressText("我要卖");
  player.press("DaoJuDian.XuanZhongChuShou(1)");
  EXPECT_TRUE(player.sees("该物品已无存货,无法出售!"));
  potion.owned() = 2;
  player.press("DaoJuDian.XuanZhongChuShou(0)");
  EXPECT_TRUE(player.sees("生命恢复:300+0%最大生命")) << "as it is";
  player.press("DaoJuDian.QueRenChuShou");
  EXPECT_TRUE(player.sees("当前剩余:1个.要继续出售吗？"));
  player.press("DaoJuDian.QueRenChuShou");
  EXPECT_TRUE(player.sees("背包已无库存,无法再出售了!"));
  EXPECT_FALSE(player.canPress("DaoJuDian.QueRenChuShou"));
  player.press("DaoJuDian.XuanZhongChuShou(0)");
  EXPECT_TRUE(player.sees("该物品已无存货,无法出售!"));
  EXPECT_EQ(run::funds(), 220);

  potion.owned() = 1;
  player.press("DaoJuDian.XuanZhongChuShou(0)");
  player.press("DaoJuDian.ShuaChuShangPin");
  EXPECT_TRUE(player.sees("刷新失败!"));
  EXPECT_FALSE(player.canPress("DaoJuDian.QueRenChuShou")) << "the shelves are shown again";
  potion.owned() = 0;

  ItemRecord("JiNengShu").owned() = 1;
  EXPECT_FALSE(itemStock::sell("JiNengShu")) << "it takes only some things back";
  EXPECT_FALSE(itemStock::sell("TiLiYaoJi"));
  EXPECT_EQ(run::funds(), 220);
}
