// Plays a battle as somebody who wants to win it: strikes where it hurts most, heals, and keeps the leader out of reach.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <string>
#include <vector>

#include "battle/item_bar.h"
#include "battle/reach.h"
#include "combat/field/lasting.h"
#include "store/record.h"
#include "tests/battle_player.h"

class Tactician {
 public:
  explicit Tactician(uint64_t seed) : hand_(seed) {}

  MoveController& move() const { return hand_.move(); }

  // Plays to the end, or to the end of this round; false when the battle hangs.
  bool play(int lastRound = std::numeric_limits<int>::max()) {
    while (!hand_.over() && battlefield().BoutNumber <= lastRound) {
      if (!hand_.wait()) return false;
      if (!hand_.over()) playRound();
    }
    return true;
  }

 private:
  using Units = std::vector<Ref<VariableController>>;
  // Where a unit goes, and what it does there.
  struct Plan {
    Vec2 cell, target;
    int slot = -1;
    float worth = -std::numeric_limits<float>::max();
    Ref<DrugScript> potion;  // instead of a skill
  };

  static Units side(const char* tag) {
    Units units;
    for (const Ref<Object>& object : findTagged(tag))
      if (const Ref<VariableController> unit = object->get<VariableController>()) units.push_back(unit);
    return units;
  }

  // Everybody once, the leader last: by then it is clear where it is safe.

  void playRound() {
    const int round = battlefield().BoutNumber;
    Units units = side("Player");
    std::ranges::stable_partition(units, [](const auto& unit) { return !unit->health()._ifPalyerBoss; });
    for (const Ref<VariableController>& unit : units) {
      if (!hand_.wait() || hand_.over() || battlefield().BoutNumber != round) return;
      if (unit && unit->players() && !unit->ShiFouWeiZhongLiDanWei && (unit->IsMove || unit->IsFire)) playUnit(unit);
    }
    if (hand_.wait() && !hand_.over()) findOne<MainManagerController>()->isBoutOver();
  }

  void playUnit(const Ref<VariableController>& unit) {
    std::vector<Vec2> cells = {unit->place()};
    move().tap(unit->object());
    if (unit->IsMove)
      for (const Ref<Object>& cell : findTagged("MoveGeZi")) cells.push_back(cell->worldPlace());
    potions_.clear();
    for (const Ref<DrugScript>& item : findAll<DrugScript>())
      if (unit->IsFire && ItemRecord(item->WuPinTag).integer("DURGHP") >= 300 && item->left() > 0)
        potions_.push_back(item);
    Plan plan;
    for (const Vec2 cell : cells) consider(*unit, cell, plan);
    if (plan.cell != unit->place()) {
      move().DianJiYiDongGeZi(plan.cell);
      if (!hand_.wait() || hand_.over() || !unit || !unit->players()) return;
    }
    if (plan.potion && unit->IsFire) {
      drink(*unit, plan);
    } else if (plan.slot >= 0 && unit->IsFire) {
      strike(*unit, plan);
    }
    hand_.leave();
  }

  void drink(VariableController& unit, const Plan& plan) {
    move().tap(unit.object());
    move().daoJuLan->DaKai();
    plan.potion->DaoJuXuanZe();
    move().daoJuLan->ShiYongFanWei();
    aim(plan);
  }

  void strike(VariableController& unit, const Plan& plan) {
    move().tap(unit.object());
    move().FireRange(plan.slot);
    aim(plan);
  }

  void aim(const Plan& plan) {
    for (const Ref<Object>& cell : findTagged("AttackGeZi")) {
      if (cell->worldPlace() != plan.target) continue;
      move().tap(*cell);
      if (const std::vector<Ref<Object>> area = findTagged("ScopeRangeGeZi"); !area.empty()) move().tap(*area.front());
      return;
    }
    move().QuXiaoXuanZhong();
  }

  static float steps(Vec2 a, Vec2 b) { return (std::abs(a.x - b.x) + std::abs(a.y - b.y)) / 100; }

  // Whether the foe would strike back at whoever hits him from this cell.
  static bool answers(const VariableController& foe, const VariableController& unit, Vec2 cell, const SkillRecord& skill) {
    constexpr int thrust = 244;  // a passive: nobody strikes back at such a spear
    return steps(foe.place(), cell) <= static_cast<float>(foe.AttackRange[0]) &&
           std::ranges::find(unit.BeiDongSkill_Tag, thrust) == unit.BeiDongSkill_Tag.end() &&
           skill.text("SCOPERANGEINTRODUCE").find("不会受到反击") == std::string::npos;
  }

