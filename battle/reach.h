// The cells that a unit can walk to: the same for both sides.
#pragma once

#include <vector>

#include "combat/unit/variable_controller.h"

// Spreads from a place so many steps up, down, left and right; the place itself comes first. Cells in `blocked` cannot
// be entered.
std::vector<Vec2> reachable(Vec2 from, int steps, const std::vector<Vec2>& blocked);

// Wherever a way leads on foot, however long, the nearest cells first. Units close none: friends walk on, and foes can
// be struck.
std::vector<Vec2> connected(Vec2 from);

// Where a skill's targets may lie: form 0 a ring around the inner cells, 1 a cross, anything else a full diamond.
std::vector<Vec2> shapeCells(int form, int radius, int inner, Vec2 centre);

// Where a unit can stand after a move: it passes neither foes nor things, and takes nobody's cell.
std::vector<Vec2> standable(const VariableController& unit, int steps);
// What a skill of its reaches from there.
std::vector<Vec2> inRange(const VariableController& unit, size_t slot, Vec2 from);
// What its basic attack reaches from any of these places, also beyond what stops its steps.
std::vector<Vec2> struckFrom(const VariableController& unit, const std::vector<Vec2>& places);

// The cells that hold what stands in a unit's way.
void addPlaces(std::vector<Vec2>& cells, std::string_view tag, bool onlySeen = false);
