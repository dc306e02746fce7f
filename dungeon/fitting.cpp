#include "dungeon/fitting.h"

#include "combat/attributes/calculator.h"
#include "dungeon/members/bag.h"

std::vector<Fitting> dungeon::fittings(const Piece& piece) {
  std::vector<Fitting> all;
  const GearRecord record(piece.tag);
  for (int place = 0; place < partyPlaces; ++place) {
    const Member member{place};
    if (!member.here()) continue;
    const auto measure = [place](JueSeShuXingGuanLi& of) { of.DiLao_HuoQuZuiDaZhaungTai(place); };
    JueSeShuXingGuanLi numbers;
    measure(numbers);
    if (!fits(record, numbers).usual) continue;
    all.emplace_back(place, member.tag(), member.level(),
                     whatIf(measure, [&] { member.gear(partFor(record)).write(piece); }));
  }
  return best(std::move(all));
}
