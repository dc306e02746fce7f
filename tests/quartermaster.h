// Spends what a run has as a thoughtful player would: on soldiers, trade, training, drill, gear and potions, with the
// controls of a stronghold.
#pragma once

#include <algorithm>
#include <optional>
#include <string>

#include "battle/item_bar.h"
#include "campaign/chapters/chapter.h"
#include "campaign/map/development_screen.h"
#include "campaign/run/development.h"
#include "campaign/run/node.h"
#include "campaign/run/training.h"
#include "campaign/shops/drill_ground.h"
#include "campaign/shops/item_shop.h"
#include "campaign/shops/provisions.h"
#include "campaign/shops/stocks.h"
#include "store/catalogue.h"
#include "store/legion.h"
#include "store/run.h"
#include "tests/lineup.h"
#include "tests/needs.h"
#include "tests/outfitter.h"
#include "tests/player.h"
#include "tests/recruiter.h"
#include "tests/thrift.h"

class Quartermaster {
 public:
  explicit Quartermaster(Player& player) : outfitter(player), recruiter(player), player_(player) {}

  Outfitter outfitter;
  Recruiter recruiter;

  // In the capital, whose page is open.
  void workInCapital() {
    outfitter.takeHeirlooms();
    tradeGrain();
    if (lineup(true).size() < 8) recruiter.hire(recruitmentOffice, run::funds() / 2);
    if (needs::lacksHero() && run::funds() > 11500) recruiter.hire(tavern);
    const bool bombsFirst = needs::lacksBombs() && run::day() >= thrift().bombsFirst;
    if (bombsFirst) buyGoods();
    const bool learns = !bombsFirst || run::funds() >= 9000;  // else it is for the next bombs
    develop();  // a step of trade pays for itself by the next day or two
    if (learns) learn();
    if (run::funds() > 8000) recruiter.hire(tavern, 1000);
    if (!needs::lacksBombs()) recruiter.hire();
    if (needs::lacksBombs() || (bombs::count() < 6 && needs::marches())) buyGoods();
    if (learns) learn();
    buyGoods();
    outfitter.buyGear();
    if (run::funds() > 4000 && !needs::lacksBombs()) recruiter.hire();
    if (run::funds() > 20000) recruiter.hire(tavern, 5000);
  }

  // In any other place of the player's, whose page is open.
  void workElsewhere() {
    if (player_.canPress("JuDianKaiFa.GengXinXianShi")) develop();
    drillHere();
  }

  struct Plan {
    development::Work work;
    int node;
  };

  // What brings most within eight days, in all cities. Skill raises the income of all places, and opens the trainings.
  static std::optional<Plan> bestWork() {
    using development::Work;
    if (run::funds() < 600 || development::stepsLeft() < 1) return std::nullopt;
    constexpr float grainWorth = 0.12f;  // in funds
    const float all = 1 + static_cast<float>(development::militarySkill()) / 100;
    const run::Yield day = needs::dailyYield();
    std::optional<Plan> best;
    float most = 0;
    const auto weigh = [&](Work work, int node, float brings) {
      const development::State state = development::state(work, node);
      const float worth = 8 * brings - static_cast<float>(state.price);
      if (!canPay(state) || (best && worth <= most)) return;
      best = Plan{work, node};
      most = worth;
    };
    const float sum = static_cast<float>(day.funds) + grainWorth * static_cast<float>(day.grain);
    weigh(Work::military, run::capital(), learnsSkill() ? 1e6f : 0.042f * sum / all);
    for (const chapters::Spot& spot : chapters::country(run::chapter())) {
      if (!run::Node(spot.node).ours() || run::Node(spot.node).terrain() != "城") continue;
      weigh(Work::trade, spot.node, 250 * all);
      weigh(Work::farming, spot.node, grainWorth * 1400 * all);
    }
    return best;
  }

