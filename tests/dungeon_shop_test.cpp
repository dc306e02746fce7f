// The shops of a dungeon floor, and the heroes who answer at its statues.
#include <gtest/gtest.h>

#include <set>

#include "combat/attributes/calculator.h"
#include "dungeon/party.h"
#include "dungeon/recruits.h"
#include "dungeon/shop/screen.h"
#include "inventory/quality.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/catalogue.h"
#include "store/warehouse.h"
#include "tests/player.h"

namespace {

using namespace dungeon;

// Stands before one of the two shops, which has three lines.
struct Customer : Player {
  explicit Customer(std::string_view shop) {
    beginNewGame();
    beginDungeon(3);
    const std::string_view keeper = shop == types::gearShop ? shops::gear : shops::items;
    for (int line = 0; line < shopLines; ++line) Offer{keeper, line}.tag() = "";
    Cell{partyCell()}.type() = shop;
    for (int cell = 0; cell < allBagCells; ++cell) bagTag(cell) = "";
    open("senceB");
  }
  void put(int line, std::string_view item, int left) {
    const Offer offer{shops::items, line};
    offer.tag() = item;
    offer.left() = left;
    offer.discount() = 0;
  }
  void put(int line, Piece piece, int grade) {
    piece.grade = grade;
    dungeonShopLine(line).write(piece);
    const Offer offer{shops::gear, line};
    offer.left() = 1;
    offer.discount() = 0;
  }
  void fillBag() {
    for (int cell = 0; cell < bag::capacity(); ++cell)
      if (bagTag(cell).empty()) bagTag(cell) = "GangFu";
  }
};

// Stands before a statue, alone but for these.
struct Pilgrim : Player {
  explicit Pilgrim(std::string_view statue, int companions = 0) {
    beginNewGame();
    beginDungeon(6);
    for (int place = 1; place < partyPlaces; ++place)
      dungeon::Member{place}.tag() = place <= companions ? "ZhaoYun_DaTa" : "";
    Cell{partyCell()}.type() = statue;
    coins() = 50000;
    difficulty() = "简单";
    open("senceB");
    pressText("招募英雄");
  }
  DiLaoJueSeJiaRuJieMian& screen() { return *findOne<DiLaoJueSeJiaRuJieMian>(); }
  // Presses the first who can join, and lets him.
  std::string invite() {
    for (const auto& each : screen().js) {
      if (!each->XuanZeButton->interactable) continue;
      const std::string hero = each->NameTag;
      pressText(Record(hero).text("NAME"));
      press("DiLaoJueSeJiaRuJieMian.JueSeJiaRu");
      return hero;
    }
    return "";
  }
  bool canLeave() { return canPress("DiLaoJueSeJiaRuJieMian.leave"); }
};

}  // namespace

TEST(DungeonShop, AsksByFloorGradeAndDiscount) {
  Game game;
  beginNewGame();
  const struct {
    std::string_view shop, tag;
    int floor, grade;
    float discount;
    int price;
  } cases[] = {{shops::items, "FeiBiao", 10, 0, 0, 6000}, {shops::items, "FeiBiao", 1, 0, 0.5f, 1200},
               {shops::gear, "X", 10, 0, 0, 500},         {shops::gear, "X", 10, 4, 0, 1300},
               {shops::gear, "X", 10, 6, 0, 2000},        {shops::gear, "X", 1, 6, 0.25f, 1500}};
  store().setInt("X_GOLD", 1000);
  for (const auto& [shop, tag, onFloor, grade, discount, price] : cases) {
    floor() = onFloor;
    const Offer offer{shop, 0};
    offer.tag() = tag;
    offer.discount() = discount;
    store().setInt("DiLao_ZhuangBeiShangDian_QUALITY_0", grade);
    EXPECT_EQ(priceOf(offer), price) << tag << grade;
  }
}

TEST(DungeonShop, HasEpicGearOnlyFromTheBlackMarket) {
  Game game;
  beginNewGame();
  floor() = 1;
  int epics = 0;
  for (int day = 0; day < 60; ++day) {
    SavedInt("HeiShiJunHuo_Lv") = day >= 30;
    stockGear();
    stockItems();
    for (int line = 0; line < shopLines; ++line) {
      if (Offer{shops::gear, line}.tag().empty()) continue;
      const Piece piece = dungeonShopLine(line).read();
      EXPECT_EQ(worthOf(GearRecord(piece.tag).quality(), float(piece.refine)).word, worthOf(piece.grade).word)
          << "sold as what it is not in the bag";
      if (piece.grade != 6) continue;
      EXPECT_TRUE(day >= 30 && line < 2);
      EXPECT_GE(piece.refine, 80);
      ++epics;
    }
    EXPECT_TRUE((Offer{shops::items, 8}.tag().empty()));
  }
  EXPECT_GT(epics, 10);
  floor() = 15;
  stockItems();
  EXPECT_FALSE((Offer{shops::items, shopLines - 1}.tag().empty()));
}

