// Who fights for the player, by position in the formation. A campaign keeps them in the roster, a dungeon in the party;
// screens and rules of the battle see the same either way.
#pragma once

#include <string>

#include "roster/roster.h"
#include "store/battle_kind.h"

namespace party {

inline constexpr int positions = 11;        // of the formation: the leader is 0, the strategist 10
inline constexpr int dungeonPositions = 5;  // of a dungeon party
inline constexpr int strategist = 10;
inline int count() { return kind::dungeon() ? dungeonPositions : positions; }

// The record of a dungeon member, "<hero>_DaTa"; "" for an empty place.
inline SavedText dungeonMember(int position) { return SavedText("DiLao_JueSeHaoMa_", position); }

// "正常", "重伤" or "阵亡".
inline SavedText state(int position) {
  return kind::dungeon() ? SavedText("DiLao_JueSeZhuangTai", position) : roster::formationState(position);
}
// The record that names whoever stands there; "" for nobody.
inline std::string tag(int position) {
  if (kind::dungeon()) return dungeonMember(position);
  const int place = roster::formation(position);
  return place == roster::nobody ? std::string() : std::string(roster::Member(place).tag());
}
inline int level(int position) {
  if (kind::dungeon()) return store().getInt(Key("DiLao_JueSeDengJi_", position), 1);
  return roster::Member(roster::formation(position)).level();
}

// How many cells the bag of a dungeon run has.
inline int bagSize() {
  return whole(SavedFloat("DiLaoCangKu_ZengFu") * static_cast<float>(SavedInt("DiLaoCangKu_Lv"))) + 30;
}
// Puts so many of a thing into the bag, onto its like or into the first free cell; false when there is no room.
bool putInBag(std::string_view tag, int count);

}  // namespace party
