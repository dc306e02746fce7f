// One against one. Whoever challenges has named the opponent already.
#include "campaign/battles/army.h"

namespace {

battle::Request duel(int place) {
  battle::Request request = army::strike(run::Node(place), run::Node(place));
  request.enemy.reset();
  return request;
}

void decided(battle::End& end) {
  army::plunder(end);
  end.grain = 0;
}

const battle::Kind duels({kinds::duel}, {.ask = duel, .decided = decided});

}  // namespace
