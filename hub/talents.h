// The talents of the account: arts and privileges that hold in every campaign and dungeon, bought level by level.
// What one adds is account::talent (store/account.h).
#pragma once

#include <string>
#include <string_view>

#include "store/cost.h"
#include "store/record.h"

class Talent {
 public:
  explicit Talent(std::string_view tag) : record_(tag) {}

  std::string name() const { return record_.text("Name"); }
  SavedInt level() const;
  int highest() const { return record_.integer("MaxLv"); }
  int allowed() const;  // so far by the account's level
  std::string_view currency() const { return record_.integer("JinBiXiaoHao") != 0 ? money::gold : money::coupons; }
  int price() const { return price(level()); }  // of the next level
  std::string effect(int level) const;  // "60点"
  std::string felt(int level) const;    // the same, or "2%" where it adds no points
  std::string details() const;

  enum class Answer { done, noMoney, highest, notYet };
  // What is in the way of the next level.
  Answer obstacle() const;
  // Buys up to so many levels: as many as the balance and the account allow.
  Answer rise(int levels) const;

  static constexpr int resetPrice = 500;  // coupons
  // Back to nothing, for four fifths of what it has cost; false without the coupons.
  bool reset() const;

 private:
  int price(int held) const;

  Record record_;
};