TEST(DungeonShop, SellsAPieceOnceAndWhole) {
  Customer player(types::gearShop);
  Piece ring("LiLiangZhiJie", 112);
  ring.traits = {3, 4, 5, 0};
  player.put(0, ring, 3);
  player.put(1, Piece("GangFu", 60), 0);
  SavedInt("0_HP_ZengZhang") = 7;  // what lay in this cell before had grown
  player.pressText("进入装备店");
  EXPECT_TRUE(player.sees("欢迎光临,需要点什么吗?"));
  EXPECT_FALSE(player.canPress("DiLaoShangDian.QueRenGouMai"));

  player.pressText("力量之戒");
  EXPECT_TRUE(player.sees("适用于可以使用戒指类装备的单位!"));
  EXPECT_TRUE(player.sees("高级"));
  const auto& whom = findOne<DiLaoShangDian>()->wearers->whom;
  ASSERT_EQ(whom.size(), 3u) << "everybody can wear a ring";
  const Piece worn = dungeon::Member{whom[0].place}.gear("JueSeShiPin").read();
  coins() = 989;
  player.press("DiLaoShangDian.QueRenGouMai");
  EXPECT_TRUE(player.sees("冒险币不足...要不要再看看别的？"));
  coins() = 990;
  player.fillBag();
  player.press("DiLaoShangDian.QueRenGouMai");
  EXPECT_TRUE(player.sees("仓库已经满了,请清理后再来选购吧."));
  EXPECT_EQ(coins(), 990);

  bagTag(0) = "";
  player.press("DiLaoShangDian.QueRenGouMai");
  EXPECT_TRUE(player.sees("好的,还需要其他的吗?"));
  EXPECT_EQ(coins(), 0);
  ring.grade = 3;
  EXPECT_EQ(bagCell(0).read(), ring);
  EXPECT_EQ(dungeon::Member{whom[0].place}.gear("JueSeShiPin").read(), worn) << "it was only tried on";
  coins() = 5000;
  player.press("DiLaoShangDian.QueRenGouMai");
  EXPECT_TRUE(player.sees("抱歉,这个已经卖完了."));
  EXPECT_EQ(coins(), 5000);
  player.press("hide dungeon_shop");
  EXPECT_TRUE(player.canPress("DiLaoShangDian.ShengChengShangPin(装备店)"));
}

// What stands on the shelf is what is paid, and what a piece is said to give is what its wearer has more.
TEST(DungeonShop, KeepsItsWordForEpicGear) {
  Customer player(types::gearShop);
  const std::string ring = GuDingShuJuHuoQu::SuiJiShiShiZhuangBeiHuoQu();
  player.put(0, Piece(ring, 120), 6);
  dungeon::Member{0}.level() = 9;
  coins() = 100000;
  player.pressText("进入装备店");
  const auto& shelf = *findOne<DiLaoShangDian>()->splist.front();
  const int told = std::stoi(shelf.XinXi[DiLaoShangDian_ShangPin::Line::price]->text);
  player.press("DiLaoShangDian_ShangPin.XuanZeShangDian");
  const std::string attack = player.text("gear-number-2");
  player.press("DiLaoShangDian.QueRenGouMai");
  EXPECT_EQ(coins(), 100000 - told);

  const auto worn = [&](const Piece& piece) {
    dungeon::Member{0}.gear("JueSeShiPin").write(piece);
    JueSeShuXingGuanLi of;
    of.DiLao_HuoQuZuiDaZhaungTai(0);
    return of.part(Source::Equip, Attribute::ATK);
  };
  EXPECT_EQ(attack, "物攻:" + std::to_string(worn(bagCell(0).read()) - worn(Piece())));
}

