// Passives of a unit that is struck.
#include "combat/triggers/hit.h"

using namespace verbs;
using namespace rules;

namespace {

void block(const Hit& on, float part, Word::Id notice = Word::blocked) {
  on.rate -= part;
  word(on.d, notice);
}
// Shots glance off a heavy shield, as long as its bearer can hold it.
void shieldFromShots(const Hit& on, float part) {
  if (roll() < 50 || on.d.numb() || (on.a.WuQiLeiXing != "弓" && on.a.WuQiLeiXing != "火器")) return;
  block(on, part, Word::shotsBlocked);
}
void behindShield(const Hit& on, float part, Word::Id notice) {
  if (on.d.health().HuDun >= 1) block(on, part, notice);
}
void mirror(const Hit& on, int kind, float part) {
  if (on.kind == kind && on.shot.Scope >= 1) on.reflect(number(on.shot.Scope) * part);
}

void qilinAura(const Hit& on) {  // 麒麟罡气
  if (on.d.health().HuDun < 1) return;
  if (!on.shot._state.empty()) on.shot._stateProbability = -9999;
  if (on.physical() && roll() >= 75) block(on, 0.25f);
  if (on.magic()) on.dodge(Word::immune);
}

const TriggerRows<Occasion::hit, Kind::passive, Holder::target> guards({
    {50, [](Hit on) { behindShield(on, 0.35f, Word::holyShield); }},
    {61,
     [](Hit on) {
       if (roll() < 61 || !on.physical()) return;
       on.rate -= 0.45f;
       word(on.a, Word::blocked);
     }},
    {63, [](Hit on) { block(on, (1 - healthPart(on.d)) * 0.35f, Word::fearless); }},
    {70,
     [](Hit on) {
       if (on.physical() && on.a.IsFire && roll() >= 71) block(on, 0.5f);
     }},
    {78, [](Hit on) { shieldFromShots(on, 0.6f); }},
    {81,
     [](Hit on) {
       if (on.d.WuQiLeiXing == "重盾") shieldFromShots(on, 0.7f);
     }},
    {82,
     [](Hit on) {
       if (!on.d.numb() && on.physical() && roll() >= 50) block(on, 0.25f, Word::shotsBlocked);
     }},
    {138,
     [](Hit on) {
       if (round() % 3 == 0) block(on, 1, Word::lessDamage);
     }},
    {140,
     [](Hit on) {  // silver hurts vampires twice
       const std::string& blade = on.a.Weapontag;
       if (blade != "YinJian" && blade != "YinQiang" && blade != "YinFu" && blade != "YinGong") return;
       on.extra(on.d, on.shot.Scope);
       word(on.d, Word::bane);
     }},
    {144,
     [](Hit on) {
       if (on.kind == 2) on.rate += 0.5f;
       on.shot.AdditionalRealScope = partOf(on.shot.AdditionalRealScope, 1.5f);
     }},
    {188, [](Hit on) { on.blow(fullHealth(on.d) * 0.1f); }},
    {190,
     [](Hit on) {
       if (on.d.WuQiLeiXing == "刀" && on.physical() && on.way() <= grid::cell) block(on, 0.8f);
     }},
    {192,
     [](Hit on) {
       if (!on.d.IsMove || !on.physical()) return;
       block(on, 0.5f);
       on.d.IsMove = false;
       heal(on.d, partOf(missingHealth(on.d), 0.25f));
     }},
    {203, [](Hit on) { qilinAura(on); }},
    {221, [](Hit on) { on.rate += 0.5f; }},
    {246, [](Hit on) { behindShield(on, 0.35f, Word::unbreakable); }},
    {256,
     [](Hit on) {
       if (on.d.WuQiLeiXing != "重盾" && on.d.health().HuDun >= 1) on.rate -= 0.15f;
     }},
    {267, [](Hit on) { behindShield(on, 0.35f, Word::magicShield); }},
    {272,
     [](Hit on) {
       if (roll() >= 51) {
         on.rate += 0.3f;
       } else {
         on.rate -= 0.3f;
         word(on.a, Word::lifeMoney);
       }
     }},
    {275,
     [](Hit on) {
       if (on.d.health().CurrentHp < on.d.health().MaxHp) on.rate -= 0.35f;
     }},
    {282,
     [](Hit on) {
       if (on.physical() && roll() >= 71) block(on, 0.5f);
     }},
});

const TriggerRows<Occasion::hit, Kind::passive, Holder::target> evasion({
    {100,
     [](Hit on) {
       if (on.d.has(Status::blinking)) on.dodge();
       if (on.leads()) on.letCounter(true);
     }},
    {113,
     [](Hit on) {
       if (rng().below(1, 100) < 70) return;
       on.cooldown() = 1;
       on.dodge();
     }},
    {137, [](Hit on) { feedOn(on); }},
    {146,
     [](Hit on) {
       if (on.d.DangQianHuiHeSuoShouShangHai >= partOf(on.d.health().MaxHp, 0.4f)) on.dodge(Word::ironWall);
     }},
    {182,
     [](Hit on) {
       if (roll() >= 71) on.dodge();
     }},
    {183, [](Hit on) { stagger(on.d); }},
    {184,
     [](Hit on) {  // 拦截: cut down in flight, it still grazes the unit
       if (!on.flies()) return;
       block(on, 0.8f, Word::cutDown);
       destroy(on.shot.object());
     }},
    {197,
     [](Hit on) {
       if (roll() < 81) return;
       on.shot.ShanBi = true;
       word(on.a, Word::dodged);
     }},
    {198,
     [](Hit on) {
       if (on.shoots()) on.dodge(Word::immune);
     }},
    {210,
     [](Hit on) {
       if (on.d.ShiPinLeiXing != "单手盾" && roll() >= 76) on.dodge();
     }},
    {271,
     [](Hit on) {
       if (on.skillType() != "火器" || roll() < 51) return;
       on.shot.ShanBi = true;
       on.letCounter(true);
     }},
    {274,
     [](Hit on) {
       if (!on.shoots() || roll() < 51) return;
       on.shot.Scope = 0;
       on.dodge(Word::blocked);
     }},
});

const TriggerRows<Occasion::hit, Kind::passive, Holder::target> answers({
    {122, [](Hit on) { status(on.a, Status::poisoned, 2, 50); }},
    {130,
     [](Hit on) {
       mirror(on, 0, 0.5f);
       if (on.physical() && on.shot.Scope >= 1) word(on.d, Word::demonArmour);
     }},
    {131, [](Hit on) { mirror(on, 0, 0.2f); }},
    {132, [](Hit on) { mirror(on, 1, 0.2f); }},
    {147, [](Hit on) { on.letCounter(false); }},
    {148, [](Hit on) { on.letCounter(false); }},
    {150, [](Hit on) { on.letCounter(false); }},
    {151, [](Hit on) { on.letCounter(false); }},
    {185,
     [](Hit on) {
       status(on.a, Status::burning, 2, 100);
       on.backAt(number(on.a._state[Status::burning] * on.a.LV) * 1.57f + 30);
     }},
    {189,
     [](Hit on) {
       changeStrength(on.d, partOf(on.d.ATK, 0.01f), 0);
       word(on.d, Word::gathersStrength);
     }},
    {199, [](Hit on) { on.letCounter(false); }},
    {232,
     [](Hit on) {
       if (roll() >= 51) on.letCounter(false);
     }},
    {245,
     [](Hit on) {
       if (!on.a.ShiFouWeiFanJi) on.letCounter(true);
     }},
    {255,
     [](Hit on) {
       if (on.d.WuQiLeiXing != "重盾" && !on.a.ShiFouWeiFanJi) on.letCounter(true);
     }},
});

}  // namespace
