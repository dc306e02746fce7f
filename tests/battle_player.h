// Plays the player's side of a battle by itself: goes for the nearest enemy, uses all kinds of skills, ends the round.
#pragma once

#include <algorithm>
#include <vector>

#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "platform/game.h"
#include "store/record.h"

class BattlePlayer {
 public:
  explicit BattlePlayer(uint64_t seed) : chance_(seed) {}

  MoveController& move() const { return *findOne<MoveController>(); }
  bool over() const { return !move().ZhanDouJinXing; }
  bool mayAct() const { return move().isKongZhi && move().JueSeKongZhi && battlefield().DangQianXingDongFang; }

  // Lets time pass until the player may act or the battle is over; false when that takes more than ten minutes.
  bool wait() {
    Game& game = Game::current();
    for (const Tick end = game.now() + 36000; game.now() < end;) {
      if (over() || mayAct()) return true;
      game.jump();
    }
    return false;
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
  }

  void strike(VariableController& unit) {
    std::vector<int> slots;
    for (int slot = 0; slot < 13; ++slot) {
      const size_t k = size_t(slot);
      if (unit.SkillTag[k] != 0 && unit.SkillCD[k] < 1 && unit.SkillConsum[k] <= unit.health().CurrentMp)
        slots.push_back(slot);
    }
    while (!slots.empty()) {
      const size_t drawn = size_t(chance_.below(0, static_cast<int>(slots.size())));
      const int slot = slots[drawn];
      slots.erase(slots.begin() + static_cast<std::ptrdiff_t>(drawn));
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
        move().tap(*area.front());
        return;
      }
      move().QuXiaoXuanZhong();
    }
  }

  Random chance_;
};
