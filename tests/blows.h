// What the units of a battle can do to one another, as a player reckons it.
#pragma once

#include <algorithm>
#include <cmath>
#include <optional>
#include <string>
#include <vector>

#include "battle/item_bar.h"
#include "campaign/map/formation.h"
#include "combat/skill/skill_animation.h"
#include "combat/star_soul.h"
#include "store/record.h"

namespace fighting {

using Unit = VariableController;
using Units = std::vector<Ref<Unit>>;

// What a unit can do to others with one of its skills.
struct Blow {
  size_t slot;
  int kind;  // of damage: 1 physical, 2 magic, 3 true
  int range, inner, form, area;
  float power = 0;              // of each hit
  float hits = 1;               // how often it hits
  float pierced = 0;            // the share of the guard that it ignores
  float cost = 0;               // mana
  bool safe = true;             // nobody strikes back
  bool charges = false;         // the unit ends beside its target
  Ref<DrugScript> thrown = {};  // a bomb or a dart instead of a skill; it wakes nobody
};
struct Foe {
  Ref<Unit> unit;
  std::vector<Vec2> cells;  // where it can stand in its next turn
  std::vector<Blow> blows;
  int reach = 0;        // of its longest blow
  float nearest = 0;    // of all others, for the unit that is about to act
  bool busy = false;    // it can strike at one of them
  bool asleep = false;  // it watches, and does nothing until somebody is struck
  float worth = 0;      // health that it costs us in a round
};

inline Units side(const char* tag) {
  Units units;
  for (const Ref<Object>& object : findTagged(tag))
    if (const Ref<Unit> unit = object->get<Unit>()) units.push_back(unit);
  return units;
}
inline float steps(Vec2 a, Vec2 b) { return (std::abs(a.x - b.x) + std::abs(a.y - b.y)) / 100; }
inline float health(const Unit& unit) { return static_cast<float>(unit.health().CurrentHp); }
inline float lost(const Unit& unit) { return static_cast<float>(unit.health().MaxHp) - health(unit); }

inline bool has(const Unit& unit, int passive) {
  return std::ranges::find(unit.BeiDongSkill_Tag, passive) != unit.BeiDongSkill_Tag.end();
}

// The tactics begin at this slot. They cost funds, and only the adviser has them.
inline constexpr size_t tactics = 13;
inline bool advises(const Unit& unit) {
  return unit.players() && unit.WeiZhi == formation::adviser && !kind::dungeon();
}
inline bool ready(const Unit& unit, size_t slot) {
  if (unit.SkillTag[slot] == 0 || unit.SkillCD[slot] >= 1) return false;
  if (slot < tactics) return unit.SkillConsum[slot] <= unit.health().CurrentMp;
  // What it takes to lure somebody out stays in the chest.
  const int tactic = unit.SkillTag[slot], kept = tactic == 228 ? 0 : 2000;
  return unit.SkillConsum[slot] <= unit.health().CurrentZhanShuDian &&
         battlefield().WanJiaJunZi >= SkillRecord(tactic).integer("JunZi") + kept;
}

inline bool hurts(const SkillRecord& skill) {
  const std::string& type = skill.text("Type");
  return type != "恢复" && type != "辅助" && type != "召唤";
}

inline std::vector<Blow> blowsOf(const Unit& unit) {
  const bool spear = has(unit, 244);  // nobody strikes back at it
  std::vector<Blow> blows;
  for (size_t slot = 0; slot < (advises(unit) ? tactics + 1 : tactics); ++slot) {  // an adviser also sets fire
    if ((advises(unit) && slot > 0 && slot < tactics) || !ready(unit, slot)) continue;
    const SkillRecord skill(unit.SkillTag[slot]);
    if (!hurts(skill)) continue;
    const SkillAnimation& does = *battlefield().jiNengGuanLi.HuoQu(unit.SkillTag[slot])->get<SkillAnimation>();
    const int way = does.ISAttackWay;
    const bool copied = way == Motion::volley || way == Motion::stays;
    const int shots = copied ? 1 + does.ISC : way == Motion::waves ? std::max(1, does.ISC) : 1;
    blows.push_back({.slot = slot,
                     .kind = skill.integer("ATFORM"),
                     .range = unit.AttackRange[slot],
                     .inner = skill.integer("HIDDENSCOPERANGE"),
                     .form = skill.integer("RANGEFORM"),
                     .area = unit.ScopeRange[slot],
                     .power = static_cast<float>(unit.Scope[slot]),
                     .hits = static_cast<float>(shots * std::max(1, does.ChiXuNumber)),
                     .pierced = does.PJL / 100,
                     .cost = static_cast<float>(unit.SkillConsum[slot]),
                     .safe = spear || !does.FanJi_Skill,
                     .charges = way == Motion::charge || way == Motion::blink});
  }
  return blows;
}

// What is left to be thrown, the strongest first.
inline std::vector<Blow> throws() {
  std::vector<Blow> blows;
  for (const Ref<DrugScript>& item : findAll<DrugScript>()) {
    const ItemRecord record(item->WuPinTag);
    if (record.kind() != "投掷" || item->left() == 0) continue;
    blows.push_back({.slot = 0,
                     .kind = 1,
                     .range = record.integer("JuLi"),
                     .inner = 0,
                     .form = 0,
                     .area = item->WuPinTag == "FeiBiao" ? 0 : 1,
                     .power = static_cast<float>(record.integer("ShangHai_Min") + record.integer("ShangHai_Max")) / 2,
                     .thrown = item});
  }
  std::ranges::sort(blows, std::ranges::greater(), &Blow::power);
  return blows;
}

// How much harder it would strike for each point of mana, once it has too little for its best skill.
inline float thirst(const Unit& unit) {
  float now = 0, then = 0, cost = 1;
  for (size_t slot = 0; slot < tactics; ++slot) {
    if (unit.SkillTag[slot] == 0 || !hurts(SkillRecord(unit.SkillTag[slot]))) continue;
    const float power = static_cast<float>(unit.Scope[slot]);
    if (unit.SkillConsum[slot] <= unit.health().CurrentMp) {
      now = std::max(now, power);
    } else if (power > then) {
      then = power;
      cost = static_cast<float>(unit.SkillConsum[slot]);
    }
  }
  return then > 1.3f * now ? (then - now) / cost : 0;
}

inline float harm(const Blow& blow, const Unit& to) {
  const float guard = static_cast<float>(blow.kind == 1 ? to.DEF : blow.kind == 2 ? to.MAC : 0);
  const float part = blow.kind == 1 ? to.WuShangJianMianLv : blow.kind == 2 ? to.FaShangJianMianLv : 0;
  const float hit = std::max(blow.power - guard * (1 - blow.pierced), 10.0f) * std::max(0.1f, 1 - part);
  return blow.hits * (starSoul::guards(to) ? static_cast<float>(starSoul::left(to, whole(hit))) : hit);
}

inline bool inRange(const Blow& blow, Vec2 from, Vec2 to) {
  const float away = steps(from, to);
  if (away > static_cast<float>(blow.range)) return false;
  if (blow.form == 0) return away > static_cast<float>(blow.inner);
  return blow.form != 1 || from.x == to.x || from.y == to.y;
}

// Where to aim from this cell: at the foe, or with a bomb beside him, which reaches further.
inline std::optional<Vec2> aimAt(const Blow& blow, Vec2 from, Vec2 foe) {
  if (inRange(blow, from, foe)) return foe;
  if (!blow.thrown || blow.area == 0) return std::nullopt;
  const Vec2 beside =
      foe + Vec2{std::clamp(from.x - foe.x, -100.0f, 100.0f), std::clamp(from.y - foe.y, -100.0f, 100.0f)};
  return inRange(blow, from, beside) ? std::optional(beside) : std::nullopt;
}

// Whether a blow at the target hits whoever stands on that cell. A bomb bursts over a square.
inline bool covers(const Blow& blow, Vec2 target, Vec2 cell) {
  const float away =
      blow.thrown ? std::max(std::abs(target.x - cell.x), std::abs(target.y - cell.y)) / 100 : steps(target, cell);
  return away <= static_cast<float>(blow.area);
}

}  // namespace fighting
