#include "battle/reach.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "combat/grid.h"
#include "store/record.h"

namespace {

constexpr float cell = grid::cell;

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

}  // namespace

std::vector<Vec2> reachable(Vec2 from, int steps, const std::vector<Vec2>& blocked) {
  const grid::Ground ground = grid::ground();
  CellFlags closed;
  for (const Vec2 place : blocked) closed[place] = true;
  std::vector<Vec2> cells{from};
  closed[from] = true;
  size_t first = 0;
  for (int step = 0; step < steps; ++step) {
    const size_t last = cells.size();
    for (size_t k = first; k < last; ++k) {
      for (const Vec2 way : {Vec2{0, cell}, Vec2{0, -cell}, Vec2{-cell, 0}, Vec2{cell, 0}}) {
        const Vec2 next = cells[k] + way;
        if (!ground.has(next)) continue;
        bool& taken = closed[next];
        if (taken) continue;
        taken = true;
        cells.push_back(next);
      }
    }
    first = last;
  }
  return cells;
}

std::vector<Vec2> connected(Vec2 from) {
  std::vector<Vec2> things;
  addPlaces(things, "SceneObject");
  return reachable(from, battlefield().mapW * battlefield().mapH, things);
}

std::vector<Vec2> shapeCells(int form, int radius, int inner, Vec2 centre) {
  const Vec2 size{static_cast<float>(battlefield().mapW), static_cast<float>(battlefield().mapH)};
  const grid::Ground field{{0, 0}, size * cell};  // with the walls of a dungeon
  std::vector<Vec2> cells = grid::diamond(centre, radius);
  std::erase_if(cells, [&](Vec2 place) {
    if (!field.has(place)) return true;
    const Vec2 way = place - centre;
    const int steps = static_cast<int>(std::lround((std::abs(way.x) + std::abs(way.y)) / cell));
    return form == 0 ? steps <= inner : form == 1 && way.x != 0 && way.y != 0;
  });
  return cells;
}

std::vector<Vec2> standable(const VariableController& unit, int steps) {
  std::vector<Vec2> blocked, taken;
  addPlaces(taken, "SceneObject");
  addPlaces(taken, unit.players() ? "Enemy" : "Player");
  if (!unit._WuShiZuDang && !unit._FeiXing) blocked = taken;
  addPlaces(taken, unit.side());
  std::vector<Vec2> cells = reachable(unit.place(), steps, blocked);
  CellFlags closed;
  for (const Vec2 place : taken) closed[place] = true;
  cells.erase(std::remove_if(cells.begin() + 1, cells.end(), [&](Vec2 cell) { return closed[cell]; }), cells.end());
  return cells;
}

std::vector<Vec2> inRange(const VariableController& unit, size_t slot, Vec2 from) {
  const SkillRecord skill(unit.SkillTag[slot]);
  return shapeCells(skill.integer("RANGEFORM"), unit.AttackRange[slot], skill.integer("HIDDENSCOPERANGE"), from);
}

std::vector<Vec2> struckFrom(const VariableController& unit, const std::vector<Vec2>& places) {
  const grid::Ground ground = grid::ground();
  CellFlags found;
  std::vector<Vec2> cells;
  for (const Vec2 from : places)
    for (const Vec2 place : inRange(unit, 0, from))
      if (ground.has(place) && !std::exchange(found[place], true)) cells.push_back(place);
  return cells;
}

void addPlaces(std::vector<Vec2>& cells, std::string_view tag, bool onlySeen) {
  for (const Ref<Object>& object : findTagged(tag)) {
    const Ref<VariableController> unit = object->get<VariableController>();
    if (onlySeen && unit && !unit->exposed()) continue;
    cells.push_back(object->worldPlace());
  }
}
