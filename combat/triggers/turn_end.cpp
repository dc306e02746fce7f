// What passives and traits do at the end of their side's phase.
#include "combat/triggers/rules.h"

using namespace verbs;
using namespace rules;

namespace {

const TriggerRows<Occasion::turnEnd, Kind::passive, Holder::target> passives({
    {24, "剑豪", [](Unit& u) { status(u, Status::blocking, 1); }},
    {26, "坚守",
     [](Unit& u) {
       if (u.ShiPinLeiXing == "单手盾" && u.IsFire) shieldUpTo(u, partOf(u.DEF, 1.5f), u.DEF * 3.0);
     }},
    {58, "踏雪无痕",
     [](Unit& u) {
       if (u.ShiPinLeiXing != "单手盾" && u._state[Status::evasive] <= 1)
         setStatus(u, Status::evasive, u._state[Status::evasive] + 1);
     }},
    {64, "影之瞳",
     [](Unit& u) {
       if (ratio(u.health().CurrentHp, u.health().MaxHp) < 0.5f) {
         setStatus(u, Status::evasive, 1);
         word(u, Word::shadowEye);
       }
       heal(u, partOf(missingHealth(u), 0.1f));
     }},
    {80, "里.燕返", [](Unit& u) { setStatus(u, Status::parrying, 1); }},
    {92, "机敏", [](Unit& u) { status(u, Status::focused, 1); }},
    {216, "飞行", [](Unit& u) { setStatus(u, Status::evasive, 1); }},
    {254, "重盾防御",
     [](Unit& u) {
       if (!u.has(Status::blocking)) status(u, Status::blocking, 1);
     }},
    {257, "圣光盾",
     [](Unit& u) {
       near(friends(u), u.place(), 200, [&u](Unit& other) {
         if (&other == &u || other.health().HuDun >= other.DEF * 2.0) return;
         shield(other, u.DEF);
         word(other, Word::lightShield);
       });
     }},
    {258, "领域守护",
     [](Unit& u) {
       near(friends(u), u.place(), 200, [&u](Unit& other) {
         if (&other != &u) status(other, Status::covered, 1);
       });
     }},
    {263, "瞬身术",
     [](Unit& u) {
       if (!u.IsMove && !u.has(Status::evasive)) status(u, Status::evasive, 1);
     }},
    {265, "怪力",
     [](Unit& u) {  // makes hungry
       if (kind::dungeon()) return;
       int& provisions = battlefield().grain(u.players());
       provisions = std::max(0, provisions - (u.LV * 20 + 200));
       word(u, Word::monsterStrength);
     }},
    {269, "以逸待劳", [](Unit& u) { u.LinShiFuJiaZhuangTai[Flag::rested] = u.IsFire; }},
    {275, "真田战魂", [](Unit& u) { heal(u, partOf(missingHealth(u), 0.1f)); }},
});

const TriggerRows<Occasion::turnEnd, Kind::trait, Holder::target> traits({
    {327, "紧急回复",
     [](Unit& u) {
       const bool rested = u.IsFire || u.IsMove;
       heal(u, rested ? u.LV * 10 + 100 : u.LV * 5 + 50);
       mana(u, rested ? 20 : 10);
     }},
});

}  // namespace
