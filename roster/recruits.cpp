#include "roster/recruits.h"

#include "data/tables.h"
#include "store/record.h"
#include "store/roster.h"

Recruitment::Recruitment(std::string_view who) : hero(who) {
  const Record asks(who, records("recruits"));
  gold = asks.integer("gold");
  coupons = asks.integer("coupons");
  item = asks.text("item");
  items = asks.integer("items");
}

Cost Recruitment::cost() const {
  Cost cost;
  cost.add(money::gold, gold).add(money::coupons, coupons);
  return item.empty() ? cost : cost.item(item, items);
}

Recruitment::Answer Recruitment::obstacle() const {
  if (const int bond = roster::recruited(hero); bond != 0) return bond == 1 ? Answer::known : Answer::unwilling;
  return cost().canPay() ? Answer::done : Answer::missing;
}

Recruitment::Answer Recruitment::recruit() const {
  const Answer answer = obstacle();
  if (answer != Answer::done) return answer;
  cost().pay();
  roster::recruited(hero) = 1;
  return answer;
}
