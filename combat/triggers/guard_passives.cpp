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
void behindShield(const Hit& on, Word::Id notice) {
  if (on.d.health().HuDun >= 1) block(on, 0.35f, notice);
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
    {50, "神圣护盾", [](Hit on) { behindShield(on, Word::holyShield); }},
    {61, "盾卫",
     [](Hit on) {
       if (roll() < 61 || !on.physical()) return;
       on.rate -= 0.45f;
       word(on.a, Word::blocked);
     }},
    {63, "无畏", [](Hit on) { block(on, (1 - healthPart(on.d)) * 0.35f, Word::fearless); }},
    {70, "坚守II",
     [](Hit on) {
       if (on.physical() && roll() >= 71) block(on, 0.5f);
     }},
    {78, "防护者", [](Hit on) { shieldFromShots(on, 0.6f); }},
    {81, "重盾-破",
     [](Hit on) {
       if (on.d.WuQiLeiXing == "重盾") shieldFromShots(on, 0.7f);
     }},
    {82, "格挡",
     [](Hit on) {
       if (!on.d.numb() && on.physical() && roll() >= 50) block(on, 0.25f, Word::shotsBlocked);
     }},
    {138, "暗夜幽灵",
     [](Hit on) {
       if (round() % 3 == 0) block(on, 1, Word::lessDamage);
     }},
    {140, "血族",
     [](Hit on) {  // silver hurts vampires twice
       const std::string& blade = on.a.Weapontag;
       if (blade != "YinJian" && blade != "YinQiang" && blade != "YinFu" && blade != "YinGong") return;
       on.extra(on.d, on.shot.Scope);
       word(on.d, Word::bane);
     }},
    {144, "妖狐",
     [](Hit on) {
       if (on.kind == DamageKind::real) on.rate += 0.5f;
       on.shot.AdditionalRealScope = partOf(on.shot.AdditionalRealScope, 1.5f);
     }},
    {188, "人族克星", [](Hit on) { on.blow(fullHealth(on.d) * 0.1f); }},
    {190, "拔挡刀技",
     [](Hit on) {
       if (on.d.WuQiLeiXing == "刀" && on.physical() && on.way() <= grid::cell) block(on, 0.8f);
     }},
    {192, "七绝煞气",
     [](Hit on) {
       if (!on.d.IsMove || !on.physical()) return;
       block(on, 0.5f);
       // An answer to his own blow leaves him his way.
       if (on.d.players() != battlefield().DangQianXingDongFang) on.d.IsMove = false;
       heal(on.d, partOf(missingHealth(on.d), 0.25f));
     }},
    {203, "麒麟罡气", [](Hit on) { qilinAura(on); }},
    {221, "幽灵猎人", [](Hit on) { on.rate += 0.5f; }},
    {246, "坚不可摧", [](Hit on) { behindShield(on, Word::unbreakable); }},
    {256, "重盾强化",
     [](Hit on) {
       if (on.d.WuQiLeiXing != "重盾" && on.d.health().HuDun >= 1) on.rate -= 0.15f;
     }},
    {267, "魔法护盾", [](Hit on) { behindShield(on, Word::magicShield); }},
    {272, "换命钱",
     [](Hit on) {
       if (roll() >= 51) {
         on.rate += 0.3f;
       } else {
         on.rate -= 0.3f;
         word(on.a, Word::lifeMoney);
       }
     }},
    {275, "真田战魂",
     [](Hit on) {
       if (on.d.health().CurrentHp < on.d.health().MaxHp) on.rate -= 0.35f;
     }},
    {282, "钢筋铁骨",
     [](Hit on) {
       if (on.physical() && roll() >= 71) block(on, 0.5f);
     }},
});

const TriggerRows<Occasion::hit, Kind::passive, Holder::target> evasion({
    {100, "瞬闪",
     [](Hit on) {
       if (on.d.has(Status::blinking)) on.dodge();
       if (on.leads()) on.letCounter(true);
     }},
    {113, "舞影天赋",
     [](Hit on) {
       if (rng().below(1, 100) < 70) return;
       on.cooldown() = 1;
       on.dodge();
     }},
    {137, "真神之龙", [](Hit on) { feedOn(on); }},
    {146, "铁壁",
     [](Hit on) {
       if (on.d.DangQianHuiHeSuoShouShangHai >= partOf(on.d.health().MaxHp, 0.4f)) on.dodge(Word::ironWall);
     }},
    {167, "瞬闪-火",
     [](Hit on) {
       if (on.d.has(Status::blinking)) on.dodge();
     }},
    {182, "闭月",
     [](Hit on) {
       if (roll() >= 71) on.dodge();
     }},
    {183, "樱之舞", [](Hit on) { stagger(on.d); }},
    {184, "拦截",
     [](Hit on) {  // cut down in flight, it still grazes the unit
       if (!on.flies()) return;
       block(on, 0.8f, Word::cutDown);
       destroy(on.shot.object());
     }},
    {197, "闪避加强",
     [](Hit on) {
       if (roll() < 81) return;
       on.shot.ShanBi = true;
       word(on.a, Word::dodged);
     }},
    {198, "岩石甲",
     [](Hit on) {
       if (on.shoots()) on.dodge(Word::immune);
     }},
    {210, "剑之舞",
     [](Hit on) {  // behind a shield, too
       if (roll() >= 76) on.dodge();
     }},
    {271, "我知道你的底牌",
     [](Hit on) {
       if (on.skillType() != "火器" || roll() < 51) return;
       on.shot.ShanBi = true;
       on.letCounter(true);
     }},
    {274, "二刀流",
     [](Hit on) {
       if (!on.shoots() || roll() < 51) return;
       on.shot.Scope = 0;
       on.dodge(Word::blocked);
     }},
});

const TriggerRows<Occasion::hit, Kind::passive, Holder::target> answers({
    {122, "毒王", [](Hit on) { status(on.a, Status::poisoned, 2, 50); }},
    {130, "魔甲",
     [](Hit on) {
       mirror(on, DamageKind::physical, 0.5f);
       if (on.physical() && on.shot.Scope >= 1) word(on.d, Word::demonArmour);
     }},
    {131, "物理反伤", [](Hit on) { mirror(on, DamageKind::physical, 0.2f); }},
    {132, "法术反伤", [](Hit on) { mirror(on, DamageKind::magic, 0.2f); }},
    {147, "木制箭塔", [](Hit on) { on.letCounter(false); }},
    {148, "石制堡垒", [](Hit on) { on.letCounter(false); }},
    {150, "木制弩车", [](Hit on) { on.letCounter(false); }},
    {151, "攻城器械.投石车", [](Hit on) { on.letCounter(false); }},
    {185, "熔岩",
     [](Hit on) {
       status(on.a, Status::burning, 2, 100);
       on.backAt(number(on.a._state[Status::burning] * on.a.LV) * 1.57f + 30);
     }},
    {189, "积蓄力量",
     [](Hit on) {
       changeStrength(on.d, partOf(on.d.ATK, 0.01f), 0);
       word(on.d, Word::gathersStrength);
     }},
    {199, "迟钝", [](Hit on) { on.letCounter(false); }},
    {232, "重剑",
     [](Hit on) {
       if (roll() >= 51) on.letCounter(false);
     }},
    {245, "反击风暴",
     [](Hit on) {
       if (!on.a.ShiFouWeiFanJi) on.letCounter(true);
     }},
    {255, "重盾反击",
     [](Hit on) {
       if (on.d.WuQiLeiXing != "重盾" && !on.a.ShiFouWeiFanJi) on.letCounter(true);
     }},
});

}  // namespace
