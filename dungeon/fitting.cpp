#include "dungeon/fitting.h"

#include "combat/attributes/calculator.h"
#include "dungeon/members/bag.h"

std::optional<Fitting> dungeon::fitting(const Piece& piece, int place) {
  const Member member{place};
  const GearRecord record(piece.tag);
  const auto measure = [place](JueSeShuXingGuanLi& of) { of.DiLao_HuoQuZuiDaZhaungTai(place); };
  JueSeShuXingGuanLi numbers;
  measure(numbers);
  if (!member.here() || !fits(record, numbers).usual) return std::nullopt;
  return Fitting(place, member.tag(), member.level(),
                 whatIf(measure, [&] { member.gear(partFor(record)).write(piece); }));
}

std::vector<Fitting> dungeon::fittings(const Piece& piece) {
  std::vector<Fitting> all;
  for (int place = 0; place < partyPlaces; ++place)
    if (std::optional<Fitting> one = fitting(piece, place)) all.push_back(std::move(*one));
  return best(std::move(all));
}
