// What the save keeps of the nodes of a campaign's map: who holds them, and with what. What happens to them is
// campaign/run/node.h.
#pragma once

#include <span>

#include "store/run.h"

namespace run {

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
  bool ship() const { return name() == "商会船队"; }  // one talks there, and may rent it
  bool ours() const { return power() == ourPower().get(); }
  // A power whose land the player has to protect holds it.
  bool allied() const;

 private:
  int number_;
};

// The army with which an enemy attacks, or which an event sends.
inline Node enemyArmy() { return Node(99); }
inline SavedInt armyTarget() { return SavedInt("99_Node_JinGongMuBiao"); }

// Whether one of these nodes is the player's.
bool anyOurs(std::span<const int> nodes);
// The player's capital, or another node that he had to protect, has changed hands: the run is lost.
bool protectedNodeLost();
// All that he had to take is his: the run is won, and ends with its last event.
bool goalsTaken();

}  // namespace run
