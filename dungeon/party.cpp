#include "dungeon/party.h"

#include "combat/attributes/calculator.h"
#include "platform/random.h"
#include "store/bands.h"
#include "store/record.h"
#include "store/roster.h"

namespace dungeon {

Strength strengthOf(int place) {
  JueSeShuXingGuanLi numbers;
  numbers.DiLao_HuoQuZuiDaZhaungTai(place);
  return {numbers.JS_MHP, numbers.JS_MMP};
}

void restore(int place) {
  const Strength most = strengthOf(place);
  Member{place}.health() = most.health;
  Member{place}.mana() = most.mana;
}

void heal(float part) {
  for (int place = 0; place < partyPlaces; ++place) {
    const Strength most = strengthOf(place);
    const auto raise = [part](const SavedInt& value, int limit) {
      value = raised(value, partOf(limit, part), limit);
    };
    raise(Member{place}.health(), most.health);
    raise(Member{place}.mana(), most.mana);
  }
}

bool inParty(std::string_view hero) {
  return firstSlot(partyPlaces, [&](int place) { return Member{place}.tag() == std::string(hero) + "_DaTa"; }) >= 0;
}

int freePlace() {
  return firstSlot(partyPlaces, [](int place) { return !Member{place}.here(); });
}

bool join(std::string_view hero, int level) {
  const int place = freePlace();
  if (place < 0) return false;
  const Member member{place};
  const Record record(std::string(hero) + "_DaTa");
  member.tag() = record.tag();
  member.level() = level;
  member.experience() = member.kills() = member.criticalKills() = 0;
  for (size_t k = 0; k < gearParts.size(); ++k)
    member.gear(gearParts[k]).write(Piece(record.text(gearFields[k]), rng().between(90, 99)));
  member.state() = fates::fit;
  // What an earlier hero gathered in this place is not his.
  for (const std::string_view code : growthCodes) roster::Member(place).growth(code) = 0;
  restore(place);
  return true;
}

bool dismiss(int place) {
  if (place == 0) return false;
  Member{place}.tag() = "";
  return true;
}

}  // namespace dungeon
