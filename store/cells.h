// Rows and grids that code makes from a template: goods, heroes, skills, days of a month.
//
//   std::vector<Ref<QianDaoButton>> jnlist;   // the cells that are shown, in order
//   rebuild(jnlist, DaoJuLan, FuWuTi, 30, Cells{8, {-179.8f, 75}, {50, -50}}, [&](QianDaoButton& cell, int day) {
//     cell.Tag = day;
//   });
#pragma once

#include <vector>

#include "platform/object.h"

// Where they stand, in the units of their parent: from the first one to the right, then on to the next row.
struct Cells {
  int columns = 1;
  Vec2 first;
  Vec2 step;

  Vec2 place(int cell) const {
    return first + Vec2{step.x * static_cast<float>(cell % columns), step.y * static_cast<float>(cell / columns)};
  }
};

// Takes the old cells away and makes `count` new ones under the parent; `fill` gets each with its number.
template <class Cell, class Fill>
void rebuild(std::vector<Ref<Cell>>& list, const Ref<Cell>& original, const Ref<Object>& parent, int count,
             const Cells& cells, Fill fill) {
  for (const Ref<Cell>& old : list)
    if (old) destroy(old->object());
  list.clear();
  for (int i = 0; i < count; ++i) {
    list.push_back(create(original->object(), parent, cells.place(i))->template get<Cell>());
    fill(*list.back(), i);
  }
}
