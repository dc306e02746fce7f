// An enemy strikes one of the player's places.
#include "campaign/battles/army.h"
#include "campaign/chapters/attacks.h"
#include "campaign/run/node.h"

namespace {

void defended(battle::End& end) {
  army::plunder(end, 0.1f);
  if (end.IfWin) {
    army::findTicket(end);
  } else {
    const run::Node lost(run::armyTarget());
    run::moveIn(lost);
    army::leaveGarrison(lost, end);
  }
  attacks::finish(!end.IfWin);
}

const battle::Kind defences({kinds::defence}, {.ask = army::meet, .decided = defended});

}  // namespace
