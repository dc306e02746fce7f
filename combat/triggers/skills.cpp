// What passives and traits do when a unit uses a skill, calls another one, or is healed.
#include "combat/triggers/rules.h"

using namespace verbs;
using namespace rules;

namespace {

// --- The skill has to wait now ------------------------------------------------------------------------------------

const TriggerRows<Occasion::skillUsed, Kind::passive, Holder::target> used({
    {113, "舞影天赋",
     [](Unit& u) {
       if (u.CurrenSkill < ownSkills) u.SkillCD[u.CurrenSkill] = 1;
     }},
});

const TriggerRows<Occasion::skillUsed, Kind::trait, Holder::target> usedTraits({
    {28, "冷静",
     [](Unit& u) {
       int& wait = u.SkillCD[u.CurrenSkill];
       if (roll() < 50 || u.CurrenSkill >= ownSkills || wait > 5) return;
       wait = 1;
       word(u, Word::calm);
     }},
});

// --- Summons ------------------------------------------------------------------------------------------------------

void strengthen(Unit& summon, float part) {
  for (int* value : {&summon.ATK, &summon.INT, &summon.DEF, &summon.MAC})
    *value = saturatingAdd(*value, partOf(*value, part));
  summon.ShuaXinJiNengShangHai();
}

const TriggerRows<Occasion::summoned, Kind::passive, Holder::attacker> masters({
    {65, "灵魂操控",
     [](Unit& master, Unit& summon) {
       summon.MHP = saturatingAdd(summon.MHP, partOf(summon.MHP, 0.3f));
       strengthen(summon, 0.3f);
       word(master, Word::soulControl);
     }},
    {89, "唤魔",
     [](Unit& master, Unit& summon) {
       strengthen(summon, master.ZhiLi >= 81 ? number(master.ZhiLi - 80) / 100 : 0);
       word(master, Word::demonCall);
     }},
    {220, "兵营据点",
     [](Unit&, Unit& summon) { summon.ShengYuCunHuoShiJian = summon._state[Status::summoned] = 99; }},
    {229, "召唤强化", [](Unit& master) { gain(master, {.INT = master.LV * 3 + 10, .manaEachTurn = 10}); }},
});

const TriggerRows<Occasion::summoned, Kind::passive, Holder::target> summons({
    {98, "异界神龙",
     [](Unit& summon, Unit& master) {
       changeGuard(summon, master.INT < 801 ? 0.15f : 0.3f);
       word(summon, Word::divineDragon);
     }},
});

// --- Healing ------------------------------------------------------------------------------------------------------

void times(CombatEvent& on, float factor) { on.damage = partOf(on.damage, factor); }

const TriggerRows<Occasion::healed, Kind::passive, Holder::attacker> healers({
    {32, "医术精通", [](CombatEvent& on) { times(on, 1.5f); }},
    {79, "术法", [](Unit&, Unit& healed) { cleanse(healed, 2); }},
    {128, "圣歌吟咏",
     [](Unit&, Unit& healed) {
       cleanse(healed, 2);
       word(healed, Word::purified);
     }},
});

const TriggerRows<Occasion::healed, Kind::trait, Holder::attacker> healersTraits({
    {71, "圣光洗礼",
     [](CombatEvent& on) {
       Unit& healed = *on.target;
       const auto held = [&healed] {
         return healed.hasAny({Status::stunned, Status::frozen, Status::rooted, Status::charmed});
       };
       const bool before = held();
       cleanse(healed, 2);
       if (before && !held()) ready(healed);
       word(healed, Word::purified);
       times(on, 1.2f);
     }},
});

// Buildings and engines are mended, not healed.
void lifeless(CombatEvent& on) {
  if (on.damage < 1) return;
  word(*on.target, Word::noHealing);
  on.damage = 0;
}

const TriggerRows<Occasion::healed, Kind::passive, Holder::target> healed({
    {147, "木制箭塔", lifeless},
    {148, "石制堡垒", lifeless},
    {150, "木制弩车", lifeless},
    {151, "攻城器械.投石车", lifeless},
    {220, "兵营据点", lifeless},
    {224, "重装城门", lifeless},
});

const TriggerRows<Occasion::healed, Kind::trait, Holder::target> healedTraits({
    {65, "生生不息",
     [](CombatEvent& on) {
       word(*on.target, Word::moreHealing);
       times(on, 2);
     }},
    {196, "诅咒之力", [](CombatEvent& on) { times(on, 0.5f); }},
});

}  // namespace
