// A campaign run by its rules alone: no scene is open.
#include <gtest/gtest.h>

#include <algorithm>
#include <climits>
#include <cstring>
#include <map>
#include <set>

#include "campaign/chapters/attacks.h"
#include "campaign/map/formation.h"
#include "campaign/map/powers.h"
#include "campaign/members/deals.h"
#include "campaign/run/income.h"
#include "campaign/run/settlement.h"
#include "campaign/setup/run_rules.h"
#include "campaign/shops/stocks.h"
#include "platform/pictures/painter.h"
#include "roster/affinity.h"
#include "store/account.h"
#include "store/battle.h"
#include "store/catalogue.h"
#include "store/cost.h"
#include "store/legion.h"
#include "store/node.h"
#include "store/trial.h"
#include "store/warehouse.h"
#include "tests/campaign.h"

namespace {

using run::Node;

struct Run : testing::Test {
  Run() {
    beginNewGame();
    beginRun();
  }
  Game game;
};

}  // namespace

// Every place has room, roads that lead both ways, a way from the capital, and officers that exist.
TEST(CampaignMaps, HaveRoadsBothWaysAndRoomForEachPlace) {
  Game game;
  beginNewGame();
  SavedText("ZhuJue_NAME") = "vu";  // made before a run, and the enemy of a few trials
  constexpr size_t sizes[] = {29, 31, 36, 33, 41};
  for (int chapter = 0; chapter < 5; ++chapter) {
    SCOPED_TRACE("chapter " + std::to_string(chapter + 1));
    const auto& country = chapters::country(chapter);
    ASSERT_EQ(country.size(), sizes[chapter]);
    std::set<int> reached = {0};
    for (size_t before = 0; before != reached.size();) {
      before = reached.size();
      for (const chapters::Spot& spot : country)
        if (reached.contains(spot.node)) reached.insert(spot.roads.begin(), spot.roads.end());
    }
    EXPECT_EQ(reached.size(), country.size());

    chapters::writeMap(chapter);
    std::map<std::string, std::string> powersBySign;
    for (const chapters::Spot& spot : country) {
      SCOPED_TRACE("place " + std::to_string(spot.node));
      EXPECT_LE(std::abs(spot.place.x), 880) << "off a narrow screen";
      EXPECT_LE(spot.place.y, std::abs(spot.place.x) < 250 ? 325 : 370) << "under the bar or the calendar";
      for (const int neighbour : spot.roads) {
        const auto there = std::ranges::find(country, neighbour, &chapters::Spot::node);
        ASSERT_NE(there, country.end());
        EXPECT_TRUE(std::ranges::count(there->roads, spot.node)) << neighbour;
      }
      for (const chapters::Spot& other : country) {
        const Vec2 apart = spot.place - other.place;
        EXPECT_TRUE(&spot == &other || std::abs(apart.x) > 125 || std::abs(apart.y) >= 170) << "covers " << other.node;
      }
      const Emblem look = powers::placeOf("", spot.look).source()->emblem;
      Emblem unknown = look;
      unknown.kind = "something else";
      EXPECT_NE(paint(look, 20, 20).pixels(), paint(unknown, 20, 20).pixels()) << "nobody can draw " << spot.look;
      const Node node(spot.node);
      if (const std::string& power = node.power(); game.theme.colors.contains(power)) {
        EXPECT_EQ(powersBySign.try_emplace(powers::flagOf(power).source()->emblem.sign, power).first->second, power);
      }
      const auto known = [](const std::string& tag) { return tag.empty() || !Record(tag).text("NAME").empty(); };
      EXPECT_TRUE(known(node.commander())) << node.commander().get();
      for (int k = 1; k <= 4; ++k) EXPECT_TRUE(known(node.officer(k))) << node.officer(k).get();
    }
  }
  EXPECT_TRUE(chapters::country(7).empty());
  EXPECT_EQ(powers::flagOf("").source()->emblem.sign, "") << "a damaged save names nobody";
  EXPECT_EQ(powers::flagOf("赵宇军").source()->emblem.sign, "宇") << "what he took would look like the player's";
}