TEST(DungeonShop, StacksPotionsAndKeepsToolsOnTheAccount) {
  Customer player(types::itemShop);
  player.put(0, "TiLiYaoJi", 2);
  player.put(1, "FeiBiao", 1);
  player.put(2, "WaJueGongJu", 1);
  bagTag(4) = "TiLiYaoJi";
  bagCount(4) = 1;
  player.fillBag();
  coins() = 50000;
  const int tools = SavedInt("WaJueGongJu_DURGQUANTITY");
  player.pressText("进入道具店");

  player.pressText("小瓶红药水");
  player.press("DiLaoShangDian.QueRenGouMai");
  player.press("DiLaoShangDian.QueRenGouMai");
  EXPECT_EQ(bagCount(4), 3);
  EXPECT_EQ(player.text("goods-owned-number"), "3");
  player.press("DiLaoShangDian.QueRenGouMai");
  EXPECT_TRUE(player.sees("抱歉,这个已经卖完了."));

  player.pressText("飞镖");
  player.press("DiLaoShangDian.QueRenGouMai");
  EXPECT_TRUE(player.sees("仓库已经满了,请清理后再来选购吧."));
  player.pressText("挖掘工具");
  player.press("DiLaoShangDian.QueRenGouMai");
  EXPECT_EQ(SavedInt("WaJueGongJu_DURGQUANTITY"), tools + 1);
  EXPECT_EQ(coins(), 50000 - 2 * 352 - 160);
}

TEST(DungeonRecruits, OneAnswersTheStatue) {
  Pilgrim player(types::hero);
  player.press("EventDialog.XuanXiang1");
  ASSERT_EQ(player.screen().js.size(), 35u);
  std::set<std::string> all;
  for (const auto& each : player.screen().js) {
    EXPECT_TRUE(all.insert(each->NameTag).second) << "twice";
    EXPECT_EQ(each->XuanZeButton->interactable, roster::recruited(each->NameTag) != 0) << each->NameTag;
  }
  const int left = coins();
  const auto offered = [&player] {
    std::vector<std::string> names;
    for (const auto& each : player.screen().js) names.push_back(each->NameTag);
    return names;
  };
  const std::vector<std::string> heroes = offered();
  player.open("senceB");
  EXPECT_EQ(offered(), heroes) << "nobody gets a better offer";
  EXPECT_EQ(coins(), left);
  EXPECT_TRUE(player.sees("还可选择1人")) << "they wait when the game is closed";
  EXPECT_FALSE(player.canLeave()) << "he has paid and can choose";

  const dungeon::Member member{1};
  member.kills() = member.criticalKills() = 7;  // of somebody who has left
  const std::string hero = player.invite();
  EXPECT_EQ(member.kills() + member.criticalKills(), 0);
  EXPECT_EQ(member.tag(), hero + "_DaTa");
  EXPECT_EQ(member.level(), 12);
  EXPECT_EQ(member.health(), strengthOf(1).health);
  EXPECT_TRUE(player.sees(Record(hero).text("NAME") + "已加入队伍!"));
  EXPECT_TRUE(player.sees("选择完毕!"));
  EXPECT_EQ(player.invite(), "") << "nobody else";
  player.press("DiLaoJueSeJiaRuJieMian.leave");
  EXPECT_TRUE(player.canPress("DiLaoGeZi.XuanZeDangQianJieDian")) << "back on the floor";
  EXPECT_FALSE(player.canPress("DiLaoShiJianGuanLi.XuanZeYingXiongJiaRu_Qian")) << "the statue is used up";
}

TEST(DungeonRecruits, CostWhatIsSaidBeforeAnybodyMakesRoomForThem) {
  EXPECT_TRUE(Pilgrim(types::hero, 4).sees("选英雄要1730冒险币"));
}

TEST(DungeonRecruits, FourAnswerInTheDungeonOfBossesAsFarAsThereIsRoom) {
  Pilgrim player(types::bossHero, 2);
  for (const std::string& hero : GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu()) roster::recruited(hero) = 1;
  player.press("EventDialog.XuanXiang1");
  player.invite();
  EXPECT_EQ(dungeon::Member{3}.level(), 30);
  player.open("senceB");
  EXPECT_TRUE(player.sees("还可选择3人"));
  EXPECT_TRUE(player.canLeave());
  player.invite();
  EXPECT_EQ(dungeon::Member{4}.level(), 30);
  EXPECT_EQ(partySize(), 5);
  EXPECT_EQ(player.invite(), "");
  EXPECT_TRUE(player.sees("队伍已满!"));
  EXPECT_TRUE(player.canLeave()) << "nobody is locked in";
}

TEST(DungeonRecruits, NobodyIsKeptWhereNobodyCanJoin) {
  for (const int bond : {0, roster::killed}) {
    Pilgrim player(types::hero);
    for (const std::string& hero : GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu()) roster::recruited(hero) = bond;
    const int before = coins();
    player.press("EventDialog.XuanXiang1");
    EXPECT_EQ(player.invite(), "");
    EXPECT_EQ(player.sees("不肯来"), bond == roster::killed);
    EXPECT_TRUE(player.sees("没有一个能跟你走"));
    EXPECT_EQ(coins(), before) << "it took them for nothing";
    EXPECT_TRUE(player.canLeave());
  }
}
