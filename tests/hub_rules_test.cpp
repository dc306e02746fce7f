// What the town draws and renews by the clock, without its screens.
#include <gtest/gtest.h>

#include <set>

#include "data/tables.h"
#include "hub/achievements.h"
#include "hub/arena_stock.h"
#include "hub/exchange_stock.h"
#include "hub/idle_team.h"
#include "hub/quests.h"
#include "hub/renewals.h"
#include "hub/sign_in.h"
#include "platform/game.h"
#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "store/account.h"
#include "store/node.h"
#include "store/record.h"

namespace {

constexpr Moment noon{2024, 5, 1, 12, 0, 0};

void setClock(double minutesAfterNoon) {
  Game::current().calendar.set(Moment::fromSeconds(noon.seconds() + std::llround(minutesAfterNoon * 60)));
}

}  // namespace

TEST(Account, LevelsFollowTheCurve) {
  const struct {
    int level, held, gained, levelAfter, heldAfter;
  } cases[] = {
      {1, 299, 0, 1, 299}, {1, 300, 0, 2, 0},      {1, 0, 602, 3, 0},
      {10, 456, 1, 11, 0}, {100, 500000, 7, 100, 500007}, {99, 0, 2000000000, 100, 1999854081},
  };
  Game game;
  for (const auto& c : cases) {
    account::level() = c.level;
    account::experience() = c.held;
    account::gain(c.gained);
    EXPECT_EQ(account::level(), c.levelAfter) << c.level << " " << c.held;
    EXPECT_EQ(account::experience(), c.heldAfter) << c.level << " " << c.held;
  }
}

TEST(Exchange, StocksWhatHasAPrice) {
  Game game;
  beginNewGame();
  SavedInt("DaoMai_Lv") = 2;
  exchange::restock();
  EXPECT_EQ(exchange::sellingLeft(), 500);
  for (const exchange::Page& page : exchange::pages) {
    const auto goods = exchange::goods(page);
    EXPECT_GE(goods.size(), 10u);
    for (const std::string& tag : goods) {
      EXPECT_GT(Record(tag).integer(page.price), 0) << tag << " is free on the page for " << page.goods;
      EXPECT_GE(exchange::stock(page, tag), 1) << tag;
      EXPECT_GE(exchange::priceFactor(tag), 0.75f);
      EXPECT_LE(exchange::priceFactor(tag), 2.0f);
    }
  }
  EXPECT_EQ(exchange::stock(exchange::pages[0], "ShengLingYao"), 1);
  ItemRecord("WangLingZhanShiBao").owned() = 1;
  exchange::restock();
  EXPECT_EQ(exchange::stock(exchange::pages[1], "WangLingZhanShiBao"), 0) << "the player has this letter already";
}

TEST(SignIn, DrawsAMonth) {
  Game game;
  beginNewGame();
  for (int month = 0; month < 20; ++month) {
    signIn::claimed(3) = 1;
    signIn::drawMonth();
    for (int day = 0; day < signIn::days; ++day) {
      const std::string tag = signIn::reward(day);
      EXPECT_FALSE(ItemRecord(tag).name().empty()) << tag;
      EXPECT_GT(signIn::amount(day), 0);
      EXPECT_EQ(signIn::claimed(day), 0);
      if (tag == "JinBi") {
        EXPECT_EQ(signIn::amount(day) == 88888, day % 4 == 3);
      }
      const std::set<std::string> special = {"MaoXianBaoXiang", "QiLing", "JinBi", "ShenYuanShuiJing"};
      EXPECT_TRUE(day % 4 != 3 || special.contains(tag)) << tag;
    }
    EXPECT_EQ(signIn::reward(29), "ShengWuZhiXia");
    EXPECT_EQ(signIn::amount(29), 1);
  }
}

