// Who takes the field: the protagonist, and the best whom he can lead.
#pragma once

#include <algorithm>
#include <vector>

#include "campaign/map/formation.h"
#include "tests/strength.h"

// Who gives the tactics: the cleverest, who can lure single enemies out of their walls. -1: nobody.
inline int adviser(bool all = false) {
  int best = -1, most = 90;
  if (!formation::adviserAllowed()) return best;
  JueSeShuXingGuanLi numbers;
  for (int place = 1; place < roster::places; ++place) {
    const roster::Member member(place);
    if (!member.here() || formation::isPet(member.tag()) || (!all && member.action() == "已行动")) continue;
    numbers.HuoQuZuiDaZhaungTai(place);
    if (numbers.ZhiLi <= most) continue;
    most = numbers.ZhiLi;
    best = place;
  }
  return best;
}

// The strongest first, or those who give most for the leadership that they cost; of those who are rested, or of all.
inline std::vector<int> lineupBy(bool thrifty, bool all, const std::vector<int> &without = {}) {
  struct Candidate {
    int place, cost;
    float worth;
    bool pet;
  };
  std::vector<Candidate> those;
  JueSeShuXingGuanLi numbers;
  const int wise = adviser(all);
  for (int place = 0; place < roster::places; ++place) {
    const roster::Member member(place);
    if (!member.here() || place == wise || (!all && member.action() == "已行动")) continue;
    if (std::ranges::find(without, place) != without.end()) continue;
    numbers.HuoQuZuiDaZhaungTai(place);
    const int cost = member.record().integer("TSD");
    float worth = static_cast<float>(numbers.JS_MHP / 4 + numbers.JS_DEF + numbers.JS_MAC) + Strength::blow(numbers);
    if (thrifty) worth /= static_cast<float>(cost + 10);
    if (place == 0) worth = 1e6f;
    those.push_back({place, cost, worth, formation::isPet(member.tag())});
  }
  std::ranges::stable_sort(those, std::ranges::greater(), &Candidate::worth);
  std::vector<int> army;
  int points = wise < 0 ? 0 : roster::Member(wise).record().integer("TSD"), pets = 0;
  for (const Candidate &each : those) {
    const bool room = each.pet ? !army.empty() && pets == 0 : static_cast<int>(army.size()) - pets < 9;
    if (!room || (!army.empty() && points + each.cost > formation::pointsOf(army[0]))) continue;
    pets += each.pet;
    points += each.cost;
    army.push_back(each.place);
  }
  return army;
}

inline std::vector<int> lineup(bool all = false, const std::vector<int> &without = {}) {
  const std::vector<int> few = lineupBy(false, all, without), many = lineupBy(true, all, without);
  return strengthOf(few).against(strengthOf(many)) > 1 ? few : many;
}