TEST_F(Run, BeginsWithTheRulesThatWereChosen) {
  for (const int event : {3, 40}) run::event(event) = 999;
  battle::fought(100) = 1;
  Node(98).grain() = 1130324;  // gathered in an earlier run
  SavedInt("JunTuanDengJi") = 20;
  SavedText("Grid_4") = "GangJian";
  roster::setHired("ZhaoYun", "敌人雇佣");
  run::trained(48) = ItemRecord("JingHuaZhiShui").owned() = 1;
  SavedInt("ChuShiZiYuan") = 150;
  SavedInt("ChuShiJunZi_Lv") = 2;
  SavedFloat("ChuShiJunZi_ZengFu") = 1000;
  run::begin();
  chapters::writeMap(0);
  EXPECT_EQ(run::funds(), 25500);
  EXPECT_EQ(run::grain(), 225000);
  for (const int event : {3, 40}) EXPECT_EQ(run::event(event), 0);
  EXPECT_EQ(battle::fought(100), 0);
  EXPECT_EQ(Node(98).grain(), 0);
  EXPECT_EQ(legion::level(), 1);
  EXPECT_EQ(SavedText("Grid_4"), "");
  EXPECT_EQ(roster::hired("ZhaoYun"), "未雇佣");
  EXPECT_EQ(roster::findPlace(), 0);
  EXPECT_EQ(SavedInt("ShengYuFuHuoCiShu"), 5);
  EXPECT_EQ(run::trained(48), 0);
  EXPECT_EQ(ItemRecord("JingHuaZhiShui").owned(), 0);
  EXPECT_EQ(SavedInt("TiLiYaoJi_DURGQUANTITY"), 5);
  EXPECT_EQ(equipmentStock::points(), 0) << "the first stock costs its point";
  EXPECT_EQ(affinity::of("XuYun"), 0);
  EXPECT_EQ(SavedText("GuiWuZhe_HaoGanJieShao3"), "组织");
  EXPECT_EQ(run::title(), "第一章 王子复仇记");
  EXPECT_EQ(run::dayLimit(), 60);

  SavedInt("DiLaoMoShiJieSuo") = 1;
  for (const auto& [difficulty, commander] : {std::pair(499, "MengDuZhiZhu"), std::pair(500, "HeiYiJianKe_Boss")}) {
    run::difficulty() = difficulty;
    chapters::writeMap(0);
    EXPECT_EQ(Node(102).commander(), commander);
  }
  std::set<int> levels;
  for (int i = 0; i < 100; ++i) chapters::writeMap(0), levels.insert(Node(1).level());
  EXPECT_EQ(levels, (std::set<int>{30, 31, 32}));
}

TEST_F(Run, DrawsGarrisonsByTheKindOfPlace) {
  run::enemyStrength() = 500;
  chapters::drawGarrisons(0);
  EXPECT_EQ(Node(1).level(), 5);
  EXPECT_GE(Node(1).soldiers(), 10);
  EXPECT_LE(Node(1).soldiers(), 12);
  EXPECT_GE(Node(1).funds(), 48000);
  EXPECT_EQ(Node(2).level(), 1);
  EXPECT_GE(Node(93).level(), 18) << "special places keep what the map says";
}

TEST_F(Run, PaysForWhatIsHeld) {
  const Node city(0);
  EXPECT_EQ(run::yieldOf(city).funds, 1000);
  SavedInt("ZengJiaZiYuanHuoQu") = 0;
  EXPECT_EQ(run::yieldOf(city).funds, 1300);
  SavedInt("ZengJiaZiYuanHuoQu") = 1;

  const int funds = run::funds(), grain = run::grain();
  SavedInt("30_BuDuiXunLian") = 1;
  SavedInt("33_BuDuiXunLian") = 1;
  SavedInt("ShiJian_NengLi7") = 1;
  SavedInt("36_BuDuiXunLian") = 1;
  SavedInt("20_BuDuiXunLian") = 1;
  SavedInt("ShiJianChuFa") = 1;
  const run::Income income = run::bookIncome();
  EXPECT_EQ(income.funds, 1300);
  EXPECT_EQ(income.grain, 5879);  // in single precision, 1.05 is a little less
  EXPECT_EQ(income.legion, 16);
  EXPECT_EQ(run::funds(), funds + 1300);
  EXPECT_EQ(run::grain(), grain + 5879);
  EXPECT_EQ(SavedInt("QiangHuaJiaoTan_DURGQUANTITY"), 3);
  EXPECT_EQ(SavedInt("ShiJianChuFa"), 0);

  legion::level() = 10;
  legion::experience() = 150;
  legion::gain(100);
  EXPECT_EQ(legion::level(), 11);
  EXPECT_EQ(legion::experience(), 150);
}