TEST(ArenaShop, HasGoodsAndThenHeirlooms) {
  Game game;
  beginNewGame();
  for (int i = 0; i < 20; ++i) {
    arenaShop::restock();
    const int goods = arenaShop::goodsCount(), heirlooms = arenaShop::heirloomCount();
    EXPECT_TRUE(goods >= 10 && goods <= 29 && heirlooms >= 1 && heirlooms <= 7) << goods << " " << heirlooms;
    for (int place = 0; place < goods; ++place) {
      EXPECT_GT(Record(arenaShop::goods(place)).integer("DouJiChangJiangPai"), 0) << arenaShop::goods(place).get();
      EXPECT_GE(arenaShop::stock(place), 10);
    }
    for (int place = goods; place < goods + heirlooms; ++place) {
      EXPECT_TRUE(GearRecord(arenaShop::heirloom(place)).unique()) << arenaShop::heirloom(place).get();
      EXPECT_EQ(arenaShop::stock(place), 1);
    }
  }
}

TEST(Quests, ADayBeginsFromNothing) {
  Game game;
  beginNewGame();
  achievements::clear(0) = achievements::reached;  // and with it, the way to all of them is open
  std::set<std::string> bounties;
  for (int day = 0; day < 300; ++day) {
    quests::claimed(11) = 1;
    SavedInt("JiaoYi_MRW") = 44;
    quests::beginDay();
    EXPECT_EQ(quests::claimed(11) + SavedInt("JiaoYi_MRW"), 0);
    EXPECT_FALSE(Record(quests::bounty()).text("NAME").empty()) << quests::bounty().get();
    bounties.insert(quests::bounty());
  }
  EXPECT_EQ(bounties.size(), 10u);
}

TEST(Quests, SendNobodyAfterWhomHeCannotMeet) {
  Game game;
  beginNewGame();
  beginRun();  // of the only chapter that is open
  std::set<std::string> enemies;
  for (const chapters::Spot& spot : chapters::country(0)) {
    const run::Node place(spot.node);
    enemies.insert(place.commander());
    for (int k = 1; k <= 4; ++k) enemies.insert(place.officer(k));
  }
  for (int day = 0; day < 100; ++day) {
    quests::beginDay();
    EXPECT_TRUE(enemies.contains(quests::bounty())) << quests::bounty().get();
  }
}

TEST(Renewals, BeginOnceAndComeInTime) {
  Game game;
  beginNewGame();
  setClock(0);
  renewals::begin();
  EXPECT_GT(arenaShop::goodsCount(), 0);
  EXPECT_EQ(adventureTeam.boosts(), 3);
  EXPECT_TRUE(adventureTeam.departure().empty());
  EXPECT_EQ(logisticsTeam.boosts(), 3);
  EXPECT_FALSE(logisticsTeam.departure().empty());
  adventureTeam.boosts() = logisticsTeam.boosts() = 1;
  renewals::begin();
  EXPECT_EQ(adventureTeam.boosts() + logisticsTeam.boosts(), 2) << "only the first visit gives them";

  const struct {
    const Renewal& what;
    double last, due;  // the last minute without it, and the first with it
  } cases[] = {{renewals::exchangeGoods, 179.95, 180},
               {renewals::arenaGoods, 1439.95, 1440},
               {renewals::dailyQuests, 360, 360.05},
               {renewals::signInDay, 1440, 1440.05}};
  for (const auto& c : cases) {
    setClock(0);
    Stamp(c.what.stamp).set();
    exchange::sellingLeft() = 0;
    arenaShop::goodsCount() = 0;
    signIn::closed() = 1;
    quests::renewable() = 0;
    const auto renewed = [] {
      return exchange::sellingLeft() != 0 || arenaShop::goodsCount() != 0 || signIn::closed() == 0 ||
             quests::renewable() != 0;
    };
    for (const double minutes : {-100.0, c.last}) {
      setClock(minutes);
      EXPECT_DOUBLE_EQ(c.what.run(), minutes);
      EXPECT_FALSE(renewed()) << c.what.stamp << " after " << minutes;
    }
    setClock(c.due);
    c.what.run();
    EXPECT_TRUE(renewed()) << c.what.stamp;
  }
}

