// Whom a piece of gear would suit, and what it would make of him: a row of faces and the numbers of the chosen one. In
// a panel it is <wearers name="suits"/>, and the code has a Ref<Wearers>.
#pragma once

#include <string>
#include <vector>

#include "hub/comparison.h"

struct Fitting {
  Fitting(int whose, std::string_view record, int hisLevel, std::vector<Change> all);

  int place;  // in the roster, or in the party of a dungeon
  std::string who;
  int level;
  std::vector<Change> changes;  // as whatIf tells them
  int gain;                     // all of them in one number
  bool second = false;          // in the other hand of who wields two weapons
};
// Who gains most comes first.
std::vector<Fitting> best(std::vector<Fitting> all);

class Wearers;

class Wearer : public Component {
 public:
  int number = 0;
  Ref<Image> portrait;
  Ref<Text> gain;
  Ref<Wearers> among;
  void choose();
};

class Wearers : public Component {
 public:
  void show(const std::vector<Fitting>& all,
            const std::string& nobody);  // `nobody`: what stands there if it suits none
  void choose(int number);

  std::vector<Fitting> whom;
  std::vector<Ref<Wearer>> buttons;
  Ref<Wearer> wearer;
  Ref<Object> row;
  Ref<Text> name;
  Ref<Comparison> comparison;
};