TEST_F(Run, LetsEnemiesGrowWithinTheirLimits) {
  run::enemyStrength() = 0;
  const Node camp(6);
  camp.level() = 1;
  camp.funds() = 5000;
  camp.grain() = 0;
  camp.tradeLimit() = 10;
  run::grow(camp);
  EXPECT_EQ(camp.funds(), 5500);

  run::enemyStrength() = 500;
  run::day() = 300;
  legion::level() = 35;
  for (int day = 0; day < 300; ++day) {
    run::grow(camp), run::promote(camp), run::recruit(camp);
    ASSERT_LE(camp.level(), 30);
    ASSERT_LE(camp.soldiers(), 3 + camp.level() * 3 / 2);
    ASSERT_GE(camp.funds(), 0);
    ASSERT_LT(camp.grain(), 10000000);
  }
  EXPECT_EQ(camp.level(), 30);

  camp.soldiers() = 46;  // two below the limit
  camp.funds() = 1000000;
  run::recruit(camp);
  EXPECT_EQ(camp.soldiers(), 47);
}

TEST_F(Run, HasWeatherOnlyWhereItsRulesDo) {
  const std::pair<int, std::set<std::string>> cases[] = {{0, {"晴天", "阴天", "小雨", "大雨"}}, {1, {"晴天"}}};
  for (const auto& [off, skies] : cases) {
    run::rule(run::rules::weather) = off;
    std::set<std::string> seen;
    for (int i = 0; i < 100; ++i) run::drawWeather(), seen.insert(run::weather());
    EXPECT_EQ(seen, skies);
  }
}

// The sanitizers watch this one.
TEST_F(Run, SurvivesWhatADamagedSaveHolds) {
  for (const int number : {INT_MAX, INT_MIN, -5}) {
    for (const chapters::Spot& spot : chapters::country(0)) {
      const Node node(spot.node);
      for (const SavedInt& value : {node.level(), node.soldiers(), node.funds(), node.grain(), node.trade(),
                                    node.tradeLimit(), node.farming()}) {
        value = number;
      }
    }
    legion::level() = number;
    SavedInt("JunShi_Zhi") = number;
    run::enemyStrength() = number;
    run::bookIncome();
    run::occupy(Node(6));
    EXPECT_GE(Node(6).trade(), 0);
  }
}

TEST_F(Run, NewDaysRenewHeroesAndServices) {
  roster::Member(0).stamina() = 95;
  roster::Member(0).action() = "已行动";
  SavedInt("RenLiZiYuan_Lv") = 2;
  attacks::countdown() = 5;
  run::nextDay();
  EXPECT_EQ(run::day(), 2);
  EXPECT_EQ(run::daylight(), "月亮");
  EXPECT_EQ(attacks::countdown(), 4);
  EXPECT_EQ(roster::Member(0).stamina(), 100);
  EXPECT_EQ(roster::Member(0).action(), "未行动");
  EXPECT_EQ(SavedInt("JiuGuan_ShuaXinDian"), 3);
  EXPECT_EQ(SavedText("LiangDianShuaXin"), "未刷新");
}

TEST_F(Run, EnemiesMarchAgainstTheForemostPlace) {
  attacks::countdown() = 1;
  attacks::tick();
  EXPECT_FALSE(attacks::coming(0));
  attacks::countdown() = 0;
  attacks::capital(1) = -99;
  attacks::tick();
  EXPECT_GE(attacks::countdown(), 2);
  EXPECT_EQ(attacks::coming(0)->target, 0);
  EXPECT_EQ(attacks::state(1), attacks::marching);
  EXPECT_FALSE(attacks::coming(1)) << "nobody stands behind this number";

  for (const int node : {2, 98, 100, 5}) Node(node).power() = run::ourPower();
  EXPECT_EQ(attacks::coming(0)->target, 5) << "the capital lies behind the front";
  for (const chapters::Spot& spot : chapters::country(0))
    if (spot.node != 0) Node(spot.node).power() = "中立";
  EXPECT_FALSE(attacks::coming(0));
}

