#include "campaign/members/fitting.h"

#include <algorithm>

#include "campaign/members/gear.h"

namespace {

// Whoever fights with one kind of strength has no use for more of the other.
int strengthOf(const std::vector<Change>& changes, int Change::*side) {
  const auto number = [&](size_t k) { return changes[k].*side; };  // in the order of whatIf
  return number(0) / 4 + number(1) / 8 + std::max(number(2), number(3)) + number(4) + number(5) + number(6);
}

}  // namespace

std::vector<Fitting> fittings(const Piece& piece) {
  std::vector<Fitting> all;
  const GearRecord record(piece.tag);
  JueSeShuXingGuanLi numbers;
  for (int place = 0; place < roster::places; ++place) {
    const roster::Member member(place);
    if (!member.here() || gear::grown(record)) continue;
    numbers.HuoQuZuiDaZhaungTai(place);
    if (!gear::suits(record, member, numbers)) continue;
    bool worn = false;
    const auto changes = whatIf(place, [&] {
      warehouseCell(0).write(piece);
      worn = gear::putOn(member, 0, false) == gear::Answer::done;
    });
    if (worn) all.push_back({place, changes, strengthOf(changes, &Change::after) - strengthOf(changes, &Change::before)});
  }
  std::ranges::stable_sort(all, std::ranges::greater(), &Fitting::gain);
  return all;
}
