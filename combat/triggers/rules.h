// What the rows of triggers have in common.
#pragma once

#include <algorithm>

#include "combat/grid.h"
#include "combat/skill/spawn.h"
#include "combat/triggers/triggers.h"
#include "combat/verbs.h"
#include "store/piece.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/saved.h"

namespace rules {

using Unit = VariableController;

inline float number(int value) { return static_cast<float>(value); }
// That of a campaign, or in a dungeon the player's own character.
inline bool protagonist(const Unit& unit) { return unit.NameTag == "ZhuJue" || unit.NameTag == "PLAYEY"; }
inline int round() { return battlefield().BoutNumber; }
inline bool evenRound() { return round() % 2 == 0; }

// Health and mana that come at the end of this turn's start.
inline void regain(Unit& unit, int health, int mana = 0) {
  unit.BenCiHpHuiFuLiang = saturatingAdd(unit.BenCiHpHuiFuLiang, std::max(health, 0));
  unit.BenCiMpHuiFuLiang = saturatingAdd(unit.BenCiMpHuiFuLiang, mana);
}
// All its skills, though not its tactics, come back a turn earlier, but none sooner than in so many turns.
inline constexpr int ownSkills = JueSeShuXingGuanLi::tacticSlot;
inline void hurrySkills(Unit& unit, int least) {
  for (int slot = 0; slot < ownSkills; ++slot)
    if (unit.SkillCD[slot] > least) --unit.SkillCD[slot];
}
// Health that no rule for healing touches.
inline void giveBack(Unit& unit, int health) {
  PlayerHealth& body = unit.health();
  body.CurrentHp = std::min(body.MaxHp, saturatingAdd(body.CurrentHp, health));
}
// A shield up to a limit, with its word.
inline void shieldUpTo(Unit& unit, int points, double limit) {
  if (unit.health().HuDun >= limit) return;
  verbs::shield(unit, points);
  verbs::word(unit, Word::shieldUp);
}
// Growth for good on what it wears. The second kind ends once all that came that way is more than a limit; says whether
// it grew.
inline constexpr std::string_view weapon = gearParts[0], armour = gearParts[1], accessory = gearParts[2];
inline void grow(Unit& unit, std::string_view part, int amount, std::initializer_list<std::string_view> codes) {
  for (const std::string_view code : codes) verbs::grow(unit, part, code, amount);
}
inline bool growUpTo(int most, Unit& unit, std::string_view part, std::string_view code, int amount) {
  if (roster::Member(unit.RoalTags).growth(part, code) > most) return false;
  verbs::grow(unit, part, code, amount);
  return true;
}
// The unit's body gets stronger by so much health.
inline void growHealth(Unit& unit, int amount) { verbs::gain(unit, {.MaxHp = amount}); }

// The living unit of a list that something is least of; the first one of equals, none of an empty list.
template <class Measure>
Unit* least(const Units& units, Measure measure) {
  Unit* found = nullptr;
  for (const Ref<VariableController>& unit : units)
    if (unit && !unit->fallen() && (!found || measure(*unit) < measure(*found))) found = unit.get();
  return found;
}
inline Unit* weakest(const Units& units) {
  return least(units, [](const Unit& unit) { return unit.health().CurrentHp; });
}
// The unit itself, then its friends within a distance: never empty.
inline Units withFriends(Unit& unit, float reach) {
  Units units{unit};
  verbs::near(verbs::friends(unit), unit.place(), reach, [&units](Unit& other) { units.emplace_back(other); });
  return units;
}
inline Unit* any(const Units& units) {
  const Ref<VariableController> unit = rng().pick(units);
  return unit && !unit->fallen() ? unit.get() : nullptr;
}

// A skill's object strikes a place anywhere on the field, with all that the holder adds to a hit. Nobody casts the
// skill: its type and element do not count.
inline void strike(Unit& holder, int skill, Vec2 place, int power, int kind = -1) {
  spawnStrike(skill, {.at = place, .power = power, .kind = kind, .by = &holder, .caster = &holder, .plain = false});
}
// A skill that summons, one cell below the holder.
inline void summon(Unit& holder, int skill) {
  spawnStrike(skill, {.at = holder.place() - Vec2{0, grid::cell}, .by = &holder, .caster = &holder});
}

}  // namespace rules
