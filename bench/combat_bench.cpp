// What a battle costs. Targets, in the release build:
//   ComputeHero below 150 us, Hit below 20 us.
#include <benchmark/benchmark.h>

#include "combat/skill/spawn.h"
#include "combat/spawn_unit.h"
#include "combat/turns.h"
#include "data/tables.h"
#include "platform/game.h"
#include "platform/key.h"

namespace {

struct Campaign {
  Campaign() {
    for (const std::string_view table : tableNames) writeTable(table);
    store().setString("JueSe_3", "ShenXinYue");
    store().setInt("JueSeDengJi_3", 25);
    for (int slot = 0; slot < 12; ++slot) store().setInt(Key("JueSeJiNeng", slot, "_3"), 1 + slot * 9);
    for (int slot = 0; slot < 5; ++slot) store().setInt(Key("JueSeBeiDong", slot, "_3"), 52 + slot);
    for (const auto& [part, tag] : {std::pair{"JueSeWuQi_3", "LiangChanPeiJian"},
                                    {"JueSeHuJia_3", "LiangChanQingJia"},
                                    {"JueSeShiPin_3", "LiangChanFangBaoDun"}}) {
      store().setString(part, tag);
      for (int k = 0; k < 4; ++k) store().setInt(Key(part, "_TeXing", k), 29 + 7 * k);
    }
  }
  Game game;
};

// A hero with full gear, five passives and twelve skills.
void ComputeHero(benchmark::State& state) {
  const Campaign campaign;
  JueSeShuXingGuanLi hero;
  for (auto _ : state) hero.HuoQuZuiDaZhaungTai(3);
}
BENCHMARK(ComputeHero)->Unit(benchmark::kMicrosecond);

// Two sides of twelve, as in a large battle.
struct War : Campaign {
  War() {
    for (int n = 0; n < 12; ++n) {
      const float row = 100.0f * static_cast<float>(n);
      spawnUnit({.tag = "ShenXinYue", .side = "Player", .place = {0, row}, .level = 25, .roster = 3});
      spawnUnit({.tag = "ZhanShi", .side = "Enemy", .place = {100, row}, .level = 25});
    }
    turns::change(false);
  }
  Battlefield field;
};

// One hit with everything that both sides have to say about it, on a unit that never falls.
void Hit(benchmark::State& state) {
  const War war;
  VariableController& hero = *war.field.RolePlayer[5];
  VariableController& foe = *war.field.RoleEnemy[5];
  SkillAnimation& shot = spawnStrike(1, {.at = {5000, 5000}, .caster = &hero, .plain = false});
  shot.MuBiaoCollider = foe.object().get<BoxCollider>();
  shot.JueSeJiNeng = 1;
  shot.Scope = 100;
  for (auto _ : state) {
    foe.health().CurrentHp = foe.health().MaxHp;
    shot.ShangHaiJiSuan(false, static_cast<float>(foe.DEF), static_cast<float>(foe.MAC), foe);
  }
}
BENCHMARK(Hit)->Unit(benchmark::kMicrosecond);

// Both sides' turns begin once.
void Round(benchmark::State& state) {
  const War war;
  for (auto _ : state) {
    for (const bool players : {true, false}) turns::change(players);
  }
}
BENCHMARK(Round)->Unit(benchmark::kMicrosecond);

}  // namespace
