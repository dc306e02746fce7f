// What the answers in a dialogue with a hero cost and bring: 42 deals, by their numbers in data/talks.txt.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/component.h"

namespace deals {

// Something that a deal takes or asks for, as the player reads it.
struct Term {
  std::string text;  // "军资 2000（有500）"
  bool met;
  bool must = true;  // otherwise the deal is made all the same, and something of it is lost
};

inline std::string shown(const Term& term) { return term.met ? term.text : "<color=red>" + term.text + "</color>"; }

std::vector<Term> terms(int deal);
// Does nothing and returns false while a term is not met. Numbers without a deal cost and bring nothing.
bool strike(int deal);
// Whether the deal takes something, so that the player wants to know before what for.
bool hasPrice(int deal);

// An answer without a deal. The right one wins the hero's step, and whatever was promised for it.
bool answer(std::string_view hero, int answer);

}  // namespace deals

// The same for the dialogue that stands on the same object.
class HaoGanDuJiangLiDuiHuan : public Component {
 public:
  bool DuiHuan(int tag) { return deals::strike(tag); }
  // So many of an item, or one piece of gear for the run's warehouse.
  void BaoCunDaoCangKu(const std::string& _WuPinTag, const std::string& WuPinZhongLei, int _ShuLiang);
};
