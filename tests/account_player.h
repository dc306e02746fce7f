// What a player does with his account between two runs: he takes whatever the town has for him, and spends it on what
// makes him stronger in the next ones.
#pragma once

#include <algorithm>
#include <string>

#include "data/tables.h"
#include "hub/achievements.h"
#include "hub/quests.h"
#include "hub/sign_in.h"
#include "hub/talents.h"
#include "inventory/learning.h"
#include "inventory/use.h"
#include "inventory/warehouse.h"
#include "roster/growth.h"
#include "roster/recruits.h"
#include "store/cost.h"
#include "store/record.h"

namespace accountPlayer {

inline constexpr std::string_view own = "PLAYEY";

// A new day: the sign-in, and new quests. Whatever has been done is rewarded.
inline void claim() {
  if (signIn::reward(0).empty()) signIn::drawMonth();
  signIn::claim(signIn::daysClaimed());
  for (int quest = 0; quest < quests::number; ++quest) quests::claim(quest);
  for (const achievements::Family& family : achievements::families) {
    achievements::waiting(family);
    for (int row = 0; row < family.rows; ++row) achievements::claim(family, row);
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

// The same for somebody who goes on campaigns: whom he can lead, what he is able to do, what everybody bears. Nothing
// is dear there but coupons.
inline void betweenCampaigns() {
  claim();
  unpack();
  while (consumables::use("ZhanYiTianFuShu", own).spent) {
  }
  for (int levels = 0; levels < 100; ++levels)
    for (const char* talent : {"ChuShiTongShuai", "ChuShiShuXingDian", "ShengMing", "MoFa", "GongJi", "BuJia", "SouGua",
                               "ChuShiJunLiang", "ChuShiJunZi", "RenLiZiYuan"})
      Talent(talent).rise(1);
  for (const std::string_view hero : table("recruits").tags()) Recruitment(hero).recruit();
}

inline void betweenRuns() {
  claim();
  unpack();
  spend();
}

}  // namespace accountPlayer
