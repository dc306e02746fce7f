// What something costs: money, items, points, any whole numbers of the save. Every paid operation is: its conditions
// in order, canPay, pay, apply, sound, repaint. What the player is given stands in store/reward.h.
//   Cost cost;
//   cost.add(money::gold, 20000).item("KuangShi", 160);
//   if (!cost.pay()) return refuse();
#pragma once

#include <string>
#include <string_view>
#include <vector>

// The balances of the account and of a run, by their keys.
namespace money {
inline constexpr std::string_view gold = "PLAYEY_MONEY";
inline constexpr std::string_view coupons = "PLAYEY_MONEYA";
inline constexpr std::string_view medals = "PLAYEY_XunZhang";
inline constexpr std::string_view skillPoints = "PLAYEY_SP";
inline constexpr std::string_view warFunds = "ZhanYi_JunZi";
inline constexpr std::string_view dungeonCoins = "DiLao_HuoBi";
// What the player calls a balance: "金币" for gold.
std::string_view name(std::string_view balance);
}  // namespace money

class Cost {
 public:
  struct Line {
    std::string key;
    int amount;
  };

  // Amounts under the same key add up; 0 and below cost nothing.
  Cost& add(std::string_view key, int amount);
  // So many of an owned item.
  Cost& item(std::string_view tag, int amount);

  bool canPay() const { return missing().empty(); }
  // Takes everything, or takes nothing and returns false.
  bool pay() const;
  // What is lacking, and how much of it.
  std::vector<Line> missing() const;

 private:
  std::vector<Line> lines_;
};

// How a purchase in a shop ends; nothing changes unless it is done.
enum class Purchase { done, soldOut, noFunds, noRoom };
