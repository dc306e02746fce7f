// What an answer has changed for the player, in words: the run is looked at before and after, so nothing is ever claimed
// that did not happen.
//
//   const Outcome before(place);
//   deals::strike(9);
//   for (const std::string& line : Outcome(place).since(before)) say(line);  // "好感 1 → 2", "军资-10000"
#pragma once

#include <map>
#include <string>
#include <vector>

class Outcome {
 public:
  // The run as it is now, seen from the protagonist and one hero, by his place in the roster.
  explicit Outcome(int place);

  // One line each for the hero's affinity, whatever came or went, the run and the two of them. Without `given`, what was
  // paid or given away is left out.
  std::vector<std::string> since(const Outcome& before, bool given = true) const;

 private:
  struct Numbers {
    std::string of;  // whose they are; "" for the run's
    bool stores = false;
    std::vector<std::pair<std::string, int>> list;
  };
  struct Names {
    std::string come, go;           // "学会", "忘了"
    std::map<std::string, int> count;
  };
  void describe(const std::string& name, int place);

  int closeness_;
  std::vector<Numbers> numbers_;
  std::vector<Names> names_;
};
