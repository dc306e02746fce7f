#include "hub/sign_in.h"

#include "data/tables.h"
#include "platform/random.h"
#include "store/cost.h"
#include "store/record.h"

namespace {

struct Prize {
  std::string_view tag;
  int least, most;
};

// Any row of the table that has something in this column.
Prize draw(std::string_view column) {
  std::vector<Prize> prizes;
  for (const std::string_view tag : table("sign_in").tags()) {
    const Record row(tag, records("sign_in"));
    if (const int least = row.integer(column, 0)) prizes.push_back({tag, least, row.integer(column, 1)});
  }
  return rng().pick(prizes);
}

Prize drawDay(int number) {
  if (number == signIn::days) return {"ShengWuZhiXia", 1, 1};
  if (number % 4 == 0) return draw("fourth");
  if (rng().below(0, 100) <= 50) return draw("daily");
  return rng().below(0, 100) > 50 ? Prize{"JinBi", 10000, 49999} : Prize{"DianQuan", 500, 1999};
}

}  // namespace

void signIn::drawMonth() {
  for (int day = 0; day < days; ++day) {
    const Prize prize = drawDay(day + 1);
    reward(day) = prize.tag;
    amount(day) = rng().between(prize.least, prize.most);
    claimed(day) = 0;
  }
  daysClaimed() = 0;
}

bool signIn::claim(int day) {
  if (closed() != 0 || day != daysClaimed() || claimed(day) != 0) return false;
  const std::string_view what = reward(day).get();
  const int much = amount(day);
  if (what == "JinBi") store().addInt(money::gold, much);
  else if (what == "DianQuan") store().addInt(money::coupons, much);
  else ItemRecord(what).owned() += much;
  daysClaimed() += 1;
  claimed(day) = 1;
  closed() = 1;
  return true;
}
