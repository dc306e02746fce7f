// The troops of the strategic map, and the units of which they consist.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "platform/component.h"

// What one of a unit's numbers is at a level. The error of the fraction is part of the rule: 45 at level 4 is 62.
int scaled(std::string_view unit, std::string_view field, int level);

// Up to nine members. The tag of the troop's object says whose it is: "Player" or "Enemy".
class ArmyProperty : public Component {
 public:
  static constexpr size_t slots = 9;

  std::array<std::string, slots> RoleNameTags;  // the unit in each slot; "" when it is empty
  std::array<int, slots> RoleLvs{}, RoleExps{}, RoleHp{}, RoleMaxHp{};
  int _peoples = 0;
  int _funds = 0;
  int _mobilizationSpeed = 0;

  bool players() const;
  float HpState() const;
  // Counts the members, and what they can take, anew.
  void MaxState();
  // One level for one member, if the experience reaches.
  void LvIncrease(int tag);
};

// Writes the units of this map into the save.
class DataControllerManager : public Component {
 public:
  void onStart() override;
};
