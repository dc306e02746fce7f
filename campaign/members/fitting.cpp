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
    std::vector<Fitting> ways;  // who wields two weapons can take it into either hand
    for (const bool second : {false, true}) {
      if (second && !(numbers.JS_ShuangWuQi && record.kind() == "武器")) continue;
      bool worn = false;
      auto changes = whatIf(place, [&] {
        warehouseCell(0).write(piece);
        worn = gear::putOn(member, 0, second) == gear::Answer::done;
      });
      if (worn) ways.emplace_back(place, member.tag(), member.level(), std::move(changes));
    }
    if (!ways.empty()) all.push_back(best(std::move(ways)).front());
  }
  return best(std::move(all));
}
