// The cells of the battlefield: 100 units wide, the middle of the first one at the origin.
#pragma once

#include <array>
#include <vector>

#include "platform/geometry.h"

class VariableController;

namespace grid {

inline constexpr float cell = 100;
// The ways from a cell to itself and its neighbours, in the order in which they are tried.
inline constexpr std::array<Vec2, 9> around = {Vec2{0, 0},    {0, cell},      {0, -cell},   {-cell, 0},   {cell, 0},
                                               {-cell, cell}, {-cell, -cell}, {cell, cell}, {cell, -cell}};

// Where units may stand: a dungeon has walls around it. What lies at `high` is outside.
struct Ground {
  Vec2 low, high;
  bool has(Vec2 place) const { return place.x >= low.x && place.y >= low.y && place.x < high.x && place.y < high.y; }
};
Ground ground();
// Whether a wall, a rock or a tree stands there: no unit, and it never goes.
bool walled(Vec2 place);

// All cells that so many steps up, down, left and right reach, column by column.
std::vector<Vec2> diamond(Vec2 centre, int steps);
// A round area: shape 1 takes in the eight cells around the centre, 2 and 3 reach further.
std::vector<Vec2> disc(Vec2 centre, int shape);

// The middle of the cell toward the origin from a place in the world.
Vec2 snap(Vec2 place);

// The nearest cell of the field to a place that may lie outside.
Vec2 onField(Vec2 place);

// Puts a unit on the cell at a point, or on the first free one of its neighbours; where it stands when there is none.
// Dead units, machines and buildings stay. What lies on the new cell acts on the unit.
void put(VariableController& unit, Vec2 point);
// The cell nearest to a place on which a unit has room.
Vec2 room(const VariableController& unit, Vec2 place);
// The cell next to a target on which a charge ends; `otherwise` when all are taken.
Vec2 besides(Vec2 target, Vec2 otherwise);

// One cell further away from somebody; along the column when both stand in one, else across it.
Vec2 behind(const VariableController& unit, Vec2 from);

}  // namespace grid