TEST(Renewals, ForgetAClockThatWasYearsAhead) {
  Game game;
  beginNewGame();
  constexpr double years = 100.0 * 365 * 24 * 60;
  setClock(years);
  renewals::begin();
  setClock(0);
  exchange::sellingLeft() = 0;
  EXPECT_EQ(renewals::exchangeGoods.run(), 0) << "its three hours begin now";
  EXPECT_EQ(logisticsTeam.rounds(), 0);
  setClock(180);
  renewals::exchangeGoods.run();
  EXPECT_GT(exchange::sellingLeft(), 0);
  EXPECT_EQ(logisticsTeam.rounds(), 6);
}

TEST(Renewals, ANewMonthComesWhenAllDaysAreClaimed) {
  Game game;
  beginNewGame();
  setClock(0);
  renewals::begin();
  for (const int claimed : {29, 30}) {
    setClock(0);
    Stamp(renewals::signInDay.stamp).set();
    signIn::daysClaimed() = claimed;
    signIn::claimed(0) = 1;
    setClock(1441);
    renewals::signInDay.run();
    EXPECT_EQ(signIn::daysClaimed(), claimed == 30 ? 0 : 29);
    EXPECT_EQ(signIn::claimed(0), claimed == 30 ? 0 : 1);
  }
}

TEST(Stamp, KnowsSummerTimeAndJourneys) {
  Game game;
  const Stamp stamp("MaoXianDui");
  const struct {
    const char *then, *now;
    double minutes;
  } cases[] = {{"2026-10-25 02:50:00+120", "2026-10-25 02:10:00+60", 20},  // winter time gives an hour back
               {"2026-03-29 01:50:00+60", "2026-03-29 03:10:00+120", 20},
               {"2026-05-01 23:00:00+480", "2026-05-01 12:00:00-240", 60},
               {"2026-05-01 12:00:00", "2026-05-01 12:20:00+120", 20}};  // written before stamps knew
  for (const auto& each : cases) {
    game.calendar.set(Moment::parse(each.then));
    stamp.set();
    EXPECT_EQ(SavedText("SetTime_MaoXianDui"), each.then);
    game.calendar.set(Moment::parse(each.now));
    EXPECT_EQ(stamp.minutes(), each.minutes) << each.now;
  }
  for (const char* text : {"2026-05-01 12:00:001", "2026-05-01 12:00:00+", "2026-05-01 12:00:00+60m", "2026-05-01"})
    EXPECT_FALSE(Moment::parse(text)) << text;
}

TEST(Stamp, BeginsAnewWhenItCannotBeRead) {
  Game game;
  setClock(0);
  EXPECT_EQ(adventureTeam.rounds(), 0);
  EXPECT_TRUE(adventureTeam.departure().empty()) << "to look at it is no departure";
  SavedText("SetTime_MaoXianDui") = "yesterday";
  EXPECT_EQ(Stamp("MaoXianDui").minutes(), 0);
  setClock(61);
  EXPECT_EQ(adventureTeam.rounds(), 2);
  setClock(60 * 24 * 10);
  EXPECT_EQ(adventureTeam.rounds(), 336);
  setClock(-60);
  EXPECT_EQ(adventureTeam.rounds(), 0);
  setClock(61);
  EXPECT_EQ(adventureTeam.rounds(), 2) << "it waits for the right time";
}

TEST(Chapters, AllHaveAStory) {
  for (int chapter = 0; chapter < 5; ++chapter) EXPECT_GT(Record(chapter, records("chapters")).text("story").size(), 300u);
  EXPECT_TRUE(Record(2, records("chapters")).text("story").find("名为\"天忌\"的势力") != std::string::npos);
}
