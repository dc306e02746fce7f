// What the save costs. Targets, in the release build:
//   ReadComposedKey below 150 ns, RewriteUnchanged below 10 ms, CommitNew below 150 ms.
#include <benchmark/benchmark.h>

#include <filesystem>
#include <random>
#include <vector>

#include "platform/key.h"
#include "platform/save_file.h"
#include "platform/store.h"

namespace {

constexpr int tableValues = 22000;  // what each start of the title writes
constexpr int allKeys = 40000;

void fill(Store& store, int count, int extra = 0) {
  for (int n = 0; n < count; n += 4) {
    store.setInt(Key("JueSe_HP_", n / 4), n + extra);
    store.setInt(Key("JiNengCangKu_", n / 4, "_DURGQUANTITY"), n + extra);
    store.setFloat(Key(n / 4, "_SCOPE"), static_cast<float>(n + extra) / 8);
    store.setString(Key("ZhuangBei_", n / 4, "_JieShao"), Key("对目标造成伤害，并使其无法行动，持续回合：", n + extra));
  }
}

void ReadComposedKey(benchmark::State& state) {
  Store store;
  fill(store, allKeys);
  // In any order, as a game does: neighbours in the map are of no help.
  std::vector<int> order(allKeys / 4);
  for (size_t n = 0; n < order.size(); ++n) order[n] = static_cast<int>(n);
  std::shuffle(order.begin(), order.end(), std::mt19937(1));
  size_t next = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(store.getInt(Key("JueSe_HP_", order[next])));
    if (++next == order.size()) next = 0;
  }
}
BENCHMARK(ReadComposedKey);

void RewriteUnchanged(benchmark::State& state) {
  Store store;
  fill(store, allKeys);
  for (auto _ : state) fill(store, tableValues);
}
BENCHMARK(RewriteUnchanged)->Unit(benchmark::kMillisecond);

// A folder of its own for a save, gone afterwards.
struct Folder {
  Folder() { std::filesystem::remove_all(path); }
  ~Folder() { std::filesystem::remove_all(path); }
  std::filesystem::path path = std::filesystem::temp_directory_path() / "riftbanner-store-bench";
};

void CommitNew(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    {
      const Folder folder;
      Store store;
      SaveFile save(folder.path / "save", store);
      fill(store, tableValues);
      state.ResumeTiming();
      save.commit();
      state.PauseTiming();
    }
    state.ResumeTiming();
  }
}
BENCHMARK(CommitNew)->Unit(benchmark::kMillisecond);

// A frame in battle changes a handful of values.
void CommitFrame(benchmark::State& state) {
  const Folder folder;
  Store store;
  SaveFile save(folder.path / "save", store);
  fill(store, allKeys);
  save.commit();
  int frame = 0;
  for (auto _ : state) {
    ++frame;
    for (int n = 0; n < 10; ++n) store.setInt(Key("JueSe_HP_", n * 997), frame);
    save.commit();
  }
}
BENCHMARK(CommitFrame)->Unit(benchmark::kMicrosecond);

void OpenSave(benchmark::State& state) {
  const Folder folder;
  {
    Store store;
    SaveFile save(folder.path / "save", store);
    fill(store, allKeys);
  }
  for (auto _ : state) {
    Store store;
    auto save = std::make_unique<SaveFile>(folder.path / "save", store);
    state.PauseTiming();
    save.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(OpenSave)->Unit(benchmark::kMillisecond);

}  // namespace
