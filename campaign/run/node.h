// The nodes of a campaign's map: who holds them, with what, and what they are worth.
#pragma once

#include <span>

#include "store/saved.h"

namespace run {

inline SavedText ourPower() { return SavedText("Player_ShiLi"); }

class Node {
 public:
  explicit Node(int number) : number_(number) {}
  int number() const { return number_; }

  SavedText name() const { return SavedText(number_, "_Node_Name"); }
  SavedText power() const { return SavedText(number_, "_Node_ShiLi"); }       // who holds it
  SavedText terrain() const { return SavedText(number_, "_Node_DiTuTag"); }   // "城", "军营", "森林" ...
  SavedText commander() const { return SavedText(number_, "_Node_ZhuJiang"); }
  SavedText officer(int k) const { return SavedText(number_, "_Node_FuJiang_", k); }  // 1 to 4; empty: none
  SavedInt level() const { return SavedInt(number_, "_Node_ZhuJiangLV"); }
  SavedInt soldiers() const { return SavedInt(number_, "_Node_ShiBingShuLiang"); }
  // Whoever fights for it, so far as it is known before: commander, officers, soldiers and standard bearers.
  struct Men {
    int atLeast = 0;
    bool maybeMore = false;
  };
  Men men() const;
  SavedText troops() const { return SavedText(number_, "_Node_ShiBingLeiXing"); }
  SavedInt funds() const { return SavedInt(number_, "_Node_JunZi"); }
  SavedInt grain() const { return SavedInt(number_, "_Node_JunLiang"); }
  SavedInt trade() const { return SavedInt(number_, "_Node_ShangYe"); }
  SavedInt tradeLimit() const { return SavedInt(number_, "_Node_ZuiDaShangYe"); }
  SavedInt farming() const { return SavedInt(number_, "_Node_NongYe"); }
  SavedInt farmingLimit() const { return SavedInt(number_, "_Node_ZuiDaNongYe"); }
  SavedInt coupons() const { return SavedInt(number_, "_Node_DianQuan"); }  // for whoever takes it
  SavedInt grade() const { return SavedInt(number_, "_Node_DengJi"); }  // how far it is built up; no map says so yet
  SavedInt gradeLimit() const { return SavedInt(number_, "_Node_ZuiDaDengJi"); }
  SavedInt music() const { return SavedInt(number_, "_Node_BGM"); }
  SavedInt barracksRest() const { return SavedInt("JunYingZhunBei_", number_); }  // days until they can train again

  bool arena() const { return name() == "斗技场"; }  // nobody defends it: it has fights of its own
  bool ours() const { return power() == ourPower().get(); }
  // A power whose land the player has to protect holds it.
  bool allied() const;

 private:
  int number_;
};

// The army with which an enemy attacks, or which an event sends.
inline Node enemyArmy() { return Node(99); }
inline SavedInt armyTarget() { return SavedInt("99_Node_JinGongMuBiao"); }

struct Yield {
  int funds = 0, grain = 0;
};
// What the land and the market of a node yield in a day. What they bring its owner is incomeOf, in income.h.
Yield yieldOf(const Node& node);

// The day of a node that is not the player's: it fills its stores, and may train and recruit.
void grow(const Node& node);
void promote(const Node& node);
void recruit(const Node& node);

// Whether one of these nodes is the player's.
bool anyOurs(std::span<const int> nodes);
// The attacker moves in: he holds the node, and a part of what was built there is lost.
void moveIn(const Node& node);
// ... without a fight, with all his men.
void occupy(const Node& node);

}  // namespace run
