// Spends what a run has as a thoughtful player would: on soldiers, trade, training, drill, gear and potions, with the
// controls of a stronghold.
#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "battle/item_bar.h"
#include "campaign/chapters/attacks.h"
#include "campaign/chapters/chapter.h"
#include "campaign/map/development_screen.h"
#include "campaign/members/class_change.h"
#include "campaign/members/equipment.h"
#include "campaign/members/fitting.h"
#include "campaign/members/learning.h"
#include "campaign/members/roster_screen.h"
#include "campaign/members/smith.h"
#include "campaign/run/development.h"
#include "campaign/run/node.h"
#include "campaign/run/training.h"
#include "campaign/shops/drill_ground.h"
#include "campaign/shops/equipment_shop.h"
#include "campaign/shops/heirloom_screen.h"
#include "campaign/shops/hiring_screen.h"
#include "campaign/shops/item_shop.h"
#include "campaign/shops/provisions.h"
#include "campaign/shops/shelf.h"
#include "campaign/shops/stocks.h"
#include "roster/classes.h"
#include "store/catalogue.h"
#include "store/formulas.h"
#include "store/legion.h"
#include "store/run.h"
#include "store/warehouse.h"
#include "tests/lineup.h"
#include "tests/player.h"
#include "tests/strength.h"
#include "tests/thrift.h"

class Quartermaster {
 public:
  explicit Quartermaster(Player& player) : player_(player) {}

