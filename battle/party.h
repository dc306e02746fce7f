// Who fights for the player, by position in the formation. A campaign keeps them in the roster, a dungeon in the party;
// screens and rules of the battle see the same either way.
#pragma once

#include <algorithm>
#include <string>

#include "store/battle_kind.h"
#include "store/dungeon.h"
#include "store/roster.h"

namespace party {

inline constexpr int positions = 11;  // of the formation: the leader is 0, the strategist 10
inline constexpr int strategist = 10;
inline int count() { return kind::dungeon() ? dungeon::partyPlaces : positions; }

// How he came out of the battle: one of the fates.
inline SavedText state(int position) {
  return kind::dungeon() ? dungeon::Member{position}.state() : roster::formationState(position);
}
inline bool hurt(int position) { return state(position) == fates::wounded || state(position) == fates::fallen; }
// The record that names whoever stands there; "" for nobody.
inline std::string tag(int position) {
  if (kind::dungeon()) return dungeon::Member{position}.tag();
  const int place = roster::formation(position);
  return place == roster::nobody ? std::string() : std::string(roster::Member(place).tag());
}
// Without a weapon: whoever dies on a campaign's field leaves his gear there, and it is gathered with the finds.
inline bool bare(int position) {
  return !kind::dungeon() && roster::Member(roster::formation(position)).gear(gearParts[0]).empty();
}
inline int level(int position) {
  if (kind::dungeon()) return std::max(1, int{dungeon::Member{position}.level()});
  return roster::Member(roster::formation(position)).level();
}

}  // namespace party
