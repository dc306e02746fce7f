// What a unit gains and loses in a battle, for a time or until its end. A level-up builds the unit's attributes anew;
// whatever went through here is given again then. What may be taken back stands under whoever gave it.
#pragma once

#include <array>
#include <vector>

class VariableController;

struct Bonus {
  int ATK = 0, INT = 0, DEF = 0, MAC = 0, CS = 0;
  float damage = 0, physicalGuard = 0, magicGuard = 0;
  float critical = 0, drops = 0;  // damage of critical hits, chance of loot
  int resistance = 0;             // against statuses: 10 is 1 %
  int MaxHp = 0, MaxMp = 0, move = 0;
  int ShengMing = 0, WuLi = 0, ZhiLi = 0, WuFang = 0, MoFang = 0;
  int healthEachTurn = 0, manaEachTurn = 0, healthPerKill = 0, manaPerKill = 0;
  std::array<int, 12> reach{}, area{};  // by skill slot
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
  // For the rest of the battle.
  void keep(VariableController& unit, const Bonus& bonus);
  // Leaves the unit what this giver gave, for the rest of the battle.
  void keep(Giver giver);
  const Bonus* find(Giver giver) const;
  bool has(Giver giver) const { return find(giver) != nullptr; }
  // After the attributes were built anew.
  void giveAgain(VariableController& unit) const;

 private:
  struct Entry {
    Giver giver;
    Bonus bonus;
  };
  std::vector<Entry> take(Giver giver);
  std::vector<Entry> entries_;
  Bonus kept_;
};