  // In the capital, whose page is open.
  void workInCapital() {
    takeHeirlooms();
    tradeGrain();
    if (lineup(true).size() < 8) hire(recruitmentOffice, run::funds() / 2);
    if (lacksHero() && run::funds() > 11500) hire(tavern);
    const bool bombsFirst = lacksBombs() && run::day() >= thrift().bombsFirst;
    if (bombsFirst) buyGoods();
    const bool learns = !bombsFirst || run::funds() >= 9000;  // else it is for the next bombs
    develop();  // a step of trade pays for itself by the next day or two
    if (learns) learn();
    if (run::funds() > 8000) hire(tavern, 1000);
    if (!lacksBombs()) hire();
    if (lacksBombs() || (bombs::count() < 6 && marches())) buyGoods();
    if (learns) learn();
    buyGoods();
    newGear_ |= buyGear();
    if (run::funds() > 4000 && !lacksBombs()) hire();
    if (run::funds() > 20000) hire(tavern, 5000);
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
    const run::Yield day = dailyYield();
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

  // Better gear for everybody; the rest is sold. Lessons and better classes too.
  void outfit() {
    newGear_ = false;
    player_.press("show campaign_menu");
    player_.press("roster/JueSeZhuangBei.Show");
    player_.press("JueSeZhuangBei.OpenZhaungBei");
    if (player_.canPress("hide gear-tip")) player_.press("hide gear-tip");
    const Ref<EquipScript> screen = findOne<EquipScript>();
    do {
      for (size_t k = 0; k < screen->jnlist.size(); ++k) {
        const Ref<WareHouseGridScript> cell = screen->jnlist[k];
        if (!cell->ZhuangBeiXinXiText->text.empty() || !better(cell->GridTag, screen->JueSeHaoMa)) continue;
        cell->DianJi();
        player_.press("EquipScript.ZhuangBeiDaoJueSe(0)");
      }
      const std::vector<int> army = lineup(true);
      if (std::ranges::find(army, screen->JueSeHaoMa + 0) != army.end())
        for (const char* part : {"JueSeWuQi", "JueSeHuJia"}) addStars(part);
      train(screen->JueSeHaoMa);
      player_.press("RoleInformation.XiaYiWei");
    } while (screen->JueSeHaoMa != 0 && !testing::Test::HasFailure());
    player_.press("show sell-all");
    player_.press("EquipScript.YiJianChuShou");
    player_.press("hide member_panel");
    player_.press("JueSeZhuangBei.Exit");
    player_.wait(0.2f);
  }
  bool newGear() const { return newGear_; }

  // What a day brings, without the trainings that add to it.
  static run::Yield dailyYield() {
    run::Yield sum;
    for (const chapters::Spot& spot : chapters::country(run::chapter())) {
      const run::Node place(spot.node);
      if (!place.ours()) continue;
      const run::Yield yield = run::yieldOf(place);
      sum.funds += yield.funds;
      sum.grain += yield.grain;
    }
    return sum;
  }

  // Each battle raises the legion, and only bombs fell the lords of chapters 3 and 4. So where the garrisons follow the
  // legion, he prepares in peace, keeps it low, and then marches straight for their capitals.
  static bool marches() {
    return (run::chapter() == 2 || run::chapter() == 3) && run::rule(run::rules::enemyLevels) != 0;
  }

  // Whether there is enough to eat for an attack on this place.
  static bool canFeed(const run::Node& place, bool goal) {
    if (!thrifty() || run::day() > run::dayLimit() - 6) return true;
    const int siege = goal ? thrift().siegeFood * 4 / 5 : place.terrain() == "城" ? thrift().cityFood : 0;
    return run::grain() >= std::max(thrift().meals * meal(), siege);
  }

  // Whether food and bombs are at hand for this capital.
  static bool readyFor(const run::Node& capital) {
    if (!marches() || run::day() > run::dayLimit() - 5) return true;
    if (longSiege()) return bombs::count() >= bombs::forStarSoul && run::grain() > 80 * meal();
    return bombs::count() >= 6 + capital.level() / 2 && bombs::fell(capital) && run::grain() > 15 * meal();
  }

  // The same for the way there. Those who attack grow with the days, so he does not wait for ever.
  static bool readyForWar() {
    if (attacks::possible()) return bombs::count() >= 12;  // for a second one
    if (run::day() >= 35) return true;
    return longSiege() ? bombs::count() >= 38 && run::grain() > 90 * meal() : bombs::count() >= 30;
  }

  // What a common soldier costs, roughly.
  static int recruitFee() { return 700 + 180 * legion::level(); }

  // Recruits come with the level of the legion, and with gear for it: whoever has fallen far behind makes room
  // for them. Says whether anybody had to go.
  bool renew() {
    const int level = legion::level();
    int room = std::min((run::funds() - 3000) / recruitFee(), 8);
    std::vector<int> behind;
    for (int place = 1; place < roster::places; ++place) {
      const roster::Member member(place);
      if (!member.here()) --room;
      if (member.here() && member.record().integer("IFYX") == 0 && member.level() <= level - 3) behind.push_back(place);
    }
    if (room <= 0 || behind.empty()) return false;
    std::ranges::stable_sort(behind, {}, [](int place) { return int{roster::Member(place).level()}; });
    behind.resize(std::min(behind.size(), static_cast<size_t>(room)));
    player_.press("show campaign_menu");
    player_.press("roster/JueSeZhuangBei.Show");
    for (const int place : behind) {
      for (const Ref<RosterChoice>& choice : findAll<RosterChoice>())
        if (choice->sibling<HeroButton>()->JueSeHaoMa == place && choice->object().active()) {
          choice->choose();
          break;
        }
      player_.press("JueSeZhuangBei.JueSeLiDuiShow");
      player_.press("JueSeZhuangBei.JueSeLiDuiButton");
    }
    player_.press("JueSeZhuangBei.Exit");
    player_.wait(0.2f);
    return true;
  }

  // Whether the army has a ground to drill on.
  static bool canDrill() {
    return std::ranges::any_of(chapters::country(run::chapter()), [](const chapters::Spot& spot) {
      return run::Node(spot.node).ours() && drill::standsAt(spot.node);
    });
  }

 private:
  // --- Gear and potions ---

  // Whatever the account has gathered, as far as this run may take it along: the best first.
  void takeHeirlooms() {
    const auto waits = [](const std::string& tag) {
      return heirlooms::owned(tag) == 1 && heirlooms::inRun(tag) == "未使用" &&
             heirlooms::taken(GearRecord(tag).quality()) < heirlooms::allowance();
    };
    if (std::ranges::none_of(GuDingShuJuHuoQu::ZhuangBeiTags, waits)) return;
    player_.press("heirlooms/ChuanChengJieMian.ShuaXinXianShi");
    if (player_.canPress("hide heirloom-tip")) player_.press("hide heirloom-tip");
    const ChuanChengJieMian& vault = *findOne<ChuanChengJieMian>();
    while (formation::roomForLoot() && !testing::Test::HasFailure()) {
      Ref<ChuanChengZhuangBeiButton> best;
      int most = 0;
      for (const Ref<ChuanChengZhuangBeiButton>& each : vault.jnlist) {
        if (!waits(each->ZhuangBeiTag)) continue;
        const std::vector<Fitting> whom = fittings(Piece(each->ZhuangBeiTag, 100));
        if (whom.empty() || whom.front().gain <= most) continue;
        most = whom.front().gain;
        best = each;
      }
      if (!best) break;
      const std::string tag = best->ZhuangBeiTag;
      best->XuanZeZhuangBei();
      player_.press("ChuanChengJieMian.QueRenShiYongGaiZhaungBei");
      player_.press("hide heirloom-answer");
      if (waits(tag)) break;  // heirlooms only go into the first cells of the warehouse
      newGear_ = true;
    }
    player_.press("hide heirlooms");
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
    const auto spare = [] { return run::funds() > (lacksBombs() ? 4000 : 9000); };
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
            std::ranges::count(bombs::kinds, item.tag()) && bombs::count() < (longSiege() ? 52 : 40) && spare();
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

  // One piece for each whom it makes clearly better; says whether there was any.
  bool buyGear() {
    if (run::funds() < 3000 || saves()) return false;
    player_.press("show equipment_shop");
    if (player_.canPress("hide equipment-shop-tip")) player_.press("hide equipment-shop-tip");
    std::vector<int> dressed;
    for (const ZhuangBeiDian& shop = *findOne<ZhuangBeiDian>();;) {
      Ref<WuPinLan> best;
      float most = run::funds() > 60000 ? 0.3f : run::funds() > 12000 ? 3 : 8;  // for 1000 funds
      int whom = -1;
      for (const Ref<WuPinLan>& offer : shop.jnlist) {
        if (equipmentStock::soldOut(offer->WuPinLanTag) != 0 || offer->DanJia > run::funds() - 2000) continue;
        for (const Fitting& fitting : fittings(shopLine(offer->WuPinLanTag).read())) {
          const float worth = 1000.0f * static_cast<float>(fitting.gain) / static_cast<float>(offer->DanJia);
          if (worth <= most || std::ranges::find(dressed, fitting.place) != dressed.end()) continue;
          most = worth;
          best = offer;
          whom = fitting.place;
        }
      }
      if (!best && run::funds() > 40000 && equipmentStock::points() > 0) {
        player_.press("ZhuangBeiDian.ShuaChuShangPin");
        continue;
      }
      if (!best) break;
      best->XuanZhong();
      player_.press("ZhuangBeiDian.GouMai");
      dressed.push_back(whom);
    }
    player_.press("hide equipment_shop");
    return !dressed.empty();
  }

  // Whether nobody has more use for it.
  static bool better(int cell, int place) {
    const std::vector<Fitting> whom = fittings(warehouseCell(cell).read());
    return !whom.empty() && whom.front().place == place && whom.front().gain > 0;
  }

  // Stars for what the shown member wears, once nothing else would help more.
  void addStars(const std::string& part) {
    const Place worn = roster::Member(findOne<EquipScript>()->JueSeHaoMa).gear(part);
    const auto worthwhile = [&worn] {
      const Piece piece = worn.read();
      const smith::Fee fee = smith::feeForStar(piece);
      return !piece.tag.empty() && piece.enhance < forge::mostStars && smith::techniqueFor(piece) == 0 &&
             run::funds() >= 15000 + fee.funds && ItemRecord("QiangHuaJiaoTan").owned() >= fee.material;
    };
    if (!worthwhile()) return;
    player_.press("EquipScript.XuanZhongYiZhuangBeiEquipShow(" + part + ")");
    player_.press("EquipScript.ZhaungBeiQiangHua(角色)");
    player_.press("EquipScript.XuanZeQiangHua");
    while (worthwhile() && !testing::Test::HasFailure()) player_.press("EquipScript.QiangHuaJieMianQueRenCaoZuo");
    player_.press("EquipScript.QuXiaoQiangHua");
    player_.press("EquipScript.leaveSmith");
  }

  // A lesson, and a better class, for the member whose page is open.
  void train(int place) {
    const roster::Member hero(place);
    if (run::funds() > 5000 && lessons::inReach(hero) > 0) {
      player_.press("RoleInformation.DaKaiJiNengXueXiJieMian");
      const auto skills = findOne<JiNengXueXi>()->jiNengButton;
      const auto skill = std::ranges::find_if(
          skills, [&](const auto& each) { return lessons::objection(hero, each->lesson).empty(); });
      (*skill)->XuanZe();
      player_.press("JiNengXueXi.QueRenXueXi");
      player_.press("hide learning");
    }
    if (classes::inReach(hero) == 0) return;
    player_.press("show class_change");
    for (const Ref<ZhuanZhiJieMianZhiYe>& each : findOne<ZhuanZhiJieMian>()->ZhiYeLeiButtons) {
      each->XuanZe();
      if (!player_.canPress("ZhuanZhiJieMian.QueRenZhuanZhi")) continue;
      player_.press("ZhuanZhiJieMian.QueRenZhuanZhi");
      player_.press("hide class-news");
      break;
    }
    player_.press("hide class_change");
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
  // comes first, and trade and farming last.
  static int nextTraining() {
    constexpr int school = 34;  // it leads to an adviser, but raises the legion each day
    const auto next = [](int lesson) {
      return !run::trained(lesson) && training::open(lesson) && !(marches() && lesson == school);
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
    for (int each = 0; each < roster::places; ++each)
      if (const roster::Member member(each); member.here()) behind += std::max(0, legion::level() - member.level());
    const bool army = behind >= 6 && drill::armyCanTrain(place.number());
    const drill::Fee fee = drill::feeForLegion();
    // Garrisons that follow the legion only grow by its lessons.
    const bool follow = run::rule("DiRenDengJiMoShi") != 0;
    if (army || (!follow && fee.funds > 0 && run::funds() > 5000 + fee.funds && run::grain() > 60000 + fee.grain)) {
      player_.press(army ? "XunLianChangController.QuanJunXunLian" : "XunLianChangController.JunTuanXunLian");
      player_.press(army ? "XunLianChangController.QueRenXunLian" : "XunLianChangController.QueRenJunTuanXunLian");
      player_.press("XunLianChangController.JinRuXunLianChang");
    }
    player_.press("hide drill_ground");
  }

  // --- Grain ---

  // Whether an enemy's city could be besieged next.
  static bool seesCity() {
    return std::ranges::any_of(chapters::country(run::chapter()), [](const chapters::Spot& spot) {
      const run::Node place(spot.node);
      return place.terrain() == "城" && !place.ours() && run::anyOurs(spot.roads);
    });
  }

  // Whether their capital is the next one.
  static bool seesCapital() {
    const std::vector<chapters::Spot>& country = chapters::country(run::chapter());
    const auto capital = std::ranges::find(country, attacks::capital(0), &chapters::Spot::node);
    return capital != country.end() && !run::Node(capital->node).ours() && run::anyOurs(capital->roads);
  }

  // The last commander of chapter 4 can't be beaten before hunger has had him for most of a hundred rounds.
  static bool longSiege() { return run::chapter() == 3; }

  // What the army eats in a round of battle.
  static int meal() {
    int sum = 0;
    JueSeShuXingGuanLi numbers;
    for (const int place : lineup(true)) {
      numbers.HuoQuZuiDaZhaungTai(place);
      sum += numbers.JS_MHP;
    }
    return sum;
  }

  // Enough for a long battle and for the drill, or for a siege, once that can be paid; what nobody could eat is sold.
  void tradeGrain() {
    const int funds = run::funds();
    const int rounds = longSiege() && bombs::count() >= 20 ? 100
                       : marches() || !seesCity()          ? 15
                       : funds > 150000                    ? 60
                       : funds > 100000                    ? 45
                       : run::day() > 14                   ? 30
                                                           : 20;
    const int lessons = canDrill() && funds > 20000 ? std::min(drill::feeForArmy().grain, 600000) : 0;
    const int siege = thrifty() && seesCapital() ? thrift().siegeFood : 0, city = thrifty() ? thrift().cityFood * 6 / 5 : 220000;
    const int least = std::max({rounds * meal(), seesCity() ? city : 90000, siege}) + lessons;
    const int most = std::max((longSiege() ? 120 : marches() ? 25 : 60) * meal(), 300000) + siege + lessons;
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

  // --- Recruits ---

  static bool lacksHero() { return thrifty() && development::stepsADay() < 3; }
  static bool lacksBombs() {
    return thrifty() && run::day() >= 3 && headCount() >= thrift().men && bombs::count() < thrift().bombs;
  }

  // For a third hero; or for an adviser, as soon as there are an army and enough points for the trainings before him.
  static bool saves(const HiringPlace& from = recruitmentOffice) {
    if (thrifty())
      return !from.heroes() && lacksHero() && headCount() >= thrift().men && run::funds() < thrift().hero;
    int points = 0;
    for (const int step : {34, 36, 35}) points += !run::trained(step);
    return !marches() && points <= training::pointsLeft() && !formation::adviserAllowed() && run::day() > 4 &&
           run::funds() < 40000 && headCount() >= 10;
  }

  // Whoever makes the army that would take the field stronger, as much for his
  // fee as possible; also of those who come when others are asked for. Keeps so
  // many funds.
  void hire(const HiringPlace& from = recruitmentOffice, int keep = 300) {
    if (run::funds() < 900 + keep || roster::findPlace() < 0 || saves(from)) return;
    const std::string which = from.heroes() ? "(0)" : "(1)";
    player_.press("hiring/JiuGuanZhaoMu.JinRuJiuGuan" + which);
    for (const char* tip : {"hide office-tip", "hide tavern-tip"})
      if (player_.canPress(tip)) player_.press(tip);
    for (bool others = true; others && !testing::Test::HasFailure();) {
      player_.press(from.heroes() ? "JiuGuanZhaoMu.ZhaoMuJueSeJieMian" : "JiuGuanZhaoMu.ZhaoMuJueSeJieMian_ShiBing");
      while (const Ref<ZhaoMuLan> best = bestOffer(from, keep)) {
        best->XuanZhong();
        player_.press("JiuGuanZhaoMu.QueRenZhaoMu");
      }
      player_.press("JiuGuanZhaoMu.TuiChuZhaoMuJieMian");
      others = from.points() > 0 && run::funds() > 1700 + keep;
      if (others) player_.press("JiuGuanZhaoMu.JiuGuanShuaXin" + which);
    }
    player_.press("hide hiring");
  }

  static int feeOf(const Ref<ZhaoMuLan>& offer) { return std::stoi(offer->XinXi[ZhaoMuLan::Line::fee]->text); }

  // Any hero can see to a work.
  static Ref<ZhaoMuLan> cheapest(int keep) {
    const std::vector<Ref<ZhaoMuLan>>& offers = findOne<JiuGuanZhaoMu>()->jnlist;
    const auto least = std::ranges::min_element(offers, {}, feeOf);
    const bool fair = least != offers.end() && feeOf(*least) < std::min(20000, run::funds() - keep);
    return fair && roster::findPlace() >= 0 ? *least : Ref<ZhaoMuLan>();
  }

  static Ref<ZhaoMuLan> bestOffer(const HiringPlace& from, int keep) {
    if (from.heroes() && lacksHero()) return cheapest(keep);
    // With an army and much money, a second one: the first is tired after a defence.
    const Muster muster(true);
    const std::vector<int> first = muster.lineup(), nobody;
    const bool reserves = !from.heroes() && first.size() > 9 && run::funds() > 9000 && (!marches() || headCount() < 18);
    const std::vector<int>& without = reserves ? first : nobody;
    const Strength now = muster.strength(without);
    const bool seeksAdviser = formation::adviserAllowed() && muster.adviser() < 0;
    Ref<ZhaoMuLan> best;
    float most = from.heroes() ? 0.0f : 0.02f;  // for 1000 funds
    for (const Ref<ZhaoMuLan>& offer : findOne<JiuGuanZhaoMu>()->jnlist) {
      const int fee = feeOf(offer), free = roster::findPlace();
      if (fee > run::funds() - keep || free < 0) continue;
      const Trial trial;
      roster::Recruit recruit;
      recruit.tag = from.unit(offer->Tag);
      recruit.level = legion::level();
      recruit.quality = from.quality(offer->Tag);
      for (size_t part = 0; part < gearParts.size(); ++part)
        if (const std::string& gear = from.gear(part, offer->Tag); !gear.empty()) recruit.gear[part] = Piece(gear, 90);
      roster::join(free, recruit);
      const Muster then(true);
      if (seeksAdviser && then.adviser() == free) return offer;
      const float worth = 1000 * std::min(10.0f, then.strength(without).against(now) - 1) / static_cast<float>(fee);
      if (worth <= most) continue;
      most = worth;
      best = offer;
    }
    return best;
  }

  Player& player_;
  bool newGear_ = false;
};
