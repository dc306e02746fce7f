#include "store/cost.h"

#include <algorithm>

#include "platform/key.h"
#include "platform/numbers.h"
#include "platform/store.h"

std::string_view money::name(std::string_view balance) {
  if (balance == gold) return "金币";
  if (balance == coupons) return "点券";
  if (balance == medals) return "冒险勋章";
  if (balance == skillPoints) return "技能点";
  if (balance == warFunds) return "军资";
  if (balance == dungeonCoins) return "冒险币";
  return balance;
}

Cost& Cost::add(std::string_view key, int amount) {
  if (amount <= 0) return *this;
  const auto line = std::find_if(lines_.begin(), lines_.end(), [key](const Line& known) { return known.key == key; });
  if (line == lines_.end()) {
    lines_.push_back({std::string(key), amount});
  } else {
    line->amount = saturatingAdd(line->amount, amount);
  }
  return *this;
}

Cost& Cost::item(std::string_view tag, int amount) { return add(Key(tag, "_DURGQUANTITY"), amount); }

std::vector<Cost::Line> Cost::missing() const {
  std::vector<Line> lacking;
  for (const auto& [key, amount] : lines_) {
    const int held = store().getInt(key);
    if (held < amount) lacking.push_back({key, saturatingAdd(amount, -int64_t{held})});
  }
  return lacking;
}

bool Cost::pay() const {
  if (!canPay()) return false;
  for (const auto& [key, amount] : lines_) store().addInt(key, -amount);
  return true;
}
