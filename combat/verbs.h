// What effects, passives and traits do to units, in a few words: combat's rows of rules are written with these.
#pragma once

#include <algorithm>
#include <string_view>

#include "combat/battlefield.h"
#include "combat/unit/player_health.h"
#include "combat/unit/variable_controller.h"
#include "platform/numbers.h"
#include "platform/random.h"
#include "platform/store.h"

namespace verbs {

inline constexpr int certain = 1000;  // a chance that only resistance can spoil

// A whole number from 0 to 99.
inline int roll() { return rng().below(0, 100); }

inline void word(VariableController& unit, Word::Id text) { unit.health().TeShuShow(text); }
inline void status(VariableController& unit, Status::Id id, int layers, int chance = certain) {
  unit.StateStartNow(id, layers, chance);
}
// At least so many layers, or none, without asking; then lets the status take hold.
inline void setStatus(VariableController& unit, Status::Id id, int layers) {
  unit._state[id] = layers > 0 ? std::max(unit._state[id], layers) : 0;
  unit.StateStartNow(id, 0, certain);
}
// A layer of 鼓舞 for this turn. Whoever has yet to begin it gets one for its start, too.
inline void inspire(VariableController& unit) {
  status(unit, Status::inspired, unit.waking && !unit.has(Status::inspired) ? 2 : 1);
}
inline void cleanse(VariableController& unit, int layers) { unit.YiChangZhuangTaiJieChu(layers); }

inline void heal(VariableController& unit, int amount) { unit.health().DamageA(amount); }
inline void mana(VariableController& unit, int amount) { unit.health().DamageB(amount); }
inline void hurt(VariableController& unit, int amount, int kind = shown::extra) {
  unit.health().Damage(amount, false, true, kind);
}
// Where a weakened attribute decides how much, there may be nothing to give.
inline void shield(VariableController& unit, int points) {
  unit.health().HuDun = saturatingAdd(unit.health().HuDun, std::max(points, 0));
  unit.StateStartNow(Status::shielded, 0, certain);
}
// What a reduction of the target leaves of a number.
inline float pastArmour(const VariableController& unit, float amount) { return (1 - unit.WuShangJianMianLv) * amount; }
inline float pastWard(const VariableController& unit, float amount) { return (1 - unit.FaShangJianMianLv) * amount; }
inline int missingHealth(const VariableController& unit) {
  return saturatingAdd(unit.health().MaxHp, -int64_t{unit.health().CurrentHp});
}

inline bool knows(const VariableController& unit, int passive) {
  return std::ranges::find(unit.BeiDongSkill_Tag, passive) != unit.BeiDongSkill_Tag.end();
}

// For good, on the hero (no part) or on a piece that it wears.
inline void grow(VariableController& unit, std::string_view part, std::string_view code, int amount) {
  unit.QuanJuShuXingZengZhang(part, code, amount);
}

// It may move so many cells more. Whoever has yet to move keeps his whole way.
void moveAgain(VariableController& unit, int cells);
// It may act once more, if it has acted and effects may still let it. Says whether that is so.
bool actAgain(VariableController& unit);
// Whoever acted, or moved, may do so once more, and a word tells it. Says whether that is so.
bool actOn(VariableController& unit, Word::Id notice = Word::actsAgain);
bool moveOn(VariableController& unit, int cells, Word::Id notice = Word::actsAgain);
// As actOn, however often it has done so already.
bool actFreely(VariableController& unit);
// It may move and act as at the start of its turn.
void ready(VariableController& unit);
bool isReady(const VariableController& unit);
// It was won over, to stay: also a wild one, and an officer whom no bomb had roused, and who could not walk.
void comeAlong(VariableController& unit);
// The first of its skill slots that holds this skill; -1: none does.
int slotOf(const VariableController& unit, int skill);
// That slot has so many turns to wait. Says whether there is one.
bool setCooldown(VariableController& unit, int skill, int turns);
void clink();  // coins fall

// What a unit gains or loses for the rest of the battle, also over a level-up. What is added to its members by hand is
// gone then.
inline void gain(VariableController& unit, const Bonus& bonus) { unit.bonuses.keep(unit, bonus); }
void changeDamage(VariableController& unit, float amount);
void changeGuard(VariableController& unit, float amount);  // against both kinds of damage
// Attack and mind, and what its skills make of them.
void changeStrength(VariableController& unit, int attack, int mind);

// All units of a list that still stand, in its order; the list may change meanwhile.
template <class Do>
void each(const Units& units, Do&& act) {
  const Units now = units;
  for (const Ref<VariableController>& unit : now)
    if (unit && !unit->fallen()) act(*unit);
}
// Those within a distance, the centre itself included.
template <class Do>
void near(const Units& units, Vec2 centre, float reach, Do&& act) {
  each(units, [&](VariableController& unit) {
    if (distance(unit.place(), centre) <= reach) act(unit);
  });
}

// The units of a unit's own side and of the other one, as they stood when the phase began ...
inline const Units& friends(const VariableController& unit) { return battlefield().roles(unit.servesPlayer()); }
inline const Units& foes(const VariableController& unit) { return battlefield().roles(!unit.servesPlayer()); }
// ... and as they were counted last.
inline const Units& friendsNow(const VariableController& unit) { return battlefield().healths(unit.servesPlayer()); }
inline const Units& foesNow(const VariableController& unit) { return battlefield().healths(!unit.servesPlayer()); }

}  // namespace verbs
