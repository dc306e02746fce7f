// The player strikes a place of the map.
#include "campaign/battles/army.h"

namespace {

battle::Request attack(int place) { return army::strike(run::Node(place), run::Node(place)); }

void attacked(battle::End& end) {
  army::plunder(end);
  const run::Node place(battle::place());
  if (!end.IfWin) return army::leaveGarrison(place, end);
  place.power() = run::ourPower();
  int& coupons = end.JinBiDianQuanDiaoLuo[1];
  coupons = saturatingAdd(coupons, place.coupons());
  army::findTicket(end);
}

const battle::Kind attacks({kinds::attack}, {.ask = attack, .decided = attacked});
const battle::Kind afterADungeon({kinds::dungeon}, {.ask = attack});  // its word may be left over

}  // namespace