  // Trade first, since a step pays for itself in two days; but soon enough skill for the first trainings.
  void develop() {
    using development::Work;
    if (run::funds() < 600 || development::stepsLeft() < 1) return;
    const int node = findOne<JuDianKaiFa>()->DangQianJuDian;
    player_.press("JuDianKaiFa.GengXinXianShi");
    if (player_.canPress("hide development-tip")) player_.press("hide development-tip");
    while (development::stepsLeft() > 0 && !testing::Test::HasFailure()) {
      const std::optional<Work> next = nextWork(node);
      if (!next) break;
      player_.press(*next == Work::military ? "JuDianKaiFa.JunShiKaiFa"
                    : *next == Work::trade  ? "JuDianKaiFa.ShangYeKaiFa"
                                            : "JuDianKaiFa.NongYeKaiFa");
      if (!player_.canPress("JuDianKaiFa.QueRenKaiFa")) break;
      player_.press("JuDianKaiFa.QueRenKaiFa");
    }
    player_.press("hide development");
  }

  // What can be done there today.
  static bool hasWork(int node) {
    const run::Node place(node);
    return (drill::standsAt(node) && place.barracksRest() == 0 && run::funds() > 1500) ||
           (place.terrain() == "城" && development::stepsLeft() > 0 && place.tradeLimit() > place.trade());
  }

  // Something to drink for the next battles, and bombs for their commanders. Who is rich also buys coke, with which the
  // smiths put stars on gear.
  void buyGoods() {
    const auto held = [](const char* restores = "DURGHP", int least = 300) {
      int owned = 0;
      for (const std::string& item : DaoJuLan::DaoJuKu)
        if (ItemRecord(item).integer(restores) >= least) owned += ItemRecord(item).owned();
      return owned;
    };
    const auto spare = [] { return run::funds() > (needs::lacksBombs() ? 4000 : 9000); };
    const bool rich = run::funds() > 20000;
    if ((held() >= 10 || run::funds() < 1500) && !spare()) return;
    player_.press("show item_shop");
    if (player_.canPress("hide item-shop-tip")) player_.press("hide item-shop-tip");
    const DaoJuDian& shop = *findOne<DaoJuDian>();
    for (bool others = true; others && !testing::Test::HasFailure();) {
      for (int line = 0; line < itemStock::shown(); ++line) {
        const ItemRecord item(itemStock::item(line).get());
        const int price = itemStock::priceOf(item.tag());
        const bool heals = item.integer("DURGHP") >= std::max(300, price) && held() < 10;
        const bool wakes = 7 * item.integer("DURGMP") >= 2 * price && held("DURGMP", 100) < 5;  // mana
        const bool bursts =
            std::ranges::count(bombs::kinds, item.tag()) && bombs::count() < (needs::longSiege() ? 52 : 40) && spare();
        const bool wanted = heals || wakes || bursts || (rich && item.tag() == "QiangHuaJiaoTan");
        if (!wanted || itemStock::soldOut(line) != 0 || price > run::funds() - 1000) continue;
        shop.jnlist[static_cast<size_t>(line)]->XuanZhong();
        player_.press("DaoJuDian.GouMai");
      }
      others = spare() && itemStock::points() > 0;
      if (others) player_.press("DaoJuDian.ShuaChuShangPin");
    }
    player_.press("hide item_shop");
  }

  // --- Development and training ---

  static bool learnsSkill() { return run::day() >= 3 && development::militarySkill() < 10; }

  // At this place; none when it is done, or when another place has more use for the day's last works.
  static std::optional<development::Work> nextWork(int node) {
    using development::Work;
    if (thrifty()) {
      const std::optional<Plan> best = bestWork();
      if (!best || (best->node != node && best->work != Work::military)) return std::nullopt;
      return best->work;
    }
    for (const Work work : {learnsSkill() ? Work::military : Work::trade, Work::trade, Work::military, Work::farming})
      if (canPay(development::state(work, node))) return work;
    return std::nullopt;
  }

  static bool canPay(const development::State& state) { return !state.complete() && state.price <= run::funds() - 300; }

