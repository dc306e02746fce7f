// The usual ways in which the object of a skill comes to the field.
#pragma once

#include "combat/skill/skill_animation.h"

// One of the objects of a unit's attack: one for each cell of its area.
struct AttackCell {
  bool first = true;
  size_t cells = 1;
  std::shared_ptr<bool> struck = std::make_shared<bool>(false);  // whether the attack has hit anybody yet
};
void spawnAttack(VariableController& unit, Vec2 cell, const AttackCell& part);

// A strike that an effect, a passive, a trait, an item or a tile lays on a place. What is left out stays as the skill's
// own object has it.
struct Strike {
  Vec2 at;  // where it appears, and where it goes
  int power = 0;
  int kind = -1;                         // of damage
  int side = 0;                          // 1 or 2; 0: that of `by`
  VariableController* by = nullptr;      // whose side it is on
  VariableController* caster = nullptr;  // who is said to have dealt it
  bool plain = true;                     // damage by the short formula
};
SkillAnimation& spawnStrike(const Ref<Object>& from, const Strike& strike);
SkillAnimation& spawnStrike(int skill, const Strike& strike);
