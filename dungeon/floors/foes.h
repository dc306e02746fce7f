// Who lives on a floor, and who guards the way down.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/component.h"
#include "platform/sound/sounds.h"

namespace dungeon {

// Writes who lives there, and returns a drawn boss. A floor that nobody knows changes nothing and has none. The endless
// dungeon goes deeper than the others, and is another one below its fifth floor.
std::optional<std::string> settleFloor(int floor, bool endless);
// One of those who wait in the boss dungeon.
std::string greatBoss();

}  // namespace dungeon

// The same by name, and the music of the dungeon.
class DiLaoGuanQiaShuJu : public Component {
 public:
  void HuoQuDiRenShuJu(int CengShu) { BossTag = dungeon::settleFloor(CengShu, false).value_or(BossTag); }
  void WuXianDiLao_HuoQuDiRenShuJu(int CengShu) { BossTag = dungeon::settleFloor(CengShu, true).value_or(BossTag); }
  void HuoQuYiBanBoss(int CengShu, int JieDianTag) const;
  void HuoQuTeShuBoss(int CengShu, int JieDianTag);
  const Clip& HuoQuBGM() const { return sound.front(); }

  std::string BossTag;
  std::vector<Clip> sound;
};