TEST_F(Run, AttackersAreLedByTheDayAndTheLegion) {
  attacks::Generals generals;
  const Node army = run::enemyArmy();
  run::day() = 9;
  attacks::compose(0, 0, generals);
  EXPECT_EQ(army.officer(1), "");
  EXPECT_EQ(army.troops(), "1章军队低级");
  EXPECT_EQ(army.soldiers(), 5);
  EXPECT_EQ(army.level(), 1);

  run::day() = 15;
  legion::level() = 12;
  attacks::compose(0, 1, generals);
  EXPECT_EQ(army.name(), "叛军进攻部队");
  EXPECT_EQ(army.officer(1), "GaoJiFaShi");
  EXPECT_EQ(army.officer(2), "ShengZhiZhe");
  EXPECT_EQ(army.officer(3), "");
  EXPECT_EQ(army.level(), 12);
  EXPECT_EQ(army.soldiers(), 8);
  EXPECT_EQ(army.troops(), "1章军队中级");

  run::day() = 34;
  run::event(2) = 1;
  attacks::compose(2, 1, generals);
  EXPECT_EQ(army.soldiers(), 20) << "the refused general brings more";
  attacks::compose(3, 1, generals);
  EXPECT_EQ(army.power(), "赵宇军");
  attacks::power(1) = "奥军";  // in the last chapter it is whoever stands on the other side
  attacks::compose(4, 1, generals);
  EXPECT_EQ(army.power(), "奥军");

  run::enemyStrength() = 0;  // only named generals, and heroes in their places
  generals = {};
  attacks::compose(0, 0, generals);
  EXPECT_EQ(generals.drawn, 3);
  for (int pick = 0; pick < 20; ++pick) generals.next();
}

TEST_F(Run, NoEnemyIsWithoutACommander) {
  for (const std::string& hero : GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu()) roster::setHired(hero, "玩家雇佣");
  run::enemyStrength() = 0;
  run::day() = 30;
  for (int attack = 0; attack < 20; ++attack) {
    attacks::Generals generals;
    attacks::compose(0, 0, generals);
    ASSERT_NE(run::enemyArmy().commander(), "");
  }
  const Node lost(0), camp(6);
  lost.power() = "叛军";
  lost.commander() = "";  // as older games have it
  const std::string commander = camp.commander();
  attacks::fillCommands(0);
  EXPECT_NE(lost.commander(), "");
  EXPECT_EQ(camp.commander(), commander);
}

TEST_F(Run, GivingUpAPlaceLosesIt) {
  const Node city(0);
  city.trade() = 6;
  city.farming() = 25;
  attacks::state(0) = attacks::marching;
  attacks::Generals generals;
  attacks::compose(0, 0, generals);
  attacks::met() = 0;
  attacks::target(0) = 0;
  EXPECT_FALSE(run::protectedNodeLost());
  EXPECT_EQ(attacks::giveUp(), 0);
  EXPECT_EQ(city.power(), "叛军");
  EXPECT_EQ(city.trade(), 0);
  EXPECT_EQ(city.farming(), 15);
  EXPECT_EQ(attacks::state(0), attacks::quiet);
  EXPECT_TRUE(run::protectedNodeLost());
}

TEST_F(Run, AsksForTheBattleThatIsUp) {
  const Node tower(3);
  tower.soldiers() = 4;
  tower.funds() = 1234;
  roster::formationState(1) = "重伤";
  ASSERT_TRUE(battle::ask(3));
  EXPECT_EQ(SavedText("E_ZhuJiang"), "JunShi_Jian");
  EXPECT_EQ(SavedInt("E_ShiBingShuLiang"), 4);
  EXPECT_EQ(SavedInt("E_JunZi"), 1234);
  EXPECT_EQ(SavedInt("CurrentNode"), 3);
  EXPECT_EQ(SavedText("DiTuTag"), "瞭望塔");
  EXPECT_EQ(SavedText("ZhanDouJinCheng"), "开始");
  EXPECT_EQ(roster::formationState(1), "正常");

  const Node army = run::enemyArmy();
  army.commander() = "LiFeng";
  army.power() = "叛军";
  army.level() = 5;
  army.soldiers() = 10;
  run::armyTarget() = 0;
  kind::word() = kinds::defence;
  ASSERT_TRUE(battle::ask(3));
  EXPECT_EQ(SavedText("E_ZhuJiang"), "LiFeng");
  EXPECT_EQ(SavedInt("E_JunZi"), 4500);
  EXPECT_EQ(SavedInt("CurrentNode"), 0);
  EXPECT_EQ(SavedInt("ZhanDou_BGM"), 1);
  EXPECT_EQ(SavedText("DiTuTag"), "城");

  kind::word() = "事件战斗_玩家进攻";  // the event's army, on the chosen field
  ASSERT_TRUE(battle::ask(0));
  EXPECT_EQ(SavedText("E_ZhuJiang"), "LiFeng");

  kind::word() = "单挑";
  SavedText("E_ZhuJiang") = "NvCiKe";
  ASSERT_TRUE(battle::ask(3));
  EXPECT_EQ(SavedText("E_ZhuJiang"), "NvCiKe") << "a duel has its opponent";

  kind::word() = "斗技场";
  for (const auto& [level, least, most] : {std::tuple(9, 0, 0), std::tuple(10, 3, 5), std::tuple(25, 5, 9)}) {
    SavedInt("DouJiChang_Lv") = level;
    ASSERT_TRUE(battle::ask(101));
    EXPECT_GE(SavedInt("E_ShiBingShuLiang"), least);
    EXPECT_LE(SavedInt("E_ShiBingShuLiang"), most);
  }
  kind::word() = "普通";
  EXPECT_FALSE(battle::ask(3));
}

