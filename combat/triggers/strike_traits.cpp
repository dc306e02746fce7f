// Equipment traits that make the hits of their bearer harder, or carry them past a guard.
#include "combat/triggers/hit.h"

using namespace verbs;
using namespace rules;

namespace {

// Sometimes whoever has a status is hit much harder.
template <Status::Id id>
void weakSpot(Event& on) {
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
    {29,
     [](Hit on) {
       if (on.d.has(Status::bleeding)) on.rate += 0.5f;
     }},
    {31,
     [](Hit on) {
       if (unhurt(on.d)) on.rate += 0.5f;
     }},
    {32, [](Hit on) { against(on, "枪"); }},
    {33, [](Hit on) { against(on, "剑"); }},
    {34, [](Hit on) { against(on, "斧"); }},
    {35, [](Hit on) { on.rate += on.d.health()._ifBoss ? 0.5f : -0.35f; }},
    {41,
     [](Hit on) {
       if (fullHealth(on.d) * 0.5f <= health(on.d)) return;
       on.rate += 0.4f;
       word(on.d, Word::peerless);
     }},
    {50,
     [](Hit on) {
       if (health(on.a) < health(on.d)) on.rate += 0.35f;
     }},
    {52,
     [](Hit on) {
       if (roll() > 45) {
         on.rate += 0.8f;
       } else {
         on.extra(on.a, partOf(on.a.health().CurrentHp, 0.35f));
       }
       word(on.d, Word::ghostCut);
     }},
    {55,
     [](Hit on) {
       if (roll() < 51 || !on.event.critical) return;
       on.rate += 1;
       word(on.d, Word::mortalWound);
     }},
    {67,
     [](Hit on) {
       if (!on.d.hasAny({Status::stunned, Status::frozen, Status::charmed, Status::weakened})) return;
       on.rate += 0.35f;
       word(on.d, Word::weakSpot);
     }},
    {76,
     [](Hit on) {
       const int ahead = on.a.WuLi - on.d.WuLi;
       if (ahead > 0) on.rate += ahead > 59 ? 0.6f : number(ahead) * 2 / 100;
     }},
    {91,
     [](Hit on) {
       on.rate += 0.25f;
       int& points = on.a.health().CurrentMp;
       points = partOf(points, 0.85f);
     }},
    {92,
     [](Hit on) {
       on.rate += number(on.a.ChuShi_Locomoyivity) * 0.04f;
       word(on.a, Word::shadowMoon);
     }},
    {93,
     [](Hit on) {
       if (on.magic()) on.rate += 0.05f;
       status(on.d, Status::frozen, 2, 30);
       if (on.d.has(Status::frozen)) on.extra(on.a, whole(number(on.a.LV * on.d._state[Status::frozen]) * 0.8f + 15));
     }},
    {108,
     [](Hit on) {
       if (health(on.d) > fullHealth(on.d) * 0.4f) return;
       on.rate += 0.35f;
       word(on.a, Word::damageUp);
     }},
    {111,
     [](Hit on) {
       status(on.d, Status::frozen, 2, 100);
       if (!on.d.has(Status::frozen)) return;
       on.rate += number(on.d._state[Status::frozen]) * 0.1f;
       status(on.d, Status::frozen, 0, 100);
       word(on.d, Word::bitterCold);
     }},
    {117,
     [](Hit on) {
       if (roll() < 70 || !on.physical()) return;
       on.rate -= 0.5f;
       word(on.d, Word::illusion);
     }},
    {118, [](Hit on) { suppress(on); }},
    {124,
     [](Hit on) {
       if (roll() < 85) return;
       on.rate += 0.3f;
       word(on.d, Word::damageUp);
     }},
    {138, weakSpot<Status::stunned>},
    {139, weakSpot<Status::bleeding>},
    {140, weakSpot<Status::frozen>},
    {141, weakSpot<Status::cursed>},
    {142, weakSpot<Status::shocked>},
    {143, weakSpot<Status::charmed>},
    {144, weakSpot<Status::rooted>},
    {145, weakSpot<Status::afraid>},
    {146,
     [](Hit on) {
       if (on.d.health().HuDun < 1) return;
       on.rate += 0.5f;
       word(on.a, Word::damageUp);
     }},
    {204,
     [](Hit on) {
       if (on.d.Pro != "召唤物") return;
       on.rate += 0.2f;
       word(on.d, Word::exorcised);
     }},
    {206,
     [](Hit on) {
       if (on.d.Pro != "召唤物") return;
       on.rate += 0.3f;
       word(on.d, Word::exorcised);
     }},
    {208,
     [](Hit on) {
       if (on.skillType() != "斧") return;
       on.rate += rng().between(-0.2f, 0.5f);
       mana(on.a, rng().below(10, 35));
     }},
    {209,
     [](Hit on) {
       if (on.skillType() != "弓") return;
       status(on.d, Status::frozen, 2, 35);
       if (on.d.has(Status::frozen)) on.rate += 0.2f;
     }},
    {210,
     [](Hit on) {
       if (on.skillType() != "弓" || on.way() < 500) return;
       on.rate += 0.35f;
       if (on.first() && roll() > 59) on.extra(attack(on.a) * 0.5f);
       word(on.d, Word::beyondLimits);
     }},
    {240,
     [](Hit on) {
       if (on.d.ProTag == "ZhaoHuanWu" || on.d.ProTag == "GuaiWu" || on.d.ProTag == "EMo") on.rate += 0.3f;
     }},
    {266,
     [](Hit on) {
       if (on.physical()) on.rate += fullHealth(on.a) / 1000;
     }},
    {278,
     [](Hit on) {
       if (on.physical()) on.rate += on.d.WuShangJianMianLv;
     }},
    {295,
     [](Hit on) {
       on.rate += on.d.health()._ifBoss ? 0.5f : -0.5f;
       if (on.d.health()._ifBoss) word(on.a, Word::holyJudgement);
     }},
});

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> pastGuards({
    {39,
     [](Hit on) {
       on.shot.PJ += number(whole(on.event.defence * 0.35f));
       word(on.d, Word::armourBroken);
     }},
    {43, [](Hit on) { on.shot.WuShiDunPai = true; }},
    {72,
     [](Hit on) {
       if (roll() < 50) return;
       on.kind = 2;
       word(on.a, Word::directHit);
     }},
    {81, [](Hit on) { on.shot._DEF *= 0.65f; }},
    {123,
     [](Hit on) {
       if (roll() < 85) return;
       on.kind = 2;
       mana(on.a, partOf(missingHealth(on.a), 0.1f));
       word(on.a, Word::formless);
     }},
    {161, [](Hit on) { on.kind = 1; }},
    {205, [](Hit on) { on.shot.WuShiDunPai = true; }},
    {212,
     [](Hit on) {
       if (on.skillType() != "火器" || roll() < 50) return;
       on.shot.CT = true;
       on.extra(attack(on.a) * 0.5f);
     }},
    {273,
     [](Hit on) {
       if (on.magic() && on.a.Accessoriestag == "BaiHuPiFengDZ") on.letCounter(false);
       status(on.d, Status::stunned, 1, 20);
     }},
    {289,
     [](Hit on) {
       on.shot.WuShiDunPai = true;
       on.extra(std::min(attack(on.a) * 2, fullHealth(on.d) * 0.08f));
     }},
    {294,
     [](Hit on) {
       if (on.skillType() == "弓" && on.way() > 500) on.kind = 2;
     }},
    {301,
     [](Hit on) {
       if (on.a._ShaDiShuBenJu + on.a._ShaDiShuLeiJi > 179) on.kind = 2;
     }},
});

}  // namespace
