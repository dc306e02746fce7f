// What passives and traits do for a whole side, or against the other: when it lines up, when the enemy has come, and
// whenever its phase begins.
#include "combat/triggers/rules.h"

using namespace verbs;
using namespace rules;

namespace {

// To all of a list, or to those who fight with such weapons. Several holders give several times.
void lend(const Units& units, Giver giver, const Bonus& bonus, std::initializer_list<std::string_view> weapons = {}) {
  each(units, [&](Unit& unit) {
    if (weapons.size() == 0 || std::ranges::find(weapons, unit.WuQiLeiXing) != weapons.end())
      unit.bonuses.giveMore(unit, giver, bonus);
  });
}
void addSpeed(Unit& unit, int cells) {
  unit.QTBDMOVE += cells;
  unit.ChuShi_Locomoyivity += cells;
}
int allies(const Unit& holder) { return static_cast<int>(friends(holder).size()); }

const TriggerRows<Occasion::linedUp, Kind::passive, Holder::target> passives({
    {22, "寻宝", [](Unit& u) { lend(friends(u), {Giver::passive, 22}, {.drops = 0.5f}); }},
    {36, "天香", [](Unit& u) { lend(friends(u), {Giver::passive, 36}, {.damage = 0.08f}); }},
    {40, "进攻光环", [](Unit& u) { lend(friends(u), {Giver::passive, 40}, {.damage = 0.05f}); }},
    {41, "魔法光环",
     [](Unit& u) {
       each(friends(u), [](Unit& unit) {
         const int more = partOf(unit.health().MaxMp - unit.QTBDMP, 0.2f);  // of its own, without what others lend
         unit.QTBDMP += more;
         unit.health().raiseMaxMp(more);
       });
     }},
    {43, "风灵光环", [](Unit& u) { each(friends(u), [](Unit& unit) { addSpeed(unit, 1); }); }},
    {44, "暴击光环",
     [](Unit& u) {
       each(friends(u), [](Unit& unit) {
         unit.QTBDCS += 5;
         unit.CS += unit.QTBDCS;
       });
     }},
    {83, "善战",
     [](Unit& u) {
       status(u, Status::inspired, 10);
       status(u, Status::recovering, 10);
     }},
    {105, "团队精神",
     [](Unit& u) {
       const float guard = 0.01f * number(allies(u));
       lend(friends(u), {Giver::passive, 105}, {.physicalGuard = guard, .magicGuard = guard});
     }},
    {106, "团队屏障",
     [](Unit& u) {
       each(friends(u), [&u](Unit& unit) {
         PlayerHealth& body = unit.health();
         const int more = (unit.LV * 10 + 30) * allies(u);
         unit.QTBDHP = saturatingAdd(unit.QTBDHP, more);
         body.CurrentHp = body.MaxHp = saturatingAdd(body.MaxHp, more);
       });
     }},
    {212, "威严", [](Unit& u) { lend(friends(u), {Giver::passive, 212}, {.ATK = u.LV + 10, .INT = u.LV + 10}); }},
    {218, "心眼", [](Unit& u) { lend(friends(u), {Giver::passive, 218}, {.critical = 0.15f}); }},
    {225, "归灵秘印", [](Unit& u) { lend(friends(u), {Giver::passive, 225}, {.resistance = 350}); }},
    {236, "狂热光环", [](Unit& u) { lend(friends(u), {Giver::passive, 236}, {.damage = 0.1f}, {"剑", "枪", "斧", "刀"}); }},
    {237, "机巧光环", [](Unit& u) { lend(friends(u), {Giver::passive, 237}, {.damage = 0.1f}, {"弓", "火器", "杖", "火炮"}); }},
    {253, "重骑冲击", [](Unit& u) { u.health().HuDun = partOf(u.health().MaxHp, 0.3f); }},
    {273, "同甘共苦", [](Unit& u) { each(friends(u), [](Unit& unit) { addSpeed(unit, 3); }); }},
});

const TriggerRows<Occasion::linedUp, Kind::trait, Holder::target> traits({
    {80, "胜利之枪",
     [](Unit& u) {
       const auto strengthen = [&u](Unit& unit, float part) {
         const int more = partOf(u.ATK, part);
         gain(unit, {.ATK = unit.QTBDATK});  // what it was lent before counts once more
         unit.QTBDATK = saturatingAdd(unit.QTBDATK, more);
         unit.ATK = saturatingAdd(unit.ATK, more);
         unit.ShuaXinJiNengShangHai();
       };
       each(friends(u), [&](Unit& unit) { strengthen(unit, 0.05f); });
       strengthen(u, 0.1f);
     }},
    {85, "振奋",
     [](Unit& u) {
       lend(friends(u), {Giver::trait, 85}, {.magicGuard = 0.1f});
       addSpeed(u, 1);
       u.Locomoyivity = u.ChuShi_Locomoyivity;
     }},
    {192, "幻月", [](Unit& u) { lend(friends(u), {Giver::trait, 192}, {.damage = 0.08f}); }},
});

const TriggerRows<Occasion::faced, Kind::passive, Holder::target> auras({
    {45, "震慑光环", [](Unit& u) { lend(foes(u), {Giver::passive, 45}, {.damage = -0.05f}); }},
    {46, "威慑光环",
     [](Unit& u) {
       each(foes(u), [](Unit& foe) {
         foe.QTBDDEF = -partOf(foe.DEF, 0.08f);
         foe.QTBDMAC = -partOf(foe.MAC, 0.08f);
         foe.DEF += foe.QTBDDEF;
         foe.MAC += foe.QTBDMAC;
       });
     }},
});

const TriggerRows<Occasion::faced, Kind::trait, Holder::target> curses({
    {192, "幻月", [](Unit& u) { lend(foes(u), {Giver::trait, 192}, {.damage = -0.08f}); }},
});

// This skill comes down on any foe.
void bombard(Unit& unit, int skill, int power = 0) {
  const Units& all = foes(unit);
  const Ref<Unit> foe = all.empty() ? Ref<Unit>() : rng().pick(all);
  if (!foe) return;
  const Strike strike{
      .at = foe->place(), .power = power, .side = unit.players() ? 1 : 2, .caster = &unit, .plain = false};
  spawnStrike(skill, strike).FirePoint = unit.object();
}

const TriggerRows<Occasion::phase, Kind::passive, Holder::target> strikes({
    {90, "天雷",
     [](Unit& u) {
       if (evenRound()) bombard(u, 201, partOf(u.INT, 1.3f));
     }},
    {154, "寻宝舰队", [](Unit& u) { bombard(u, 237); }},
    {164, "舰炮支援", [](Unit& u) { bombard(u, 237); }},
});

}  // namespace
