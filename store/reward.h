// What the player is given, as rows of a kind, a tag and an amount: quests, achievements, chests and events.
//   for (const Granted& thing : grant({{Reward::Money, money::gold, 20000}, {Reward::Item, "LongZhu", 7, 13}}))
//     say(thing.name + "*" + std::to_string(thing.amount));
#pragma once

#include <string>
#include <vector>

#include "store/cost.h"

struct Reward {
  enum Kind {
    Money,        // the tag is a balance, such as money::gold
    Item,         // so many of an item
    Gear,         // a piece for the warehouse of the run, or for its bag in a dungeon
    Heirloom,     // an heirloom or artifact for the account, or QiLing in place of a second one
    SkillBook,    // the tag is the skill's number
    PassiveBook,  // the tag is the passive's number
  };
  Kind kind;
  std::string_view tag;
  int least = 1;
  int most = 0;  // the amount is drawn from least to most; without it, it is least
};

// One thing that the player was given.
struct Granted {
  std::string name;
  int amount;
  bool kept;  // false: there was no room for it
};

// Gives everything in its order and tells what it was.
std::vector<Granted> grant(const std::vector<Reward>& rewards);
