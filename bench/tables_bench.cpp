// The tables at a start of the title: reading the files, and writing them into a save that holds them already.
#include <benchmark/benchmark.h>

#include "data/rows.h"
#include "data/tables.h"
#include "platform/game.h"
#include "startup/table_order.h"

static void ReadAllTables(benchmark::State& state) {
  for (auto _ : state)
    for (const std::string_view name : tableNames) {
      Table table(name, readDataFile(name));
      benchmark::DoNotOptimize(table);
    }
}
BENCHMARK(ReadAllTables)->Unit(benchmark::kMillisecond);

static void WriteIntoAnEmptySave(benchmark::State& state) {
  for (auto _ : state) {
    Game game;
    writeNewGameTables();
  }
}
BENCHMARK(WriteIntoAnEmptySave)->Unit(benchmark::kMillisecond);

// Has to stay below 30 ms.
static void WriteAtATitleStart(benchmark::State& state) {
  Game game;
  writeNewGameTables();
  for (auto _ : state) {
    writeUnitsAndGear();
    writeTables();
  }
}
BENCHMARK(WriteAtATitleStart)->Unit(benchmark::kMillisecond);
