// The rows of data/modifiers.tsv: what attributes gain from bonds, affinity, training, professions, events, equipment
// traits and passives.
#pragma once

#include <string>
#include <string_view>
#include <vector>

class JueSeShuXingGuanLi;

namespace modifiers {

// Applies all rows of one id, such as ("trait", "161"). False when there are none, or when what they need is missing.
bool apply(JueSeShuXingGuanLi& who, std::string_view of, std::string_view id);
bool apply(JueSeShuXingGuanLi& who, std::string_view of, int id);
// The same for every id of a kind, in the order of the file.
void applyAll(JueSeShuXingGuanLi& who, std::string_view of);

// Whether what it needs is there, if it needs anything.
bool ready(const JueSeShuXingGuanLi& who, std::string_view of, int id);

// Whether somebody fights along: in the formation, or, by the tag of his copy, in the party of a dungeon.
bool fightsAlong(std::string_view tag);

// What a hero gains while others fight along.
struct Bond {
  std::vector<std::vector<std::string>> partners;  // one of each group has to be there
  float damage = 0, physicalGuard = 0;             // 0.1: a tenth more dealt, a tenth less taken
  int skill = 0, passive = 0;
  bool holds = true;  // with the formation as it is
};
std::vector<Bond> bondsOf(std::string_view hero);

}  // namespace modifiers
