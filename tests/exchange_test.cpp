#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "data/tables.h"
#include "hub/exchange_shop.h"
#include "hub/home/workshop.h"
#include "store/warehouse.h"
#include "tests/seen_town.h"

using namespace exchange;

namespace {

struct Shop : SeenTown {
  Shop() { pressText("交易所"); }
  void choose(const std::string& tag) {
    for (const Ref<ShangChengShangPin>& entry : findAll<ShangChengShangPin>())
      if (entry->ShangPinTag == tag && entry->object().active())
        return click(game.view().toScreen(entry->object().worldPlace()));
    ADD_FAILURE() << tag << " is not offered";
  }
};

}  // namespace

TEST(Exchange, BuysAndSells) {
  Shop shop;
  priceFactor("KuangShi") = 1.49f;
  stock(pages[0], "KuangShi") = 50;
  const int unit = price(pages[0], "KuangShi"), owned = SavedInt("KuangShi_DURGQUANTITY");
  SavedInt{money::gold} = unit * 10;
  shop.choose("KuangShi");
  shop.pressText("买入");
  shop.slide("deal-slider", 0);
  shop.pressText("退出");
  EXPECT_TRUE(shop.sees("取消交易!"));
  shop.pressText("买入");
  shop.slide("deal-slider", 11);
  shop.pressText("成交");
  EXPECT_TRUE(shop.sees("金币不足!"));
  shop.pressText("买入");
  shop.slide("deal-slider", 11);
  shop.press("deal-slider/Slider.step(-1)");
  shop.pressText("成交");
  EXPECT_TRUE(shop.sees("交易成功!"));
  EXPECT_EQ(SavedInt(money::gold), 0);
  EXPECT_EQ(SavedInt("KuangShi_DURGQUANTITY"), owned + 10);
  EXPECT_EQ(stock(pages[0], "KuangShi"), 40);
  EXPECT_EQ(SavedInt("JiaoYi_MRW"), 10);

  sellingLeft() = 10;
  shop.pressText("卖出");
  shop.slide("deal-slider", 9);
  shop.pressText("成交");
  EXPECT_EQ(SavedInt(money::gold), sellingPrice(pages[0], unit, 9));
  EXPECT_EQ(SavedInt("KuangShi_DURGQUANTITY"), owned + 1);
  EXPECT_EQ(SavedInt("JiaoYi_MRW"), 19);
  EXPECT_EQ(stock(pages[0], "KuangShi"), 49);
  shop.pressText("卖出");
  shop.slide("deal-slider", 1);
  shop.pressText("成交");
  EXPECT_TRUE(shop.sees("当前你的出售交易数量已达到上限")) << "one always has to be left";
  sellingLeft() = 11;
  shop.wait(0.1f);
  EXPECT_FALSE(shop.sees("当前你的出售交易数量已达到上限"));
  shop.choose("ZhanYiTianFuShu");
  EXPECT_FALSE(shop.sees("卖:")) << "nobody buys it back";
}

TEST(Exchange, NeverPaysTheBuyer) {
  Game game;
  beginNewGame();
  SavedInt{money::gold} = 999999999;
  stock(pages[0], "KuangShi") = 299;
  EXPECT_EQ(buy(pages[0], "KuangShi", 80, 50000000), Answer::noMoney) << "four billion are more than one";
  EXPECT_EQ(SavedInt(money::gold), 999999999);
  EXPECT_EQ(buy(pages[0], "KuangShi", 300, 1), Answer::soldOut);
  SavedInt("KuangShi_DURGQUANTITY") = 2147483600;
  EXPECT_EQ(buy(pages[0], "KuangShi", 80, 1), Answer::full);
  EXPECT_EQ(SavedInt(money::gold), 999999999);
  sellingLeft() = 100;
  EXPECT_EQ(sell(pages[0], "YiJieHunShi", 1, 1), Answer::noneOwned);
  SavedInt("HeiJingShi_DURGQUANTITY") = 5;
  const int left = stock(pages[2], "HeiJingShi");
  EXPECT_EQ(sell(pages[2], "HeiJingShi", 5, 100), Answer::done);
  EXPECT_EQ(stock(pages[2], "HeiJingShi"), left) << "medals buy nothing back";
  EXPECT_EQ(SavedInt(money::medals), 50);
  SavedInt("KuangShi_DURGQUANTITY") = 1;
  SavedInt{money::gold} = 0;
  EXPECT_EQ(sell(pages[0], "KuangShi", 1, 1000), Answer::done);
  EXPECT_EQ(SavedInt(money::gold), 650) << "as the player was told";
}

// The price factor is one for all pages: where a thing stands on two, the later page has its say, and a talent that
// lowers prices is lost. What stands on none can't be had at all.
TEST(Exchange, HasEachThingOnOnePage) {
  Shop shop;
  std::multiset<std::string> offered;
  for (const Page& page : pages)
    for (const std::string& tag : goods(page)) offered.insert(tag);
  std::set<std::string_view> made = {"ZhuangBeiCaiLiaoXiang"};  // nothing comes out of it
  for (const Ref<ZhiZuoDaoJu>& recipe : findAll<ZhiZuoDaoJu>()) made.insert(recipe->DaoJuTag);
  for (const std::string_view tag : table("materials").tags()) {
    const ItemRecord item(tag);
    const bool sold =
        item.integer("ChuShou") != 2 && item.integer("GOLD") + item.integer("GOLDA") + item.integer("GOLDB") > 0;
    const auto times = offered.count(std::string(tag));
    EXPECT_LE(times, 1u) << tag;
    EXPECT_TRUE(times == 1 || !sold || made.contains(tag)) << tag << " can't be had";
  }
}

// Otherwise gold would come from nothing, as often as the exchange buys.
TEST(Exchange, PaysNobodyMoreThanTheMaterialsCost) {
  Shop shop;
  const Page& gold = pages[0];
  const float trader = Record("CaoPanShou").number("ZengFu") * static_cast<float>(Record("CaoPanShou").integer("MaxLv"));
  const auto worth = [&](const std::string& tag, float factor) {
    priceFactor(tag) = factor;
    return price(gold, tag);
  };
  for (const Ref<ZhiZuoDaoJu>& each : findAll<ZhiZuoDaoJu>()) {
    const home::Recipe recipe = each->recipe();
    if (std::ranges::count(goods(gold), recipe.item) == 0 || ItemRecord(recipe.item).integer("ChuShou") == 1) continue;
    int cost = recipe.currency == "JinBi" ? recipe.price : 0;
    for (const auto& [item, amount] : recipe.materials)
      if (!item.empty()) cost += amount * worth(item, (1 - trader) * gold.cheapest);
    EXPECT_LT(sellingPrice(gold, worth(recipe.item, (1 + trader) * gold.dearest)), cost) << recipe.item;
  }
}

TEST(Exchange, ListsPotionsOnce) {
  Game game;
  beginNewGame();
  stock(pages[1], "ShengLingYao") = 5;
  SavedInt{money::coupons} = 100;
  for (int time = 0; time < 2; ++time) EXPECT_EQ(buy(pages[1], "ShengLingYao", 1, 1), Answer::done);
  int listed = 0;
  for (int place = 0; place < 30; ++place) listed += consumables::listed(place) == "ShengLingYao";
  EXPECT_EQ(listed, ItemRecord("ShengLingYao").kind() == "消耗品");
}