  // Keeps the better of the plan and all that the unit could do on this cell.
  void consider(const VariableController& unit, Vec2 cell, Plan& plan) const {
    const Units friends = side("Player"), foes = side("Enemy");
    const bool leader = unit.health()._ifPalyerBoss && friends.size() > 1;  // whoever is alone has to fight
    // The last few are brought down together, whatever it costs.
    const auto fighting = std::ranges::count_if(foes, [](const auto& foe) { return !foe->ShiFouWeiZhongLiDanWei; });
    const bool swarm = fighting * 3 <= static_cast<std::ptrdiff_t>(friends.size());
    // Toward the commander, or toward the nearest where nobody leads. Danger: the part of its health that the unit could
    // lose there.
    const bool led = std::ranges::any_of(foes, [](const auto& foe) { return foe->health()._ifBoss; });
    float danger = 0, goal = led || foes.empty() ? 0 : 100;
    for (const auto& foe : foes) {
      const float away = steps(foe->place(), cell);
      if (foe->health()._ifBoss) goal = away;
      if (!led) goal = std::min(goal, away);
      if (away <= static_cast<float>(foe->Locomoyivity + std::max(1, foe->AttackRange[0])))
        danger += static_cast<float>(std::max(std::max(foe->Scope[0], foe->SkillTag[1] != 0 ? foe->Scope[1] : 0) - unit.DEF, 10));
    }
    danger /= static_cast<float>(std::max(1, unit.health().CurrentHp));
    for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>())
      if (tile->LeiXing == "雷霆惩戒" && tile->object().worldPlace() == cell) danger += 1;
    const float care = swarm ? 5.0f : battlefield().BoutNumber > 15 ? 12.0f : 30.0f;
    const float stand = -care * danger - (leader ? 2500 * std::max(0.0f, danger - 0.5f) : 0) - goal * 3;
    const auto weigh = [&](Vec2 target, int slot, float worth) {
      if (stand + worth > plan.worth) plan = {cell, target, slot, stand + worth, {}};
    };
    weigh(cell, -1, 0);
    for (const Ref<DrugScript>& potion : potions_) {
      const float heals = static_cast<float>(ItemRecord(potion->WuPinTag).integer("DURGHP"));
      for (const auto& friendly : friends) {
        const Vec2 place = friendly->place() == unit.place() ? cell : friendly->place();
        const float lost = static_cast<float>(friendly->health().MaxHp - friendly->health().CurrentHp);
        if (lost < 0.6f * heals || friendly->ShiFouWeiJianZhu || steps(place, cell) > 1) continue;
        const float worth = stand + 0.8f * std::min(lost, heals);
        if (worth > plan.worth) plan = {cell, place, -1, worth, potion};
      }
    }
    for (int slot = 0; unit.IsFire && slot < 13; ++slot) {
      const size_t k = size_t(slot);
      if (unit.SkillTag[k] == 0 || unit.SkillCD[k] >= 1 || unit.SkillConsum[k] > unit.health().CurrentMp) continue;
      const SkillRecord skill(unit.SkillTag[k]);
      const std::string& type = skill.text("Type");
      const std::vector<Vec2> reached =
          shapeCells(skill.integer("RANGEFORM"), unit.AttackRange[k], skill.integer("HIDDENSCOPERANGE"), cell);
      const auto reaches = [&](Vec2 place) { return std::ranges::find(reached, place) != reached.end(); };
      const float power = static_cast<float>(unit.Scope[k]);
      if (type == "恢复") {
        for (const auto& friendly : friends) {
          const Vec2 place = friendly->place() == unit.place() ? cell : friendly->place();
          const float lost = static_cast<float>(friendly->health().MaxHp - friendly->health().CurrentHp);
          if (lost > 60 && !friendly->ShiFouWeiJianZhu && reaches(place)) weigh(place, slot, 0.8f * std::min(lost, power));
        }
      } else if (type != "辅助" && type != "召唤") {
        const int form = skill.integer("ATFORM");
        for (const auto& foe : foes) {
          if (!reaches(foe->place())) continue;
          const float guard = static_cast<float>(form == 1 ? foe->DEF : form == 2 ? foe->MAC : 0);
          const float life = static_cast<float>(foe->health().CurrentHp), hurt = std::max(power - guard, 1.0f);
          const bool boss = foe->health()._ifBoss;
          float worth = std::min(hurt, life) + 100 * hurt / life + (hurt >= life ? 150 : 0) + (boss ? 2 * hurt : 0);
          if (hurt < life && answers(*foe, unit, cell, skill))
            worth -= (boss || swarm ? 0.3f : 0.7f) * static_cast<float>(std::max(foe->Scope[0] - unit.DEF, 10));
          for (const auto& other : foes)
            if (other != foe && steps(other->place(), foe->place()) <= static_cast<float>(unit.ScopeRange[k])) worth += 0.6f * hurt;
          weigh(foe->place(), slot, worth);
        }
      }
    }
  }

  BattlePlayer hand_;
  std::vector<Ref<DrugScript>> potions_;  // those that heal
};
