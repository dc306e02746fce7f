#include "dungeon/grid.h"

#include "dungeon/manage.h"
#include "platform/game.h"
#include "store/dungeon.h"

// Mist and bare stone look a little different on each cell.
Picture DiLaoGeZi::icon(const std::string& type) const {
  constexpr std::string_view kinds[] = {"", "2", "", "3", "2", "", "4", "3", "", "4", "2"};
  std::string path = "DiLaoJieDianImage/" + type;
  if (type == "未知" || type == dungeon::types::blank)
    path += kinds[static_cast<size_t>(GeZiTag) * 7 % std::size(kinds)];
  return Game::current().pictures.find(path);
}

void DiLaoGeZi::JieDianShuJuDuQu() {
  const dungeon::Cell cell{GeZiTag};
  JieDianLeiXing = cell.type();
  GeZiTuBiao->picture = icon("未知");
  danger->set("");
  for (int k = 0; k < 4; ++k) {
    const auto direction = static_cast<size_t>(k);
    DaoDaJieDianTag[direction] = cell.neighbour(k);
    if (DuiYingLuJing[direction]) DuiYingLuJing[direction]->show(DaoDaJieDianTag[direction] != dungeon::nowhere);
  }
}

void DiLaoGeZi::XianShiJieDianTuPian() {
  const dungeon::Cell cell{GeZiTag};
  GeZiTuBiao->picture = icon(JieDianLeiXing);
  const bool fight = JieDianLeiXing == dungeon::types::fight || JieDianLeiXing == dungeon::types::boss;
  danger->set(fight ? "Lv" + std::to_string(cell.level()) : "");
}

void DiLaoGeZi::XuanZeDangQianJieDian() { diLaoManage->XuanZeJieDian(GeZiTag); }

COMPONENT(DiLaoGeZi, GeZiTag, JieDianLeiXing, GeZiTuBiao, DuiYingLuJing, danger, near, diLaoManage,
          XuanZeDangQianJieDian)
