#include "dungeon/dig.h"

#include "platform/random.h"

namespace dungeon {

void lookAround() {
  for (int number = 0; number < cellCount; ++number) {
    const Cell cell{number};
    if (cell.visit() != visited) continue;
    for (int direction = 0; direction < 4; ++direction)
      if (const int beside = cell.neighbour(direction); beside != nowhere) Cell{beside}.knowledge() = revealed;
  }
}

Dug dig(int number) {
  const Cell cell{number};
  const bool rubble = number != nowhere && cell.type() == types::rubble;
  const bool rock = number != nowhere && cell.type() == types::rock;
  if ((!rubble && !rock) || digTools() < 1) return {.detail = "此处地形无法挖掘"};
  const bool chest = rubble && rng().below(0, 100) >= 81;
  const std::string_view found = rock ? types::rubble : chest ? types::chest : types::blank;
  cell.type() = found;
  cell.visit() = visited;
  digTools() -= 1;
  return {.done = true,
          .title = chest ? "发现宝箱!" : std::string(found),
          .hint = rock ? "<color=green>还差一点!</color>" : "<color=green>已处理!</color>"};
}

}  // namespace dungeon
