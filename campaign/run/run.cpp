#include "campaign/run/run.h"

#include <algorithm>
#include <array>

#include "campaign/chapters/attacks.h"
#include "campaign/run/development.h"
#include "campaign/run/node.h"
#include "campaign/run/training.h"
#include "campaign/shops/stocks.h"
#include "hub/event.h"
#include "platform/random.h"
#include "roster/affinity.h"
#include "store/account.h"
#include "store/arena.h"
#include "store/catalogue.h"
#include "store/dungeon.h"
#include "store/legion.h"
#include "store/roster.h"
#include "store/warehouse.h"

namespace run {
namespace {

const TagPool items{"ZhanYi_DaoJu"};
const TagPool firstHeroes{"ZhanYi_ChuShiYingXiong"};
const TagPool arenaOpponents{"SuiJiFuBen_SuiJiJiangLing"};

SavedInt garrisoned() { return SavedInt("JuDianRenShuChuShiHua"); }  // 1 once the map was looked at

// How often each service can redraw what it offers in a day.
void renewServices() {
  for (const char* service : {"JiuGuan", "ZhengZhaoSuo"}) {
    SavedText(service, "ShuaXin") = undrawn;
    SavedInt(service, "_ShuaXinDian") = account::talentLevel("RenLiZiYuan") + 1;
  }
  SavedText("LiangDianShuaXin") = undrawn;
  equipmentStock::points() = equipmentStock::mostPoints();
  itemStock::points() = itemStock::mostPoints();
  development::stepsToday() = 0;
}

void emptyRoster() {
  for (int place = 0; place <= roster::places; ++place) roster::freeSlot(place);
  const auto heroes = GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu();
  for (const std::string& hero : heroes) {
    roster::skin(hero) = 0;
    roster::life(hero) = roster::alive;
    roster::setHired(hero, roster::unhired);
  }
  roster::skinUnlocked("ShenXinYue", 1) = 0;
  roster::skinUnlocked("KongZi", 1) = 1;
  for (const std::string& hero : firstHeroes) roster::recruited(hero) = 1;
}

void emptyWarehouse() {
  for (int cell = 0; cell < 50; ++cell) warehouseCell(cell).clear();
  const auto owned = [](std::string_view item) { return ItemRecord(item).owned(); };
  for (const std::string& item : items) owned(item) = 0;
  owned("YingXiongZhiZheng") = owned("JueXingZhiZheng") = owned("DaPingHuoLiYaoShui") = 1;
  owned("TiLiYaoJi") = owned("JingShenYaoJi") = 5;
  owned("HuoLiYaoShui") = 3;
}

// The account's heirlooms and artifacts can be taken into the new run again.
void returnHeirlooms() {
  for (const char* claims : {"ChuanChengLingQuShu", "ShenQiLingQuShu"}) store().setInt(claims, 0);
  heirlooms::dropped() = 0;
  const auto earn = [](std::string_view tag, bool deserved) {  // once for an account
    const SavedInt unlocked(tag, "_YiJieSuo");
    if (unlocked != 0 || !(deserved || heirlooms::owned(tag))) return;
    unlocked = 1;
    heirlooms::owned(tag) = true;
  };
  earn("YuXieZhanMoFu", account::defeated() > 2999);
  if (account::victories() > 19) heirlooms::owned("XuanWuDun") = true;
  earn("DaBaoJian", SavedInt("TongGuan20Ci_ChengJiu") == 1);
  for (const std::string& tag : heirlooms::all()) {
    if (!heirlooms::owned(tag)) continue;
    heirlooms::inRun(tag) = heirlooms::unused;
    heirlooms::runEffect(tag) = 0;
  }
}

int startingStore(std::string_view talent, float least) {
  return whole((account::talent(talent) + least) * static_cast<float>(rule(rules::resources)) / 100);
}

}  // namespace

bool prepared() { return opened() == 0 && roster::Member(0).tag() == roster::protagonist; }

bool lacksCompanion() {
  using namespace account;
  return opened() == 0 && day() == 1 && roster::Member(0).tag().empty() && screen() == screens::campaign;
}

bool leaderless() { return opened() == 1 && !roster::Member(0).here(); }

void drawWeather() {
  static constexpr std::array kinds = {skies::clear, skies::clouds, skies::drizzle, skies::rain, skies::clear};
  weather() = rule(rules::weather) == 0 ? rng().pick(kinds) : skies::clear;
}

void drawArenaOpponent() {
  SavedText("DouJiChang_ZhuJiang") = rng().pick(arenaOpponents);
  arena::level() = arena::waves() + rng().between(3, 4);
}

void surveyMap() {
  int cities = 0, camps = 0;
  for (const chapters::Spot& spot : chapters::country(chapter())) {
    const Node node(spot.node);
    if (!node.ours()) continue;
    if (node.terrain() == "城" || node.terrain() == "吸血鬼城") ++cities;
    if (node.terrain() == "军营") ++camps;
  }
  for (const char* service : {"JiuGuan", "ZhuangBeiDian", "DaoJuDian"}) SavedInt(service, "_DengJi") = std::min(cities, 5);
  SavedInt("ZhengZhaoSuo_DengJi") = std::min(cities + camps, 5);
  if (garrisoned() == 0) {
    garrisoned() = 1;
    for (const chapters::Spot& spot : chapters::country(chapter())) recruit(Node(spot.node));
  }
}

void begin() {
  dungeon::open() = 0;  // a saved dungeon run is dropped
  Event::unanswered() = obituary() = "";
  opened() = 0;
  day() = legion::level() = 1;
  roster::levelCap() = 30;
  for (int training = 0; training <= 48; ++training) trained(training) = 0;
  legion::experience() = training::pointsUsed() = development::militarySkill() = arena::waves() = 0;
  heroesLost() = soldiersLost() = timesBeaten() = goldFound() = couponsFound() = 0;
  eventToday() = chanceEvent() = effect(7) = moreFunds() = moreCoke() = garrisoned() = 0;
  for (const char* side : {"Player", "Enemy"}) {
    moreDamage(side) = 0;
    moreHealth(side) = 0;
  }
  affinity::begin();
  emptyRoster();
  emptyWarehouse();
  returnHeirlooms();
  renewServices();
  equipmentStock::redrawForPoint();
  itemStock::redrawForPoint();
  revivalsLeft() = rule(rules::revivals);
  funds() = startingStore("ChuShiJunZi", 15000);
  grain() = startingStore("ChuShiJunLiang", 150000);
  attacks::countdown() = rng().between(3, 4);
  daylight() = sun;
  drawWeather();
}

void nextDay() {
  day() += 1;
  attacks::countdown() -= 1;
  renewServices();
  for (const roster::Member member : roster::members()) {
    member.stamina() = std::min(100, member.stamina() + 10);
    member.action() = roster::rested;
    affinity::talkedToday(member.tag()) = 0;
  }
  affinity::talkedToday() = 0;
  daylight() = daylight() == sun ? moon : sun;
}

}  // namespace run
