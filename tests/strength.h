// How strong an army looks to a player who has seen such units fight: how much they bear, and how hard they strike.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <string>
#include <vector>

#include "battle/zhang_1.h"
#include "campaign/map/formation.h"
#include "combat/attributes/calculator.h"
#include "store/node.h"
#include "store/trial.h"

class Strength {
 public:
  void add(const JueSeShuXingGuanLi& of, float count = 1) {
    units_ += count;
    health_ += count * static_cast<float>(of.JS_MHP);
    blows_ += count * 1.4f * blow(of);
    guard_ += count * static_cast<float>(of.JS_DEF + of.JS_MAC) / 2;
  }
  void operator+=(const Strength& more) {
    units_ += more.units_;
    health_ += more.health_;
    blows_ += more.blows_;
    guard_ += more.guard_;
  }
  // Who strikes from afar strikes first, and nobody strikes back; a healer hardly strikes at all.
  static float blow(const JueSeShuXingGuanLi& of) {
    const float power = static_cast<float>(std::max(of.JS_ATK, of.JS_INT));
    if (SkillRecord(of.JS_JiNengDaiHao[0]).text("Type") == "恢复") return 0.6f * power;
    return of.JS_JiNengGongJiFanWei[0] >= 3 ? 1.6f * power : power;
  }
  float health() const { return health_; }
  float units() const { return units_; }
  // What the other side loses until this one has fallen.
  float lossesTo(const Strength& other) const { return units_ == 0 ? 0 : health_ * hurts(other) / other.hurts(*this); }
  // Above 1: this side should win.
  float against(const Strength& other) const {
    if (units_ == 0 || other.units_ == 0) return units_ == 0 ? 0 : 100;
    return health_ * hurts(other) / (other.health_ * other.hurts(*this));
  }

 private:
  float hurts(const Strength& other) const {
    return std::max(units_ * 10, blows_ - units_ * other.guard_ / other.units_);
  }

  float units_ = 0, health_ = 0, blows_ = 0, guard_ = 0;
};

// Whoever holds a place or marches.
enum class Whom { all, soldiers, officers, commander };
inline Strength strengthOf(const run::Node& force, Whom whom = Whom::all) {
  const Trial trial;
  Strength sum;
  const auto add = [&](const std::string& tag, int stars, bool boss, float count = 1) {
    if (tag.empty()) return;
    JueSeShuXingGuanLi numbers;
    numbers.HuoQuZuiDaZhaungTai(tag, force.level(), "", stars, "", stars, "", stars, boss, stars == 3);
    sum.add(numbers, count);
  };
  if (whom != Whom::soldiers) {
    add(force.commander(), 5, true);
    for (int k = 1; k <= 4 && whom != Whom::commander; ++k) add(force.officer(k), 3, false);
  }
  const std::vector<std::string>& kinds = Zhang_1::soldiers(force.troops().get(), force.level()).all();
  for (const std::string& kind : kinds)
    if (whom == Whom::all || whom == Whom::soldiers)
      add(kind, 2, false, static_cast<float>(force.soldiers()) / static_cast<float>(kinds.size()));
  return sum;
}

// What the army has to throw, as far as it gets through a commander's armour.
namespace bombs {
inline constexpr std::array kinds = {"HongTianLei", "LiangChanZhaDan"};
inline constexpr int forStarSoul = 26;  // against such armour only their number counts
inline int count() {
  int sum = 0;
  for (const char* kind : kinds) sum += ItemRecord(kind).owned();
  return sum;
}
inline float power() {
  int sum = 0;
  for (const char* kind : kinds) sum += ItemRecord(kind).owned() * (ItemRecord(kind).integer("ShangHai_Min") - 200);
  return static_cast<float>(sum);
}
// Whether they are enough for the commander of this force.
inline bool fell(const run::Node& force) {
  return count() >= 3 && power() > strengthOf(force, Whom::commander).health();
}
}  // namespace bombs

// How likely an army takes a place. The officers strike together, the soldiers come one after another. Fitted to 5000
// battles of the first three chapters, from the first day to day 35. With bombs for the commander, the officers have
// little time.
inline float chanceToTake(const Strength& army, const run::Node& place, bool withBombs = false) {
  const Strength officers = strengthOf(place, Whom::officers), soldiers = strengthOf(place, Whom::soldiers);
  const float losses = (withBombs ? 0.25f : 1) * officers.lossesTo(army) +
                       2 * soldiers.lossesTo(army) / std::max(1.0f, soldiers.units());
  const std::string& land = place.terrain();
  const float walls = land == "军营" || land == "关隘" || land == "浅海" ? 1.3f : 0;
  return 1 / (1 + std::exp(1.3f + walls - 2.8f * std::log(std::max(army.health(), 1.0f) / std::max(losses, 1.0f))));
}
