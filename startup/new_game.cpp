#include "startup/new_game.h"

#include <utility>

#include "data/tables.h"
#include "startup/table_order.h"
#include "store/record.h"

void beginNewGame() {
  store().clear();
  SavedInt("CleanUpDate") = 1;
  writeNewPlayer();
  writeNewItems();
  writeNewGameTables();
}

void writeNewPlayer() {
  writeTable("new_game");
  static constexpr std::pair<const char*, int> gifts[] = {
      {"FengYingJiNengShu", 50}, {"ZhanYiTianFuShu", 50}, {"ShengWuZhiXia", 5}, {"YingXiongHuiZhang", 20}};
  for (const auto& [item, number] : gifts) ItemRecord(item).owned() += number;
}

void writeNewItems() { writeTable("new_game_items"); }
