// Who takes the field: the protagonist, and the best whom he can lead.
#pragma once

#include <algorithm>
#include <vector>

#include "campaign/map/formation.h"
#include "tests/strength.h"

inline int headCount() { return static_cast<int>(roster::members().size()); }

// Those who are rested, or all.
class Muster {
 public:
  explicit Muster(bool all = false) {
    JueSeShuXingGuanLi numbers;
    int cleverest = 90;
    for (const roster::Member member : roster::members()) {
      const int place = member.place();
      if (!all && member.action() == roster::acted) continue;
      numbers.HuoQuZuiDaZhaungTai(place);
      Man& man = men_.emplace_back(Man{place, member.record().integer("TSD"), formation::isPet(member.tag())});
      man.worth = static_cast<float>(numbers.JS_MHP / 4 + numbers.JS_DEF + numbers.JS_MAC) + Strength::blow(numbers);
      man.strength.add(numbers);
      if (place == 0 || man.pet || numbers.ZhiLi <= cleverest || !formation::adviserAllowed()) continue;
      cleverest = numbers.ZhiLi;
      adviser_ = place;
    }
    // Somebody has to lead him.
    if (lineup().empty()) adviser_ = -1;
  }

  // Who gives the tactics: the cleverest, who can lure single enemies out of their walls. -1: nobody.
  int adviser() const { return adviser_; }

  // The strongest, or those who give most for the leadership that they cost. The leader comes first.
  std::vector<int> lineup(const std::vector<int>& without = {}) const {
    const std::vector<int> few = lineupBy(false, without), many = lineupBy(true, without);
    return strengthOf(few).against(strengthOf(many)) > 1 ? few : many;
  }
  Strength strength(const std::vector<int>& without = {}) const { return strengthOf(lineup(without)); }

 private:
  struct Man {
    int place, cost;
    bool pet;
    float worth = 0;
    Strength strength = {};
  };

  Strength strengthOf(const std::vector<int>& places) const {
    Strength sum;
    for (const int place : places) sum += std::ranges::find(men_, place, &Man::place)->strength;
    return sum;
  }

  std::vector<int> lineupBy(bool thrifty, const std::vector<int>& without) const {
    std::vector<Man> those = men_;
    std::erase_if(those,
                  [&](const Man& man) { return man.place == adviser_ || std::ranges::count(without, man.place); });
    std::ranges::stable_sort(those, std::ranges::greater(), [thrifty](const Man& man) {
      return man.place == 0 ? 1e6f : thrifty ? man.worth / static_cast<float>(man.cost + 10) : man.worth;
    });
    std::vector<int> army;
    int points = adviser_ < 0 ? 0 : roster::Member(adviser_).record().integer("TSD"), most = 0, pets = 0;
    for (const Man& each : those) {
      const bool room = each.pet ? !army.empty() && pets == 0 : static_cast<int>(army.size()) - pets < 9;
      if (!room) continue;
      if (army.empty()) most = formation::pointsOf(each.place);
      if (points + each.cost > most) continue;
      pets += each.pet;
      points += each.cost;
      army.push_back(each.place);
    }
    return army;
  }

  std::vector<Man> men_;
  int adviser_ = -1;
};

inline int adviser(bool all = false) { return Muster(all).adviser(); }
inline std::vector<int> lineup(bool all = false) { return Muster(all).lineup(); }
