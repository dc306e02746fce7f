#include "dungeon/floors/foes.h"

#include "data/tables.h"
#include "platform/random.h"
#include "store/catalogue.h"
#include "store/dungeon.h"
#include "store/record.h"

namespace dungeon {
namespace {

const TagPool greatBosses{"DiLao_TeShuBoss"};

constexpr int inhabitants = 5;
constexpr int sameFloors = 5;  // of the endless dungeon and the others

}  // namespace

std::optional<std::string> settleFloor(int floor, bool endless) {
  const Record table(Key(endless && floor > sameFloors ? "deep_" : "", floor), records("dungeon_floors"));
  if (!table.has("foes", 0)) return {};
  for (int k = 0; k < inhabitants; ++k) inhabitant(k) = table.text("foes", k);
  const std::string& first = table.text("boss", 0);
  if (first == "hero") return rng().pick(GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu());
  if (const int percent = table.integer("first"); percent > 0)
    return chance(percent) ? first : table.text("boss", 1);
  int count = 1;
  while (table.has("boss", count)) ++count;
  return table.text("boss", rng().below(0, count));
}

std::string greatBoss() { return rng().pick(greatBosses); }

}  // namespace dungeon

void DiLaoGuanQiaShuJu::HuoQuYiBanBoss(int, int JieDianTag) const { dungeon::Cell{JieDianTag}.boss() = BossTag; }

void DiLaoGuanQiaShuJu::HuoQuTeShuBoss(int, int JieDianTag) {
  BossTag = dungeon::greatBoss();
  dungeon::Cell{JieDianTag}.boss() = BossTag;
}

COMPONENT(DiLaoGuanQiaShuJu, BossTag, sound, HuoQuDiRenShuJu, WuXianDiLao_HuoQuDiRenShuJu)
