// One against one. Whoever challenges has said already who comes, and where they meet.
#include "campaign/battles/army.h"
#include "hub/event.h"

namespace {

battle::Request duel(int) { return {.land = battle::land(), .music = battle::music()}; }

void decided(battle::End& end) {
  Event::unanswered() = "";  // who challenged has his answer
  army::plunder(end);
  end.JunLiangJiaoHuo = 0;
}

const battle::Kind duels({kinds::duel}, {.ask = duel, .decided = decided});

}  // namespace
