// An event sends an army, or the player against one. What it means for the story stands in the chapter's schedule.
#include "campaign/battles/army.h"

namespace {

// Where the event plays, whichever place was chosen on the map: the game may have ended since.
battle::Request attack(int) { return army::strike(run::Node(run::armyTarget()), run::enemyArmy()); }

void decided(battle::End& end) {
  army::plunder(end);
  if (!end.IfWin) army::leaveGarrison(run::Node(battle::place()), end);
}

const battle::Kind attacks({kinds::eventAttack}, {.ask = attack, .decided = decided});
const battle::Kind defences({kinds::eventDefence}, {.ask = army::meet, .decided = decided});

}  // namespace
