#include "dungeon/grid.h"

#include "dungeon/manage.h"
#include "platform/game.h"
#include "store/dungeon.h"

void DiLaoGeZi::JieDianShuJuDuQu() {
  const dungeon::Cell cell{GeZiTag};
  JieDianLeiXing = cell.type();
  GeZiTuBiao->picture = Game::current().pictures.find("DiLaoJieDianImage/未知");
  danger->set("");
  for (int k = 0; k < 4; ++k) {
    const auto direction = static_cast<size_t>(k);
    DaoDaJieDianTag[direction] = cell.neighbour(k);
    if (DuiYingLuJing[direction]) DuiYingLuJing[direction]->show(DaoDaJieDianTag[direction] != dungeon::nowhere);
  }
}

void DiLaoGeZi::XianShiJieDianTuPian() {
  const dungeon::Cell cell{GeZiTag};
  GeZiTuBiao->picture = Game::current().pictures.find("DiLaoJieDianImage/" + JieDianLeiXing);
  const bool fight = JieDianLeiXing == dungeon::types::fight || JieDianLeiXing == dungeon::types::boss;
  danger->set(fight ? "Lv" + std::to_string(cell.level()) : "");
}

void DiLaoGeZi::XuanZeDangQianJieDian() { diLaoManage->XuanZeJieDian(GeZiTag); }

COMPONENT(DiLaoGeZi, GeZiTag, JieDianLeiXing, GeZiTuBiao, DuiYingLuJing, danger, diLaoManage, XuanZeDangQianJieDian)
