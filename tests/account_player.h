// What a player does with his account between two runs: he takes whatever the town has for him, and spends it on what
// makes him stronger in the next ones.
#pragma once

#include <algorithm>
#include <string>

#include "data/tables.h"
#include "hub/achievements.h"
#include "hub/exchange_shop.h"
#include "hub/home/workshop.h"
#include "hub/quests.h"
#include "hub/sign_in.h"
#include "hub/talents.h"
#include "inventory/home_works.h"
#include "inventory/learning.h"
#include "inventory/use.h"
#include "roster/growth.h"
#include "roster/recruits.h"
#include "store/cost.h"
#include "store/record.h"
#include "store/warehouse.h"
#include "tests/player.h"

namespace accountPlayer {

inline constexpr std::string_view own = "PLAYEY";

// A new day: the sign-in, and new quests. Whatever has been done is rewarded.
inline void claim() {
  if (signIn::reward(0).empty()) signIn::drawMonth();
  signIn::claim(signIn::daysClaimed());
  for (int quest = 0; quest < quests::number; ++quest) quests::claim(quest);
  for (const achievements::Family& family : achievements::families) {
    achievements::waiting(family);
    for (int row = 0; row < family.rows(); ++row) achievements::claim(family, row);
  }
  signIn::closed() = 0;
  quests::beginDay();
}

// Chests are opened. Books fill the free places of the player's own character; the others become skill points.
inline void unpack() {
  for (const char* box : {"MaoXianBaoXiang", "ShengWuZhiXia", "FengYingJiNengShu"})
    while (consumables::use(box, own).spent) {
    }
  for (int slot = 0; slot < books::slots; ++slot) {
    const std::string kind = books::kind(slot).get();
    for (int place = 0; books::count(slot) > 0 && place < books::places(kind); ++place)
      if (books::known(own, kind, place) == 0) books::learn(slot, own, place);
    if (books::count(slot) > 0) books::exchange(slot, books::count(slot));
  }
}

inline void spend() {
  // Skill points: the cheapest of what he needs, again and again.
  const Record self("PLAYEY_DaTa");
  const bool magic = self.integer("INT") > self.integer("ATK");
  for (bool bought = true; bought;) {
    const growth::Attribute* cheapest = nullptr;
    for (const growth::Attribute& of : growth::attributes)
      if ((of.code == "MHP" || of.code == "DEF" || of.code == "MAC" || of.code == (magic ? "INT" : "ATK")) &&
          growth::obstacle(own, of, 1) == growth::Answer::done &&
          (!cheapest || growth::price(own, of, 1) < growth::price(own, *cheapest, 1)))
        cheapest = &of;
    bought = cheapest && growth::buy(own, *cheapest, 1) == growth::Answer::done;
  }
  // Heroes who answer at the statues, the cheapest first; then talents.
  for (const std::string_view hero : table("recruits").tags()) Recruitment(hero).recruit();
  for (const char* talent :
       {"ShengMing", "MaoXianBiChuBei", "BaoJi", "BaoJiShangHai", "BuJiDianShengJi", "JianJi", "PiJia"})
    Talent(talent).rise(100);
}

// As much as he can pay, up to a number; says how much.
inline int buy(const exchange::Page& page, const char* item, int most) {
  const int price = exchange::price(page, item);
  const int number = std::min<int>({most, exchange::stock(page, item), SavedInt(page.currency) / price});
  exchange::buy(page, item, number, price);
  return std::max(0, number);
}

// Pearls, of which each day brings some, make whoever sells them rich. Coupons are harder to come by: the exchange
// gives some for moulds, which the workshop makes of what gold can buy. The town's pages are open.
inline void trade() {
  exchange::restock();
  const exchange::Page &market = exchange::pages[0], &coupons = exchange::pages[1];
  const auto sell = [](const exchange::Page& page, const std::string& item, int most) {
    const int number = std::min<int>({most, ItemRecord(item).owned(), exchange::sellingLeft() - 1});
    exchange::sell(page, item, number, exchange::price(page, item));
  };
  sell(market, "LongZhu", 100);
  for (const Ref<ZhiZuoDaoJu>& mould : findAll<ZhiZuoDaoJu>()) {
    if (mould->DaoJuTag != "WuQiZhuZaoMuJu") continue;
    for (const home::Material& material : mould->recipe().materials)
      buy(market, material.item.c_str(), 2 * material.amount);
    home::make(mould->recipe(), 2);
    sell(coupons, mould->DaoJuTag, 2);
  }
}

// Heirlooms for the account, as far as the exchange has materials; what is left of them serves the next ones. The
// town's pages are open.
inline void forgeHeirlooms() {
  const exchange::Page& market = exchange::pages[0];
  constexpr std::pair<const char*, int> materials[] = {{"KuangShi", 400},         {"LianJinShi", 60},
                                                       {"ShenYuanShuiJing", 40},  {"ShiPinZhuZaoTiaoJi", 400},
                                                       {"WuQiZhuZaoTiaoJi", 400}, {"HuJiaZhuZaoTiaoJi", 400}};
  for (const auto& [material, enough] : materials) buy(market, material, enough - ItemRecord(material).owned());
  for (const std::string_view piece : table("recipes").tags()) {
    if (heirlooms::owned(piece)) continue;
    // Often only the mould is missing, which the workshop makes.
    if (const std::vector<Cost::Line> missing = home::priceOf(piece).missing(); missing.size() == 1)
      for (const Ref<ZhiZuoDaoJu>& each : findAll<ZhiZuoDaoJu>())
        if (ItemRecord(each->recipe().item).owned().key() == missing[0].key) home::make(each->recipe(), 1);
    home::forgePiece(piece);
  }
}

// The same for somebody who goes on campaigns: whom he can lead, what he is able to do, what everybody bears.
inline void betweenCampaigns() {
  claim();
  unpack();
  trade();
  while (consumables::use("ZhanYiTianFuShu", own).spent) {
  }
  for (int levels = 0; levels < 100; ++levels)
    for (const char* talent : {"ChuShiTongShuai", "ChuShiShuXingDian", "ShengMing", "MoFa", "GongJi", "BuJia", "SouGua",
                               "ChuShiJunLiang", "ChuShiJunZi", "LiangCaoGuanLi", "RenLiZiYuan", "JianJi", "QiangJi",
                               "DaoJi", "FuJi", "PiJia", "QingJia", "ZhongJia", "FaLi"})
      Talent(talent).rise(1);
  for (const std::string_view hero : table("recruits").tags()) Recruitment(hero).recruit();
  forgeHeirlooms();
}

inline void betweenRuns() {
  claim();
  unpack();
  spend();
}

}  // namespace accountPlayer
