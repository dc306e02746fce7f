// One way onto the field for every unit: heroes, enemies, summons, machines, buildings and chests.
#pragma once

#include <string_view>

#include "combat/unit/variable_controller.h"

struct UnitOrder {
  std::string_view tag = {};  // its record; not needed with a template of its own
  Ref<Object> from = {};
  std::string_view side = "Enemy";  // "Player" or "Enemy"
  Vec2 place = {};
  int level = 1;
  bool hero = false;                           // a hero, also one of the enemy
  bool commander = false;                      // the enemy's commander, or the player's leader
  bool machine = false, strategist = false, neutral = false, chest = false;
  int roster = VariableController::nobody;     // a hero of the player: its place in the roster or dungeon party ...
  int formation = VariableController::nobody;  // ... and in the formation
  bool summon = false;
  int turns = 0;  // that a summon has
};

VariableController& spawnUnit(const UnitOrder& order);
