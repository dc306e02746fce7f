// What a battle costs. Targets, in the release build:
//   ComputeHero below 150 us, Hit below 20 us.
#include <benchmark/benchmark.h>

#include "combat/attributes/calculator.h"
#include "data/tables.h"
#include "platform/game.h"
#include "platform/key.h"

namespace {

void writeTables() {
  for (const std::string_view table : tableNames) writeTable(table);
}

// A hero of the campaign with full gear, five passives and twelve skills.
void ComputeHero(benchmark::State& state) {
  const Game game;
  writeTables();
  store().setString("JueSe_3", "ShenXinYue");
  store().setInt("JueSeDengJi_3", 25);
  for (int slot = 0; slot < 12; ++slot) store().setInt(Key("JueSeJiNeng", slot, "_3"), 1 + slot * 9);
  for (int slot = 0; slot < 5; ++slot) store().setInt(Key("JueSeBeiDong", slot, "_3"), 1 + slot * 7);
  for (const auto& [part, tag] : {std::pair{"JueSeWuQi_3", "LiangChanPeiJian"},
                                  {"JueSeHuJia_3", "LiangChanQingJia"},
                                  {"JueSeShiPin_3", "LiangChanFangBaoDun"}}) {
    store().setString(part, tag);
    for (int k = 0; k < 4; ++k) store().setInt(Key(part, "_TeXing", k), 20 + 7 * k);
  }
  JueSeShuXingGuanLi hero;
  for (auto _ : state) hero.HuoQuZuiDaZhaungTai(3);
}
BENCHMARK(ComputeHero)->Unit(benchmark::kMicrosecond);

}  // namespace
