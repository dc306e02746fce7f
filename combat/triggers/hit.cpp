#include "combat/triggers/hit.h"

namespace rules {

void Hit::push(int cells) const {
  const Vec2 place = d.place(), step = grid::behind(d, a.place()) - place;
  int way = 0;
  while (way < cells && !grid::walled(place + step * number(way + 1))) ++way;
  grid::put(d, place + step * number(way));
}

void stagger(Unit& unit) {
  constexpr std::array<Vec2, 4> ways = {Vec2{0, grid::cell}, {0, -grid::cell}, {grid::cell, 0}, {-grid::cell, 0}};
  grid::put(unit, unit.place() + ways[rng().below(0, 4)]);
}

void feedOn(const Hit& on) {
  int& extra = evenRound() ? on.shot.AdditionalMagicScope : on.shot.AdditionalPhysicalScope;
  if (on.kind != (evenRound() ? DamageKind::magic : DamageKind::physical) && extra < 1) return;
  verbs::heal(on.d, extra);
  extra = 0;
  verbs::word(on.d, Word::unharmed);
}

}  // namespace rules
