#include "campaign/members/fitting.h"

#include "campaign/members/gear.h"
#include "campaign/members/preview.h"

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
    auto changes = whatIf(place, [&] {
      warehouseCell(0).write(piece);
      worn = gear::putOn(member, 0, false) == gear::Answer::done;
    });
    if (worn) all.emplace_back(place, member.tag(), member.level(), std::move(changes));
  }
  return best(std::move(all));
}
