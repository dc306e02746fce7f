// What those do that react to every fall on the field.
#include "combat/triggers/rules.h"

using namespace verbs;
using namespace rules;

namespace {

// Whoever loves its people like children grows with each of them that falls, up to five times.
void mourn(CombatEvent& on) {
  Unit& unit = *on.target;
  if (on.fallenSide != unit.side()) return;
  int& step = unit.YouJueSeZhenWangJiShuQi[0];
  switch (step) {
    case 0:
      unit.LinShiFuJiaZhuangTai[Flag::cleansedWhenHit] = true;
      word(unit, Word::gainsAilmentGuard);
      break;
    case 1:
      changeGuard(unit, 0.3f);
      word(unit, Word::gainsDamageGuard);
      break;
    case 2:
      changeDamage(unit, 0.3f);
      word(unit, Word::damageUp);
      break;
    case 3:
      gain(unit, {.healthPerKill = unit.LV * 30 + 100});
      word(unit, Word::gainsKillHealth);
      break;
    case 4:
      gain(unit, {.manaPerKill = unit.LV * 3 + 10});
      word(unit, Word::gainsKillMana);
      break;
    default: return;
  }
  ++step;
}

const TriggerRows<Occasion::anyFall, Kind::passive, Holder::target> passives({
    {273, "同甘共苦",
     [](CombatEvent& on) {
       each(battlefield().healths(on.fallenSide != "Player"), [](Unit& other) {
         other.EXP = saturatingAdd(other.EXP, rng().between(18, 25));
         other.ExpUp();
       });
     }},
});

const TriggerRows<Occasion::anyFall, Kind::trait, Holder::target> traits({
    {256, "(定制)魂归克哈",
     [](Unit& u) {
       changeStrength(u, u.LV * 2 + 20, u.LV * 2 + 20);
       word(u, Word::attributesUp);
     }},
    {264, "(定制)爱民如子", mourn},
    {283, "(定制)形兵要略",
     [](Unit& u) {
       const Vec2 aside{grid::cell * rng().between(-2.0f, 2.0f), grid::cell * rng().between(-2.0f, 2.0f)};
       battlefield().dropLoot("JunZi", 0, u.LV * 5000, "Enemy", u.place() + aside);
       clink();
     }},
});

}  // namespace
