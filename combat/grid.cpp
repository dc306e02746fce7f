#include "combat/grid.h"

#include <algorithm>
#include <cstdlib>

#include "combat/battlefield.h"
#include "combat/field/lasting.h"
#include "combat/unit/player_health.h"
#include "combat/unit/variable_controller.h"
#include "platform/numbers.h"

namespace grid {

bool walled(Vec2 place) {
  return std::ranges::any_of(findTagged("SceneObject"), [place](const Ref<Object>& thing) {
    return !thing->get<VariableController>() && thing->worldPlace() == place;
  });
}

namespace {

bool taken(Vec2 place, const VariableController* mover) {
  return walled(place) || std::ranges::any_of(findAll<VariableController>(), [&](const Ref<VariableController>& unit) {
    return unit.get() != mover && (!mover || !unit->fallen()) && unit->place() == place;
  });
}

}  // namespace

Ground ground() {
  const Battlefield& field = battlefield();
  const Vec2 columnsAndRows{static_cast<float>(field.mapW), static_cast<float>(field.mapH)};
  if (!kind::dungeon()) return {{0, 0}, columnsAndRows * cell};
  return {Vec2{1, 2} * cell, (columnsAndRows - Vec2{1, 2}) * cell};
}

std::vector<Vec2> diamond(Vec2 centre, int steps) {
  std::vector<Vec2> cells;
  for (int column = -steps; column <= steps; ++column) {
    const int height = steps - std::abs(column);
    for (int row = -height; row <= height; ++row)
      cells.push_back(centre + Vec2{static_cast<float>(column), static_cast<float>(row)} * cell);
  }
  return cells;
}

std::vector<Vec2> disc(Vec2 centre, int shape) {
  std::vector<Vec2> cells;
  const float radius = std::min(static_cast<float>(shape) + 0.5f, 3.1f) * cell;  // what reaches three cells ends there
  for (const Vec2 place : diamond(centre, 2 * shape))
    if (distance(place, centre) < radius) cells.push_back(place);
  return cells;
}

Vec2 snap(Vec2 place) {
  const auto cut = [](float value) { return static_cast<float>(whole(value / cell)) * cell; };
  return {cut(place.x), cut(place.y)};
}

Vec2 onField(Vec2 place) {
  const auto [low, high] = ground();
  return {std::clamp(place.x, low.x, high.x - cell), std::clamp(place.y, low.y, high.y - cell)};
}

void put(VariableController& unit, Vec2 point) {
  if (unit.health().CurrentHp <= 0 || unit.built()) return;
  // Whoever is pushed against a wall stays before it, instead of coming out behind it.
  if (distance(unit.place(), point) == cell && walled(point)) point = unit.place();
  const Ground bounds = ground();
  for (const Vec2 step : around) {
    const Vec2 place = point + step;
    if (!bounds.has(place) || taken(place, &unit)) continue;
    unit.object().setWorldPlace(place);
    break;
  }
  unit.TeShuZhuangTai();
  lasting::entered(unit);
}

Vec2 room(const VariableController& unit, Vec2 place) {
  const Ground bounds = ground();
  const int most = battlefield().mapW + battlefield().mapH;
  for (int steps = 1; steps < most; ++steps)
    for (const Vec2 cell : diamond(place, steps))
      if (bounds.has(cell) && !taken(cell, &unit)) return cell;
  return place;
}

Vec2 besides(Vec2 target, Vec2 otherwise) {
  const Ground bounds = ground();
  for (const Vec2 step : around)
    if (bounds.has(target + step) && !taken(target + step, nullptr)) return target + step;
  return otherwise;
}

Vec2 behind(const VariableController& unit, Vec2 from) {
  const Vec2 place = unit.place();
  if (place.x != from.x) return place + Vec2{place.x > from.x ? cell : -cell, 0};
  return place + Vec2{0, place.y > from.y ? cell : -cell};
}

}  // namespace grid
