// Bonuses that a unit has for a time or for this battle. Each stands under what gave it, is taken back as it was given,
// and is given again after the unit's attributes were built anew.
#pragma once

#include <array>
#include <vector>

class VariableController;

struct Bonus {
  int ATK = 0, INT = 0, DEF = 0, MAC = 0, BaoJi = 0;
  float damage = 0, physicalGuard = 0, magicGuard = 0;
  float critical = 0, drops = 0;  // damage of critical hits, chance of loot
  int resistance = 0;             // against statuses
  std::array<int, 12> reach{};    // by skill slot
};

// What gave a bonus: a status, a passive or an equipment trait, by its number.
struct Giver {
  enum Kind { status, passive, trait } kind;
  int id;
  friend bool operator==(const Giver&, const Giver&) = default;
};

class Bonuses {
 public:
  // Replaces what this giver gave before.
  void give(VariableController& unit, Giver giver, const Bonus& bonus);
  // Adds to what this giver gave before.
  void giveMore(VariableController& unit, Giver giver, const Bonus& bonus);
  void takeBack(VariableController& unit, Giver giver);
  // Leaves the unit what it has; it will not be taken back.
  void forget(Giver giver);
  const Bonus* find(Giver giver) const;
  bool has(Giver giver) const { return find(giver) != nullptr; }
  // After the attributes were built anew.
  void giveAgain(VariableController& unit) const;

 private:
  struct Entry {
    Giver giver;
    Bonus bonus;
  };
  std::vector<Entry> entries_;
};
