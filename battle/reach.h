// The cells that a unit can walk to: the same for both sides.
#pragma once

#include <array>
#include <cmath>
#include <vector>

#include "combat/grid.h"
#include "combat/unit/variable_controller.h"

// One flag for each cell of a field, found by its place; what lies outside always has one.
class CellFlags {
 public:
  bool& operator[](Vec2 place) {
    const int column = static_cast<int>(std::lround(place.x / grid::cell)) + 1,
              row = static_cast<int>(std::lround(place.y / grid::cell)) + 1;
    if (column < 0 || row < 0 || column >= width || row >= width) return outside_ = true;
    return flags_[static_cast<size_t>(row * width + column)];
  }

 private:
  static constexpr int width = 32;
  std::array<bool, size_t{width} * width> flags_{};
  bool outside_ = true;
};

struct Reach {
  int steps = 0;
  Vec2 low{0, 0}, high;  // where cells may lie; the upper edge is outside
};

// Wherever a unit can stand, and the whole field with the walls of a dungeon.
Reach ground(int steps);
Reach wholeField(int steps);

// Spreads from some places, or from one, step by step, up, down, left and right; the places themselves come first.
// Cells in `blocked` cannot be entered.
std::vector<Vec2> reachable(std::vector<Vec2> from, const Reach& reach, const std::vector<Vec2>& blocked);
inline std::vector<Vec2> reachable(Vec2 from, const Reach& reach, const std::vector<Vec2>& blocked) {
  return reachable(std::vector{from}, reach, blocked);
}

// Where a skill's targets may lie: form 0 a ring around the inner cells, 1 a cross, anything else a full diamond.
std::vector<Vec2> shapeCells(int form, int radius, int inner, Vec2 centre);

// Where a unit can stand after a move: it passes neither foes nor things, and takes nobody's cell.
enum class Stays { all, foes, none };  // whom and what it still finds there: none, once all that can fall has fallen
std::vector<Vec2> standable(const VariableController& unit, int steps, Stays stays = Stays::all);
// ... or from any of these places.
std::vector<Vec2> standable(const VariableController& unit, const std::vector<Vec2>& from, int steps, Stays stays);
// What a skill of its reaches from there ...
std::vector<Vec2> inRange(const VariableController& unit, size_t slot, Vec2 from);
// ... and all that its basic attack reaches in the turn that it has now.
std::vector<Vec2> strikable(const VariableController& unit, Stays stays);

// The cells that hold what stands in a unit's way.
void addPlaces(std::vector<Vec2>& cells, std::string_view tag, bool onlySeen = false);
