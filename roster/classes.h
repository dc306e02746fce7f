// How heroes change their class in a campaign, along the paths of store/class_tree.h.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "combat/attributes/calculator.h"
#include "store/class_tree.h"
#include "store/roster.h"

namespace classes {

// The line that a class belongs to; -1: none.
int lineOf(std::string_view profession);

// What each change asks for: stage 1 leads to an advanced class, stage 2 to a master class.
struct Stage {
  int level;
  std::string_view proof;  // an item, of which it takes one
};
inline constexpr std::array<Stage, 3> stages = {{{0, ""}, {10, "YingXiongZhiZheng"}, {22, "JueXingZhiZheng"}}};

struct Verdict {
  int stage;  // 0: he cannot
  std::string says;
};
// Whether somebody of this class and level may take up another; the proof is another matter.
Verdict judge(std::string_view from, int level, std::string_view to);

// How many classes he could take up right now.
int inReach(const roster::Member& member);

// Whether somebody who is used to this type of armour can wear such a piece; `numbers` describes him.
bool allows(std::string_view armourType, const GearRecord& armour, const JueSeShuXingGuanLi& numbers);

// Takes up the class: its skills, its passives in place of the old ones, and armour of another type into the
// warehouse. A second weapon in the place of the armour stays while he wields two.
void take(const roster::Member& member, std::string_view profession);

// Tests all conditions, pays with the proof and takes up the class; says how it went.
struct Outcome {
  bool changed;
  std::string says;
};
Outcome change(const roster::Member& member, std::string_view profession);

}  // namespace classes