TEST_F(Run, EndsWithWhatItWasWorth) {
  struct Case {
    int day, soldiers, commanders, difficulty, score;
    const char* grade;
    int experience, chests;
  };
  for (const Case& each : {Case{10, 600, 50, 300, 13600, "A", 1870, 2}, Case{1, 1290, 0, 100, 16000, "SSS", 2580, 2},
                           Case{1, 1289, 0, 99, 15998, "SS", 2191, 0}, Case{60, 0, 0, 1000, 2800, "C", 0, 4}}) {
    run::day() = each.day;
    run::soldiersKilled() = each.soldiers;
    run::commandersKilled() = each.commanders;
    run::difficulty() = each.difficulty;
    account::level() = 100;
    account::experience() = 0;
    SavedInt("TongGuanChengJiu_0") = 0;
    const run::Victory victory = run::settleVictory();
    EXPECT_EQ(victory.score, each.score);
    EXPECT_NE(victory.grade.find(">" + std::string(each.grade) + "<"), std::string::npos) << victory.grade;
    EXPECT_EQ(account::experience(), each.experience);
    EXPECT_EQ(victory.spoils.chests, each.chests);
    EXPECT_EQ(SavedInt("TongGuanChengJiu_0"), each.difficulty >= 100);
    EXPECT_EQ(run::active(), 0);
  }

  const int gold = SavedInt(money::gold), coupons = SavedInt(money::coupons);
  run::soldiersKilled() = 800;
  run::commandersKilled() = 300;
  EXPECT_EQ(run::payUnpaidKills().experience, 1650);
  EXPECT_EQ(SavedInt(money::gold), gold + 15000);
  EXPECT_EQ(SavedInt(money::coupons), coupons + 200);
  run::soldiersKilled() = 800;
  run::commandersKilled() = 300;
  EXPECT_EQ(run::settleDefeat().gold, 22000);
  EXPECT_FALSE(run::unpaidKills());
}