  // Each training takes a point, of which there is one a level: they run out long before the funds do. So the army
  // comes first, and trade last.
  static int nextTraining() {
    constexpr int school = 34;  // it leads to an adviser, but raises the legion each day
    const auto next = [](int lesson) {
      return !run::trained(lesson) && training::open(lesson) && !(needs::marches() && lesson == school);
    };
    if (thrifty() && run::trained(0))  // ... but who is short of money begins with what brings some
      for (const int trade : {30, 31})
        if (next(trade)) return trade;
    for (const int lesson :
         {0, 38, 1, 2, 3, 39, school, 36, 35, 40, 41, 4, 5, 6, 7, 8, 9, 22, 23, 24, 25, 37, 42, 43, 30, 31})
      if (next(lesson)) return lesson;
    return training::none;
  }

  void learn() {
    while (!testing::Test::HasFailure()) {
      const int lesson = nextTraining();
      if (lesson == training::none || training::ask(lesson) != training::Answer::allowed) return;  // saves for it
      player_.press("JuDianKaiFa.GengXinXianShi");
      player_.press("JuDianKaiFa.BuDuiGengXinXianShi");
      player_.pressObject("training-" + std::to_string(lesson));
      player_.press("JuDianKaiFa.QueRenShengJi");
      player_.press("hide trainings");
      player_.press("hide development");
    }
  }

  // Everybody to the legion's level, and the legion to a higher one.
  void drillHere() {
    const run::Node place(findOne<JuDianKaiFa>()->DangQianJuDian);
    if (!drill::standsAt(place.number()) || place.barracksRest() != 0) return;
    player_.press("XunLianChangController.JinRuXunLianChang");
    int behind = 0;
    for (const roster::Member member : roster::members()) behind += std::max(0, legion::level() - member.level());
    const bool army = behind >= 6 && drill::armyCanTrain(place.number());
    const drill::Fee fee = drill::feeForLegion();
    // Garrisons that follow the legion only grow by its lessons.
    const bool follow = run::garrisonsFollowLegion();
    if (army || (!follow && fee.funds > 0 && run::funds() > 5000 + fee.funds && run::grain() > 60000 + fee.grain)) {
      player_.press(army ? "XunLianChangController.QuanJunXunLian" : "XunLianChangController.JunTuanXunLian");
      player_.press(army ? "XunLianChangController.QueRenXunLian" : "XunLianChangController.QueRenJunTuanXunLian");
      player_.press("XunLianChangController.JinRuXunLianChang");
    }
    player_.press("hide drill_ground");
  }

  // Enough for a long battle and for the drill, or for a siege, once that can be paid; what nobody could eat is sold.
  void tradeGrain() {
    const int funds = run::funds();
    const int rounds = needs::longSiege() && bombs::count() >= 20 ? 100
                       : needs::marches() || !needs::seesCity()   ? 15
                       : funds > 150000                           ? 60
                       : funds > 100000                           ? 45
                       : run::day() > 14                          ? 30
                                                                  : 20;
    const int lessons = needs::canDrill() && funds > 20000 ? std::min(drill::feeForArmy().grain, 600000) : 0;
    const int siege = thrifty() && needs::seesCapital() ? thrift().siegeFood : 0;
    const int city = thrifty() ? thrift().cityFood * 6 / 5 : 220000;
    const int least = std::max({rounds * needs::meal(), needs::seesCity() ? city : 90000, siege}) + lessons;
    const int plenty = needs::longSiege() ? 120 : needs::marches() ? 25 : 60;  // rounds
    const int most = std::max(plenty * needs::meal(), 300000) + siege + lessons;
    const int held = run::grain();
    if (held >= least && held <= most + 10000) return;
    player_.press("provisions/JunLiangDian.JinRuJunLiangDian");
    if (held < least && funds > 500) {
      player_.pressText("我要买粮");
      const int price = (least - held) / 1000 * grainPrice::buying();
      player_.slide("funds-to-spend", static_cast<float>(std::min(funds * 2 / 3, price)));
      player_.press("JunLiangDian.QueRenGouMaiJunLiang");
    } else if (held > most) {
      player_.pressText("我要卖粮");
      player_.slide("grain-to-sell", static_cast<float>(held - most));
      player_.press("JunLiangDian.QueRenMaiChuJunLiang");
    }
    player_.press("hide provisions");
  }

  Player& player_;
};
