// Heroes whom the account recruits for good, with what they ask: data/recruits.tsv.
#pragma once

#include <string>
#include <string_view>

#include "data/pool.h"
#include "store/cost.h"

// Who of them, and of those who are there from the start, can be the first companion in a campaign.
inline const TagPool firstCompanions{"YingXiongXuanZe_WeiZhisTag"};

struct Recruitment {
  std::string hero;
  int gold = 0, coupons = 0;
  std::string item;  // none: ""
  int items = 0;

  explicit Recruitment(std::string_view hero);
  Recruitment() = default;
  Cost cost() const;

  // `unwilling`: the player has killed the hero in a campaign, or let him go.
  enum class Answer { done, known, unwilling, missing };
  Answer obstacle() const;
  Answer recruit() const;
};