TEST_F(Run, FormationsHoldWhoMayFight) {
  const int men = formation::pointsOfAll();
  roster::Recruit recruit;
  recruit.tag = "ShiLaiMu";
  roster::join(roster::findPlace(), recruit);
  const int dog = roster::findPlace();
  recruit.tag = "DaBai";
  roster::join(dog, recruit);
  EXPECT_EQ(roster::formation(0), 0);
  EXPECT_EQ(formation::pointsOfAll(), men + Record("DaBai").integer("TSD")) << "one of its animals comes along";
  roster::formation(3) = dog;      // a pet among the men
  roster::formation(9) = 1;        // a man among the pets
  formation::tidy();
  EXPECT_EQ(formation::positionOf(dog), -1);
  EXPECT_EQ(formation::positionOf(1), 1) << "where he stood before";
  roster::Member(1).action() = "已行动";
  formation::tidy();
  EXPECT_EQ(formation::positionOf(1), -1);

  roster::formation(2) = dog;
  roster::Member(dog).number() = roster::nobody;  // gone, but not from the formation
  formation::tidy();
  EXPECT_EQ(roster::formation(2), roster::nobody);

  for (const char* who : {"ZhaoYun", "JunShi_Jian", "JunShi_Gong"}) GuDingShuJuHuoQu::JuSeJiaRu_ZhanYi(who, 1);
  for (int places = formation::roomForMore(); places > 0; --places) {  // it tells how many, all together
    int cheapest = -1;
    for (const roster::Member one : roster::members())
      if (!formation::isPet(one.tag()) && formation::positionOf(one.place()) < 0 && one.action() != roster::acted &&
          (cheapest < 0 || one.record().integer("TSD") < roster::Member(cheapest).record().integer("TSD")))
        cheapest = one.place();
    int position = 1;
    while (roster::formation(position) != roster::nobody) ++position;
    roster::formation(position) = cheapest;
  }
  EXPECT_EQ(formation::roomForMore(), 0);
  EXPECT_LE(formation::pointsUsed(), formation::pointsOf(0));

  const int points = formation::pointsOf(0);
  SavedInt("43_BuDuiXunLian") = 1;
  EXPECT_EQ(formation::pointsOf(0), points + 70);
  EXPECT_TRUE(formation::roomForLoot());
  for (int cell = 0; cell < 48; ++cell) SavedText("Grid_", cell) = "GangJian";
  EXPECT_FALSE(formation::roomForLoot());
  for (const int deal : {14, 21}) deals::strike(deal);  // gear that finds no room
  warehouseCell(7).clear();
  EXPECT_TRUE(formation::roomForLoot());
}

TEST_F(Run, PartiesKeepTheirClassSkillsInEveryRun) {
  const auto skills = [](int place) {
    std::set<int> known;
    for (int k = 0; k < roster::skillSlots; ++k) known.insert(roster::Member(place).skill(k));
    return known;
  };
  const auto first = skills(0), companion = skills(1);
  EXPECT_TRUE(first.contains(2)) << "what a swordsman learns";
  run::begin();
  protagonist::make({.skill = 2});  // the same as his class gives
  companion::setOut("ZhaoFei");
  EXPECT_EQ(skills(0), first);
  run::begin();
  protagonist::make({});
  companion::setOut("ZhaoFei");
  EXPECT_EQ(skills(0), first);
  EXPECT_EQ(skills(1), companion);
  EXPECT_EQ(roster::hired("ZhaoFei"), "玩家雇佣");
  EXPECT_EQ(roster::Member(0).stamina(), 100);
}

TEST(CampaignSetup, MakesTheProtagonistThatWasChosen) {
  Game game;
  beginNewGame();
  SavedInt("ZhuJueQiBingJieSuo_DURGQUANTITY") = 1;
  EXPECT_TRUE(protagonist::unlocked("QingQiBing"));
  SavedInt("ZhuJueQiBingJieSuo_DURGQUANTITY") = 0;
  EXPECT_TRUE(protagonist::unlocked("QingQiBing")) << "for good";
  EXPECT_FALSE(protagonist::unlocked("GongJianShou"));

  protagonist::Choice choice{.profession = "QingQiBing", .attributes = {40, 80, 70, 60, 61}, .skill = 6};
  EXPECT_TRUE(protagonist::allowed(choice));
  EXPECT_EQ(protagonist::pointsLeft(choice), 39);
  protagonist::make(choice);
  const Record he("ZhuJue");
  EXPECT_EQ(he.integer("MHP"), 152);
  EXPECT_EQ(he.text("WEAPON"), "LiangChanChangQiang");
  EXPECT_EQ(he.text("BODY"), "LiangChanQingJia");
  EXPECT_EQ(he.integer("SKILL", 0), 14);
  EXPECT_EQ(he.integer("DangQianPiFu"), 2);
  EXPECT_EQ(SavedInt("ZhuDong_6"), 0);
  EXPECT_EQ(SavedInt("BeiDong_0"), 0) << "no book for a passive that was not chosen";

  choice.attributes[0] = 39;
  EXPECT_FALSE(protagonist::allowed(choice));
  choice.attributes = {70, 70, 70, 70, 70};
  EXPECT_TRUE(protagonist::allowed(choice));
  choice.attributes[4] = 71;
  EXPECT_FALSE(protagonist::allowed(choice));
}

