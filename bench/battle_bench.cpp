// What a player feels of a battle. Targets, in the release build, with 60 units on the field:
//   BattleFrame below 0.2 ms on average, EnemyTurn (all that one enemy unit costs, from its first thought to the next
//   unit's) below 5 ms at most, Foretelling below 5 ms, WholeBattle below 333 ms. EnemyPhase measures no computer but
//   the game: how long a player watches a phase of 25 enemies, at the speed x1 or x2. At x2 it should be below 15 s.
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>

#include "battle/enemy_ai.h"
#include "battle/prospects.h"
#include "battle/reach.h"
#include "battle/zhang_1.h"
#include "platform/sdl/window.h"
#include "tests/battle_player.h"
#include "tests/battle_request.h"

namespace {

// A battle that has begun, with 25 enemies, or filled up to so many units.
struct LargeBattle {
  explicit LargeBattle(size_t units = 60) {
    BattleRequest request;
    request.army = {"ZhaoYun", "ShenXinYue", "ZhaoSiYa", "XiaQingQing", "HanQinHu", "LiYue",
                    "XuYun",   "DaiAnNa",    "LiuYan",   "LingLan",     "Kui"};
    request.soldierCount = 20;
    request.deputies = {"JiangJun_Jian", "JiangJun_Qiang", "JiangJun_Fu", "JiangJun_QiBing"};
    request.write();
    game.scenes.load("scene2");
    game.frame();
    findOne<MainManagerController>()->StartZhanDou();
    Zhang_1& force = *findOne<Zhang_1>();
    while (findTagged("Player").size() + findTagged("Enemy").size() < units)
      force.CreatRoles({.tag = "JunShi_Jian", .place = 81, .level = 10});
    hand.wait();
  }
  // Nobody falls or starves while it is measured.
  void keepAlive() {
    for (const Ref<PlayerHealth>& body : findAll<PlayerHealth>()) body->CurrentHp = body->MaxHp = 100000;
    battlefield().WanJiaJunLiang = battlefield().DiRenJunLiang = 1000000000;
    if (hand.mayAct()) findOne<MainManagerController>()->isBoutOver();
  }
  Game game;
  BattlePlayer hand{1};
};

void BattleFrame(benchmark::State& state) {
  LargeBattle battle;
  for (auto _ : state) {
    state.PauseTiming();
    battle.keepAlive();
    state.ResumeTiming();
    battle.game.frame();
  }
  state.counters["rounds"] = battlefield().BoutNumber;
}
BENCHMARK(BattleFrame)->Unit(benchmark::kMicrosecond)->MinTime(3);

void EnemyTurn(benchmark::State& state) {
  LargeBattle battle;
  double longest = 0;
  for (auto _ : state) {
    state.PauseTiming();
    battle.keepAlive();
    state.ResumeTiming();
    const EnemyAI& enemy = *findOne<EnemyAI>();
    const Ref<Object> unit = enemy.CurrentRole;
    const auto begun = std::chrono::steady_clock::now();
    while (enemy.CurrentRole == unit && !battle.hand.mayAct()) battle.game.jump();
    const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - begun;
    if (unit) longest = std::max(longest, passed.count());
  }
  state.counters["longest_ms"] = longest;
  state.counters["rounds"] = battlefield().BoutNumber;
}
BENCHMARK(EnemyTurn)->Unit(benchmark::kMicrosecond)->MinTime(3);

// What the player is told while he aims: where an archer's shots get through, and what one takes.
void Foretelling(benchmark::State& state) {
  LargeBattle battle;
  const VariableController& archer = *findOneTagged("Player")->get<VariableController>();
  const VariableController& foe = *findOneTagged("Enemy")->get<VariableController>();
  const_cast<VariableController&>(archer).SkillTag[0] = 9;
  for (auto _ : state) {
    if (state.range(0) == 0)
      for (const Vec2 cell : shapeCells(0, 7, 0, archer.place()))
        benchmark::DoNotOptimize(prospects::inTheWay(archer, 0, cell).certain);
    if (state.range(0) == 1) benchmark::DoNotOptimize(prospects::outlook(archer, 0, foe.place(), &foe).text.size());
  }
}
BENCHMARK(Foretelling)->DenseRange(0, 1)->Unit(benchmark::kMicrosecond);

void EnemyPhase(benchmark::State& state) {
  LargeBattle battle(0);
  if (state.range(0) == 2) findOne<MainManagerController>()->YiDongSuDuXiuGai();
  double longest = 0;
  for (auto _ : state) {
    battle.hand.playUnits();
    battle.keepAlive();
    double seconds = 0;
    while (!battle.hand.mayAct()) {
      battle.game.frame();
      seconds += 1.0 / 60 / battle.game.speed();
    }
    state.SetIterationTime(seconds);
    longest = std::max(longest, seconds);
  }
  state.counters["longest_s"] = longest;
}
BENCHMARK(EnemyPhase)->Arg(1)->Arg(2)->Unit(benchmark::kSecond)->UseManualTime()->Iterations(12);

// What the processor does for a phase among 40 units where there is no graphics card, at 1920 x 1080. Should be below 2 s.
void DrawnEnemyPhase(benchmark::State& state) {
  setenv("SDL_VIDEODRIVER", "dummy", 0);
  LargeBattle battle(40);
  findObject("start-panel")->hide();  // nobody pressed it away
  battle.game.display.windowSize = {1920, 1080};
  Window window(battle.game.display);
  for (auto _ : state) {
    battle.keepAlive();
    while (!battle.hand.mayAct()) window.turn(battle.game, std::chrono::duration<double>(frameSeconds));
  }
}
BENCHMARK(DrawnEnemyPhase)->Unit(benchmark::kSecond)->MeasureProcessCPUTime()->Iterations(3);

// From the request to the decision, without a window.
void WholeBattle(benchmark::State& state) {
  uint64_t seed = 0;
  for (auto _ : state) {
    Game game;
    BattleRequest request;
    request.soldierCount = 19;
    request.write();
    game.random.reseed(++seed);
    game.scenes.load("scene2");
    game.frame();
    findOne<MainManagerController>()->StartZhanDou();
    BattlePlayer(seed).play();
  }
}
BENCHMARK(WholeBattle)->Unit(benchmark::kMillisecond)->MinTime(5);

}  // namespace
