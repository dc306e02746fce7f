// The 59 statuses that a unit can have: what they are called, and what they do that a row can say.
#pragma once

#include <array>
#include <string_view>

#include "combat/unit/bonuses.h"

struct Status {
  std::string_view name;  // "" has no icon
  std::string_view text = {};
  int marker = -1;           // shown over the unit while it lasts; -1 for none
  int word = 0;              // shown when it takes hold
  int layers = 10;           // at most
  bool rooted = false;       // the unit cannot move ...
  bool helpless = false;     // ... nor act ...
  bool defenceless = false;  // ... nor strike back
  int flag = -1;             // of LinShiFuJiaZhuangTai, set while the bonus is given
  Bonus bonus = {};          // given once, taken back at the end
};

extern const std::array<Status, 59> statusTable;

// The text that a press on its icon shows.
std::string_view statusText(int status);
