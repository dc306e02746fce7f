// The three kinds of dungeon: how a run of each begins, and how its floors are made.
#pragma once

#include <string>
#include <string_view>

#include "platform/controls.h"

namespace dungeon {

// One kind of dungeon.
struct Mode {
  std::string_view word;
  int lastFloor;
  int floorBefore;  // the run begins on the next one
  int level;        // of the player's own character
  int moreCoins;
};
const Mode& chosenMode();

// A fresh run: the player's own character, alone, with a few things in the bag. The first floor is still to be made.
void begin(const Mode& mode);
// The next floor: supplies, stronger enemies, 32 new cells, new goods in the shops. Returns what the player is told.
std::string nextFloor(const Mode& mode);
// Only what lies on the cells of the floor that the party is on.
void layOut(const Mode& mode);

}  // namespace dungeon

// What the scene and others call by name.
class FloorBuilder : public Component {
 public:
  void ChuShiHuaJueSeShuJu() { dungeon::begin(mode()); }
  void ChuShiHuaJieDian();  // the next floor, and what is said about it
  void ChuangJianDiTuShuJu() { dungeon::layOut(mode()); }
  virtual const dungeon::Mode& mode() const = 0;

  Ref<Object> TiShiKuang;
  Ref<Text> TiShiKuangText;
};

class SuiJiDiLaoChuangJian : public FloorBuilder {
 public:
  const dungeon::Mode& mode() const override;
};
class BossDiLaoChuangJian : public FloorBuilder {
 public:
  const dungeon::Mode& mode() const override;
};
class WuXianDiLaoChuangJian : public FloorBuilder {
 public:
  const dungeon::Mode& mode() const override;
};
