// For tests in a battle: single steps, and a player that fights by itself. It goes for the nearest enemy, uses all
// kinds of skills and ends the round.
#pragma once

#include <algorithm>
#include <functional>
#include <string_view>
#include <vector>

#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "combat/spawn_unit.h"
#include "platform/game.h"
#include "store/record.h"

// --- Single steps, for tests of one rule ---

// Takes away whatever stands on the ground.
inline void clearGround() {
  for (const Ref<Object>& thing : findTagged("SceneObject")) destroy(thing);
}

// An enemy whom the player sees.
inline VariableController& spawnFoe(Vec2 place, std::string_view tag = "ZhanShi") {
  VariableController& unit = spawnUnit({.tag = tag, .place = place, .level = 5});
  unit.ShiYeBaoLu = true;
  battlefield().refreshRoles();
  battlefield().JunLiGengXin(0, nullptr);
  return unit;
}

// Taps the cells with this tag that lie there.
inline void tapCells(const char* tag, Vec2 place) {
  for (const Ref<Object>& cell : findTagged(tag))
    if (cell->worldPlace() == place) findOne<MoveController>()->tap(*cell);
}

// Aims there with what was chosen, and confirms it.
inline void strikeAt(Vec2 place) {
  for (const char* tag : {"AttackGeZi", "ScopeRangeGeZi"}) tapCells(tag, place);
}

// --- Whole battles ---

// How long a battle would take a person.
struct Pace {
  int orders = 0, rounds = 0;
  float watched = 0;       // seconds in which he can do nothing
  float longestPhase = 0;  // of the enemy

  // He thinks 2.5 s about each order, and 2 s about each round.
  float minutes() const { return (watched + 2.5f * static_cast<float>(orders) + 2 * static_cast<float>(rounds)) / 60; }
};

class BattlePlayer {
 public:
  explicit BattlePlayer(uint64_t seed) : chance_(seed) {}

  Pace pace;
  // For whoever looks on: the player is told what a blow at this cell would do; and it has landed.
  std::function<void(VariableController& unit, Vec2 cell)> told;
  std::function<void()> landed;

  MoveController& move() const { return *findOne<MoveController>(); }
  bool over() const { return !move().ZhanDouJinXing; }
  bool mayAct() const { return move().openToPlayer() && battlefield().DangQianXingDongFang; }

  // Begins the battle without the wild animals, which may stand anywhere; says what wait() does.
  bool begin() {
    findOne<MainManagerController>()->StartZhanDou();
    for (const Ref<VariableController>& unit : findAll<VariableController>())
      if (unit->ShiFouWeiZhongLiDanWei) destroy(unit->object());
    battlefield().refreshRoles();
    return wait();
  }

  // Lets time pass until the player may act or the battle is over; false when that takes more than ten minutes.
  bool wait() {
    Game& game = Game::current();
    const Tick begun = game.now();
    float seconds = 0;
    while (!over() && !mayAct()) {
      if (game.now() - begun >= 36000) return false;
      const Tick before = game.now();
      const int speed = move().speed();
      game.jump();
      seconds += static_cast<float>(game.now() - before) / static_cast<float>(60 * speed);
    }
    pace.watched += seconds;
    pace.longestPhase = std::max(pace.longestPhase, seconds);
    return true;
  }

  // Plays to the end; false when the battle hangs.
  bool play() {
    while (!over()) {
      if (!wait()) return false;
      if (over()) break;
      playRound();
    }
    return true;
  }

  void playRound() {
    playUnits();
    if (wait() && !over()) findOne<MainManagerController>()->isBoutOver();
  }

  // Nobody is chosen any more. Like a person, it waits until a blow has landed.
  void leave() {
    if (wait() && !over()) move().QuXiaoXuanZhong();
  }

  void playUnits() {
    const int round = battlefield().BoutNumber;
    for (const Ref<Object>& object : findTagged("Player")) {
      if (!wait() || over() || battlefield().BoutNumber != round) return;
      const Ref<VariableController> unit = object && !object->destroyed() ? object->get<VariableController>() : nullptr;
      if (unit && unit->players() && !unit->ShiFouWeiZhongLiDanWei && (unit->IsMove || unit->IsFire)) playUnit(*unit);
    }
  }

 private:
  static Ref<Object> nearest(const std::vector<Ref<Object>>& objects, Vec2 place) {
    const auto found =
        std::ranges::min_element(objects, {}, [&](const auto& o) { return distance(o->worldPlace(), place); });
    return found == objects.end() ? Ref<Object>() : *found;
  }

  void playUnit(VariableController& unit) {
    const Ref<Object> object = unit.object();
    const Ref<Object> foe = nearest(findTagged("Enemy"), unit.place());
    if (!foe) return;
    move().tap(*object);
    if (unit.IsMove) {
      const Ref<Object> cell = nearest(findTagged("MoveGeZi"), foe->worldPlace());
      if (cell && distance(unit.place(), foe->worldPlace()) > 100) {
        move().DianJiYiDongGeZi(cell->worldPlace());
        if (!wait() || over() || !object || object->tag() != "Player") return;
      }
    }
    if (unit.IsFire) strike(unit);
    leave();
    if (landed) landed();
  }

  void strike(VariableController& unit) {
    std::vector<int> slots;
    for (int slot = 0; slot < 13; ++slot) {
      const size_t k = size_t(slot);
      if (unit.SkillTag[k] != 0 && unit.SkillCD[k] < 1 && unit.SkillConsum[k] <= unit.health().CurrentMp)
        slots.push_back(slot);
    }
    while (!slots.empty()) {
      const int slot = chance_.take(slots);
      move().tap(unit.object());
      move().FireRange(slot);
      const std::string& type = SkillRecord(unit.SkillTag[size_t(slot)]).text("Type");
      const char* whom = type == "恢复" || type == "辅助" ? "Player" : "Enemy";
      for (const Ref<Object>& cell : findTagged("AttackGeZi")) {
        const auto stands = [&](const Ref<Object>& o) { return o->worldPlace() == cell->worldPlace(); };
        if (type != "召唤" && std::ranges::none_of(findTagged(whom), stands)) continue;
        move().tap(*cell);
        const std::vector<Ref<Object>> area = findTagged("ScopeRangeGeZi");
        if (area.empty()) break;
        if (told) told(unit, cell->worldPlace());
        move().tap(*area.front());
        return;
      }
      move().QuXiaoXuanZhong();
    }
  }

  Random chance_;
};
