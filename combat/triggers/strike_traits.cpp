// Equipment traits that make the hits of their bearer harder, or carry them past a guard.
#include "combat/triggers/hit.h"

using namespace verbs;
using namespace rules;

namespace {

// Sometimes whoever has a status is hit much harder.
template <Status::Id id>
void weakSpot(CombatEvent& on) {
  if (!on.target->has(id) || roll() < 85) return;
  on.shot->ShangHaiZengJiaLv += 0.5f;
  word(*on.target, Word::weakSpot);
}
void against(const Hit& on, std::string_view weaponType) {
  if (on.d.WuQiLeiXing == weaponType) on.rate += 0.35f;
}

void suppress(const Hit& on) {  // 镇压
  if (on.d.hasAny({Status::stunned, Status::frozen, Status::burning, Status::poisoned, Status::rooted, Status::bleeding,
                   Status::afraid, Status::cursed, Status::charmed})) {
    on.rate += 0.2f;
  } else if (roll() >= 80) {
    on.d._state[Status::afraid] = 2;
    word(on.a, Word::suppressed);
  }
}

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> harder({
    {29, "割裂",
     [](Hit on) {
       if (on.d.has(Status::bleeding)) on.rate += 0.5f;
     }},
    {31, "征服",
     [](Hit on) {
       if (unhurt(on.d)) on.rate += 0.5f;
     }},
    {32, "克枪剑", [](Hit on) { against(on, "枪"); }},
    {33, "克剑斧", [](Hit on) { against(on, "剑"); }},
    {34, "克斧枪", [](Hit on) { against(on, "斧"); }},
    {35, "惩戒", [](Hit on) { on.rate += on.d.health()._ifBoss ? 0.5f : -0.35f; }},
    {41, "无双",
     [](Hit on) {
       if (fullHealth(on.d) * 0.5f <= health(on.d)) return;
       on.rate += 0.4f;
       word(on.d, Word::peerless);
     }},
    {50, "荣耀之力",
     [](Hit on) {
       if (health(on.a) < health(on.d)) on.rate += 0.35f;
     }},
    {52, "鬼切",
     [](Hit on) {
       if (roll() > 45) {
         on.rate += 0.8f;
       } else {
         on.extra(on.a, partOf(on.a.health().CurrentHp, 0.35f));
       }
       word(on.d, Word::ghostCut);
     }},
    {55, "绝殇",
     [](Hit on) {
       if (roll() < 51 || !on.event.critical) return;
       on.rate += 1;
       word(on.d, Word::mortalWound);
     }},
    {67, "破绽",
     [](Hit on) {
       if (!on.d.hasAny({Status::stunned, Status::frozen, Status::charmed, Status::weakened})) return;
       on.rate += 0.35f;
       word(on.d, Word::weakSpot);
     }},
    {76, "圣裁",
     [](Hit on) {
       const int ahead = on.a.WuLi - on.d.WuLi;
       if (ahead > 0) on.rate += ahead > 59 ? 0.6f : number(ahead) * 2 / 100;
     }},
    {91, "魔法注入",
     [](Hit on) {
       on.rate += 0.25f;
       int& points = on.a.health().CurrentMp;
       points = partOf(points, 0.85f);
     }},
    {92, "影月",
     [](Hit on) {
       on.rate += number(on.a.ChuShi_Locomoyivity) * 0.04f;
       word(on.a, Word::shadowMoon);
     }},
    {93, "冰刃魔法",
     [](Hit on) {
       if (on.magic()) on.rate += 0.05f;
       status(on.d, Status::frozen, 2, 30);
       if (on.d.has(Status::frozen)) on.extra(on.a, whole(number(on.a.LV * on.d._state[Status::frozen]) * 0.8f + 15));
     }},
    {108, "收割",
     [](Hit on) {
       if (health(on.d) > fullHealth(on.d) * 0.4f) return;
       on.rate += 0.35f;
       word(on.a, Word::damageUp);
     }},
    {111, "极寒",
     [](Hit on) {
       status(on.d, Status::frozen, 2, 100);
       if (!on.d.has(Status::frozen)) return;
       on.rate += number(on.d._state[Status::frozen]) * 0.1f;
       status(on.d, Status::frozen, 0, 100);
       word(on.d, Word::bitterCold);
     }},
    {117, "幻化",
     [](Hit on) {
       if (roll() < 70 || !on.physical()) return;
       on.rate -= 0.5f;
       word(on.d, Word::illusion);
     }},
    {118, "镇压", [](Hit on) { suppress(on); }},
    {124, "金行",
     [](Hit on) {
       if (roll() < 85) return;
       on.rate += 0.3f;
       word(on.d, Word::damageUp);
     }},
    {138, "破绽-眩晕", weakSpot<Status::stunned>},
    {139, "破绽-流血", weakSpot<Status::bleeding>},
    {140, "破绽-冰冻", weakSpot<Status::frozen>},
    {141, "破绽-诅咒", weakSpot<Status::cursed>},
    {142, "破绽-感电", weakSpot<Status::shocked>},
    {143, "破绽-魅惑", weakSpot<Status::charmed>},
    {144, "破绽-禁锢", weakSpot<Status::rooted>},
    {145, "破绽-恐惧", weakSpot<Status::afraid>},
    {146, "破坏-护盾",
     [](Hit on) {
       if (on.d.health().HuDun < 1) return;
       on.rate += 0.5f;
       word(on.a, Word::damageUp);
     }},
    {204, "驱魔剑",
     [](Hit on) {
       if (on.d.Pro != "召唤物") return;
       on.rate += 0.2f;
       word(on.d, Word::exorcised);
     }},
    {206, "驱魔弓",
     [](Hit on) {
       if (on.d.Pro != "召唤物") return;
       on.rate += 0.3f;
       word(on.d, Word::exorcised);
     }},
    {208, "共轭双生",
     [](Hit on) {
       if (on.skillType() != "斧") return;
       on.rate += rng().between(-0.2f, 0.5f);
       mana(on.a, rng().below(10, 35));
     }},
    {209, "冻结",
     [](Hit on) {
       if (on.skillType() != "弓") return;
       status(on.d, Status::frozen, 2, 35);
       if (on.d.has(Status::frozen)) on.rate += 0.2f;
     }},
    {210, "决死限界",
     [](Hit on) {
       if (on.skillType() != "弓" || on.way() < 500) return;
       on.rate += 0.35f;
       if (on.first() && roll() > 59) on.extra(attack(on.a) * 0.5f);
       word(on.d, Word::beyondLimits);
     }},
    {240, "镇魔",
     [](Hit on) {
       if (on.d.ProTag == "ZhaoHuanWu" || on.d.ProTag == "GuaiWu" || on.d.ProTag == "EMo") on.rate += 0.3f;
     }},
    {266, "(定制)魔剑",
     [](Hit on) {
       if (on.physical()) on.rate += fullHealth(on.a) / 1000;
     }},
    {278, "(定制)龙牙",
     [](Hit on) {
       if (on.physical()) on.rate += on.d.WuShangJianMianLv;
     }},
    {295, "圣光裁决",
     [](Hit on) {
       on.rate += on.d.health()._ifBoss ? 0.5f : -0.5f;
       if (on.d.health()._ifBoss) word(on.a, Word::holyJudgement);
     }},
});

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> pastGuards({
    {39, "削铁如泥",
     [](Hit on) {
       on.shot.PJ += number(whole(on.event.defence * 0.35f));
       word(on.d, Word::armourBroken);
     }},
    {43, "追星", [](Hit on) { on.shot.WuShiDunPai = true; }},
    {72, "直击",
     [](Hit on) {
       if (roll() < 50) return;
       on.kind = DamageKind::real;
       word(on.a, Word::directHit);
     }},
    {81, "玄铁", [](Hit on) { on.shot._DEF *= 0.65f; }},
    {123, "无相",
     [](Hit on) {
       if (roll() < 85) return;
       on.kind = DamageKind::real;
       mana(on.a, partOf(missingHealth(on.a), 0.1f));
       word(on.a, Word::formless);
     }},
    {161, "贯日", [](Hit on) { on.kind = DamageKind::magic; }},
    {205, "穿刺", [](Hit on) { on.shot.WuShiDunPai = true; }},
    {212, "重狙",
     [](Hit on) {
       if (on.skillType() != "火器" || roll() < 50) return;
       on.shot.CT = true;
       on.extra(attack(on.a) * 0.5f);
     }},
    {273, "(定制)守御",
     [](Hit on) {
       if (on.magic() && on.a.Accessoriestag == "BaiHuPiFengDZ") on.letCounter(false);
       status(on.d, Status::stunned, 1, 20);
     }},
    {289, "(定制)持梵心",
     [](Hit on) {
       on.shot.WuShiDunPai = true;
       on.extra(std::min(attack(on.a) * 2, fullHealth(on.d) * 0.08f));
     }},
    {294, "天启.破空",
     [](Hit on) {
       if (on.skillType() == "弓" && on.way() > 500) on.kind = DamageKind::real;
     }},
    {301, "(定制)受命于天",
     [](Hit on) {
       if (on.a._ShaDiShuBenJu + on.a._ShaDiShuLeiJi > 179) on.kind = DamageKind::real;
     }},
});

}  // namespace