TEST(CampaignSetup, KnowsHowHardTheRulesAre) {
  Game game;
  beginNewGame();
  usualRules();
  runRules::Sliders sliders;
  EXPECT_EQ(runRules::difficulty(sliders), 210);
  EXPECT_EQ(runRules::objection(sliders), "");
  EXPECT_EQ(runRules::gradeOf(100), "<color=white>萌新</color>");
  EXPECT_EQ(runRules::gradeOf(300), "<color=white>普通</color>");
  EXPECT_EQ(runRules::gradeOf(1000), "<color=yellow>修罗</color>");
  EXPECT_EQ(runRules::gradeOf(1001), "<color=red>地狱</color>");
  sliders.resources = 0.2f;
  EXPECT_EQ(runRules::objection(sliders), "初始资源最少设定50%");
  sliders.days = 24;
  EXPECT_EQ(runRules::objection(sliders), "关卡天数最少需要25天");
  sliders = {.enemy = 0.14f};
  EXPECT_EQ(runRules::difficulty(sliders), 147);
  EXPECT_EQ(runRules::objection(sliders), "100<整体强度<300时敌人强度最少需要达到100%");
  sliders = {.days = 90, .revivals = 30};
  EXPECT_EQ(runRules::objection(sliders), "某项设置未达标!");
}

// What data/chapters.tsv advises, in whatever order: where the player can't go on at once, he reads what helps.
TEST(CampaignSetup, LetsThePlayerFollowTheAdvice) {
  std::vector<std::string_view> advised[] = {
      {"DiRenDengJiMoShi", "KaiFaXianZhi", "ShouShangXingShi", "ZengJiaZiYuanHuoQu"},
      {"DiJunRenYuanJun", "DiRenDengJiMoShi", "ShouShangXingShi", "ZengJiaZiYuanHuoQu"},
      {"DiJunRenYuanJun", "DiRenDengJiMoShi", "KaiFaXianZhi", "ShouShangXingShi"}};
  Game game;
  beginNewGame();
  const runRules::Sliders usual;
  for (auto& switches : advised) {
    do {
      usualRules();
      for (const std::string_view name : switches) {
        const SavedInt turned(name);
        turned = 1 - turned;
        if (runRules::objection(usual).empty()) continue;
        const Trial trial;
        const std::string way = runRules::remedy(usual);
        runRules::Sliders followed;
        if (const size_t strength = way.find("调到"); strength != std::string::npos)
          followed.enemy = std::stof(way.substr(strength + std::strlen("调到"))) / 500;
        else
          SavedInt("ShouShangXingShi") = 1;
        EXPECT_EQ(runRules::objection(followed), "") << way;
        EXPECT_EQ(followed.enemy > usual.enemy, way.find("想更难") != std::string::npos) << way;
      }
      EXPECT_EQ(runRules::objection(usual), "");
      if (&switches != advised) continue;
      const runRules::Sliders weakest = {.enemy = 0.126f};
      EXPECT_EQ(runRules::difficulty(weakest), 100) << "enough for the next chapter, and for an enemy at 63 %";
      EXPECT_EQ(runRules::objection(weakest), "");
      for (int strength = 99; strength > 63; --strength)  // on the way there
        EXPECT_TRUE(runRules::remedy({.enemy = static_cast<float>(strength) / 500}).ends_with("调到63%。")) << strength;
    } while (std::ranges::next_permutation(switches).found);
  }
}

TEST_F(Run, ShopsOfferWhatTheLegionAndTheSmithsCan) {
  equipmentStock::redraw();
  for (int line = 0; line < equipmentStock::lines; ++line) {
    const Piece piece = shopLine(line).read();
    const int traits = static_cast<int>(std::ranges::count_if(piece.traits, [](int trait) { return trait != 0; }));
    EXPECT_EQ(piece.enhance, 0);
    EXPECT_GE(piece.refine, 90);
    EXPECT_LT(piece.refine, 110);
    EXPECT_EQ(traits, GearRecord(piece.tag).precious() ? 4 : equipmentStock::traitsFor(piece.refine)) << piece.tag;
  }
  SavedInt("15_BuDuiXunLian") = 1;
  EXPECT_EQ(equipmentStock::craft().refinement, 130);
  EXPECT_EQ(equipmentStock::craft().stars, 3);
  itemStock::soldOut(26) = 1;
  itemStock::redraw();
  EXPECT_EQ(itemStock::soldOut(26), 0);
  for (int line = 0; line < itemStock::lines; ++line) EXPECT_FALSE(ItemRecord(itemStock::item(line).get()).name().empty());
}
