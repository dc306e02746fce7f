// Gives items, books and gear to the player.
#include "platform/random.h"
#include "store/battle_kind.h"
#include "store/catalogue.h"
#include "store/record.h"
#include "store/warehouse.h"

void GuDingShuJuHuoQu::CLCR(std::string_view Tag, int Number) {
  const ItemRecord item(Tag);
  item.owned() += Number;
  if (item.kind() == "消耗品") consumables::list(Tag);
}

bool GuDingShuJuHuoQu::JNCR(int Tag, std::string_view ZhuBeiDong) {
  return books::add(Tag, ZhuBeiDong == books::active ? books::active : books::passive);
}

bool GuDingShuJuHuoQu::ZBCR(std::string_view ZhuangBeiTag, int) {
  const bool dungeon = kind::dungeon();
  const int cell = dungeon ? bag::freeCell() : warehouse::freeCell();
  if (cell < 0) return false;
  Piece piece(ZhuangBeiTag, rng().between(80, 129));
  piece.grade = gradeCode(GearRecord(ZhuangBeiTag).quality());
  for (int& trait : piece.traits) trait = SuiJiCiTiaoTagHuoQu();
  (dungeon ? bagCell(cell) : warehouseCell(cell)).write(piece);
  return true;
}

void GuDingShuJuHuoQu::CCCR(std::string_view Tag) {
  if (!GearRecord(Tag).unique()) return;
  if (heirlooms::owned(Tag)) {
    ItemRecord("QiLing").owned() += soulsForASecond;
    return;
  }
  heirlooms::owned(Tag) = true;
  accountCopy(Tag).write(Piece(Tag, rng().between(100, 119)));
}
