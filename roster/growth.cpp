#include "roster/growth.h"

#include "combat/attributes/calculator.h"
#include "platform/numbers.h"
#include "store/account.h"
#include "store/cost.h"
#include "store/daily.h"
#include "store/dungeon.h"
#include "store/record.h"
#include "store/trial.h"

namespace growth {
namespace {

// The dearer, the higher the value is already.
int step(int base, int value) {
  const float factor = value <= 100   ? 1.75f
                       : value <= 110 ? 2.55f
                       : value <= 120 ? 3.35f
                       : value <= 130 ? 4.15f
                       : value <= 140 ? 4.95f
                       : value <= 150 ? 5.75f
                                      : 6.55f;
  return partOf(base, factor);
}

}  // namespace

int most(std::string_view who, const Attribute& of) {
  return of.most != 0 ? of.most : static_cast<int>(account::limit(who, of.code));
}

int price(std::string_view who, const Attribute& of, int points) {
  const int now = value(who, of), before = bought(who, of);
  // Luck and movement cost by what was bought, the others by what the character has.
  const auto base = [&](int further) {
    if (of.code == "MOVE") return before * 5000 + 5000;
    if (of.code == "CS") return (before + further) * 200 + 500;
    if (of.code == "MHP") return whole(static_cast<float>(now + further) / 2.55f);
    return 2 * (now + further);
  };
  if (points == 1) return step(base(0), now);
  int sum = base(0);
  for (int further = 0; further < points && of.code != "MOVE"; ++further) sum += step(base(further), now);
  return sum;
}

Answer obstacle(std::string_view who, const Attribute& of, int points) {
  if (value(who, of) + points > most(who, of)) return Answer::highest;
  return Cost().add(money::skillPoints, price(who, of, points)).canPay() ? Answer::done : Answer::noPoints;
}

Answer buy(std::string_view who, const Attribute& of, int points) {
  const Answer answer = obstacle(who, of, points);
  if (answer != Answer::done) return answer;
  Cost().add(money::skillPoints, price(who, of, points)).pay();
  bought(who, of) += points;
  value(who, of) += points;
  daily::count(daily::lessons, points);
  return answer;
}

int steps(std::string_view who) {
  const Trial trial;
  const dungeon::Member member{0};
  const Record record(std::string(who) + "_DaTa");
  member.tag() = record.tag();
  for (size_t k = 0; k < gearParts.size(); ++k) member.gear(gearParts[k]).write(Piece(record.text(gearFields[k])));
  JueSeShuXingGuanLi numbers;
  numbers.DiLao_HuoQuZuiDaZhaungTai(0);
  return numbers.steps();
}

bool rebirth() {
  if (!Cost().item("ChongShengShi", 1).pay()) return false;
  account::characterExists() = 0;
  return true;
}

}  // namespace growth
