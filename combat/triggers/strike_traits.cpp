// Equipment traits of a unit that strikes another.
#include "combat/field/lasting.h"
#include "combat/triggers/hit.h"

using namespace verbs;
using namespace rules;

namespace {

// A status that the target may catch.
template <int id, int chance>
void inflict(Event& on) {
  status(*on.target, id, 2, chance);
}
// Sometimes whoever has a status is hit much harder.
template <int id>
void weakSpot(Event& on) {
  if (!on.target->has(id) || roll() < 85) return;
  on.shot->ShangHaiZengJiaLv += 0.5f;
  word(*on.target, 57);
}
void against(const Hit& on, std::string_view weaponType) {
  if (on.d.WuQiLeiXing == weaponType) on.rate += 0.35f;
}

float burns(const Unit& unit) { return number(unit.LV * unit._state[2]) * 1.57f + 30; }
void layFire(const Hit& on) {
  lasting::lay(battlefield().jiNengGuanLi.lasting(1), on.d.place(), nullptr, 3,
               rng().below(whole(on.shot.Scope * 0.1), whole(on.shot.Scope * 0.2)));
}

// Another strike that comes from nobody, on the target's cell ...
void shock(const Hit& on, float part) {
  spawnStrike(battlefield().jiNengGuanLi.lasting(2),
              {.at = on.d.place(), .power = whole(attack(on.a) * part), .kind = 2, .by = &on.a});
}
// ... and a blow all around the attacker.
void sweep(const Hit& on, int object, float power) {
  spawnStrike(battlefield().jiNengGuanLi.lasting(object),
              {.at = on.a.place(), .power = whole(power), .kind = 0, .by = &on.a, .caster = &on.a});
}

// It acts and moves once more.
void again(Unit& unit) {
  if (!actAgain(unit)) return;
  unit.IsMove = true;
  unit.XingDongGengXinShow();
  word(unit, 84);
}
void hasten(const Hit& on) {  // the skill that it uses comes back earlier
  if (on.cooldown() >= 2) on.a.JINengCDBianHua(on.a.CurrenSkill, 1);
}

void keepBasicAttack(const Hit& on) {  // 灵刃: the first skill can be used again and again
  if (on.shot.JueSeJiNeng != on.a.SkillTag[0]) return;
  if (on.a.XingDongCiShu > 1) --on.a.XingDongCiShu;
  on.a.SkillCD[0] = 0;
  word(on.d, 4);
}

void learnMagic(const Hit& on) {
  if (growUpTo(99, on.a, weapon, "INT", 1)) word(on.a, 73);
}

void breath(const Hit& on) {  // 气势: gathered by one blow, let go with the next
  bool& gathered = on.a.LinShiFuJiaZhuangTai[1];
  gathered = !gathered;
  if (gathered) return word(on.a, 113);
  on.extra(attack(on.a) * 1.8f * (1 - on.d.WuShangJianMianLv));
  on.push();
}

void guard(const Hit& on) {  // 护盾
  PlayerHealth& body = on.a.health();
  const int points = on.a.LV * 10 + 30;
  if (body.HuDun < partOf(body.MaxHp, 0.15f) - points) {
    shield(on.a, points);
  } else if (const int missing = whole(fullHealth(on.a) * 0.15f - number(body.HuDun)); missing > 0) {
    shield(on.a, missing);
  }
}

void suppress(const Hit& on) {  // 镇压
  if (hasAny(on.d, {0, 1, 2, 3, 4, 5, 19, 21, 24})) {
    on.rate += 0.2f;
  } else if (roll() >= 80) {
    on.d._state[19] = 2;
    word(on.a, 91);
  }
}

void qilin(const Hit& on) {  // 麒麟之力
  if (on.a.WuLi < 95) return;
  status(on.d, 5, 2, 50);
  status(on.d, 0, 2, 20);
  if (on.d.WuLi >= on.a.WuLi) return;
  on.push();
  on.extra(on.d, on.a.LV * 10 + 50);
}

void rapidFire(const Hit& on) {  // 速射
  if (on.skillType() != "火器" || !on.first()) return;
  word(on.d, 122);
  for (int shots = 0, all = 1; shots < all; all = rng().below(1, 3), ++shots)
    on.blow(attack(on.a) * 0.3f * (1 - on.d.WuShangJianMianLv));
}

void moonlight(const Hit& on) {  // 月光之力.攻
  const int ahead = on.a.WuLi - on.d.WuLi;
  on.extra((number(ahead) * 0.05f + 0.5f) * attack(on.a) * (ahead >= 10 ? 3.0f : ahead >= 5 ? 1.5f : 1.0f));
}

void steal(const Hit& on) {  // 偷取
  learnMagic(on);
  if (on.shot.GJNumber > 0) return;
  const auto part = [](int value) { return partOf(value, 0.01f); };
  const auto loot = [&part](int value) { return part(value) < 2 ? 1 : part(value); };
  PlayerHealth& body = on.d.health();
  for (const auto& [code, value] :
       {std::pair<std::string_view, int&>{"ATK", on.d.ATK}, {"INT", on.d.INT}, {"DEF", on.d.DEF}, {"MAC", on.d.MAC}}) {
    grow(on.a, accessory, code, loot(value));
    value -= part(value);
  }
  grow(on.a, accessory, "HP", part(body.MaxHp));
  grow(on.a, accessory, "MP", part(body.MaxMp));
  word(on.a, 73);
  body.raiseMaxHp(-part(body.MaxHp));
  body.raiseMaxMp(-part(body.MaxMp));
  on.d.ShuaXinJiNengShangHai();
  word(on.d, 245);
}

// A blow that kills at once, if fortune and full health favour the attacker.
void azureDragon(const Hit& on, std::string_view blade, int withBlade) {
  if (roll() > (on.a.Weapontag == blade ? withBlade : 84) && unhurt(on.a)) on.blow(fullHealth(on.d));
}

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> harder({
    {29,
     [](Hit on) {
       if (on.d.has(5)) on.rate += 0.5f;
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
       word(on.d, 161);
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
       word(on.d, 46);
     }},
    {55,
     [](Hit on) {
       if (roll() < 51 || !on.event.critical) return;
       on.rate += 1;
       word(on.d, 48);
     }},
    {67,
     [](Hit on) {
       if (!hasAny(on.d, {0, 1, 24, 28})) return;
       on.rate += 0.35f;
       word(on.d, 57);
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
       word(on.a, 78);
     }},
    {93,
     [](Hit on) {
       if (on.magic()) on.rate += 0.05f;
       status(on.d, 1, 2, 30);
       if (on.d.has(1)) on.extra(on.a, whole(number(on.a.LV * on.d._state[1]) * 0.8f + 15));
     }},
    {108,
     [](Hit on) {
       if (health(on.d) > fullHealth(on.d) * 0.4f) return;
       on.rate += 0.35f;
       word(on.a, 72);
     }},
    {111,
     [](Hit on) {
       status(on.d, 1, 2, 100);
       if (!on.d.has(1)) return;
       on.rate += number(on.d._state[1]) * 0.1f;
       status(on.d, 1, 0, 100);
       word(on.d, 87);
     }},
    {117,
     [](Hit on) {
       if (roll() < 70 || !on.physical()) return;
       on.rate -= 0.5f;
       word(on.d, 89);
     }},
    {118, [](Hit on) { suppress(on); }},
    {124,
     [](Hit on) {
       if (roll() < 85) return;
       on.rate += 0.3f;
       word(on.d, 72);
     }},
    {138, weakSpot<0>},
    {139, weakSpot<5>},
    {140, weakSpot<1>},
    {141, weakSpot<21>},
    {142, weakSpot<32>},
    {143, weakSpot<24>},
    {144, weakSpot<4>},
    {145, weakSpot<19>},
    {146,
     [](Hit on) {
       if (on.d.health().HuDun < 1) return;
       on.rate += 0.5f;
       word(on.a, 72);
     }},
    {204,
     [](Hit on) {
       if (on.d.Pro != "召唤物") return;
       on.rate += 0.2f;
       word(on.d, 134);
     }},
    {206,
     [](Hit on) {
       if (on.d.Pro != "召唤物") return;
       on.rate += 0.3f;
       word(on.d, 134);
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
       status(on.d, 1, 2, 35);
       if (on.d.has(1)) on.rate += 0.2f;
     }},
    {210,
     [](Hit on) {
       if (on.skillType() != "弓" || on.way() < 500) return;
       on.rate += 0.35f;
       if (on.first() && roll() > 59) on.extra(attack(on.a) * 0.5f);
       word(on.d, 139);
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
       if (on.d.health()._ifBoss) word(on.a, 220);
     }},
});

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> damage({
    {30, [](Hit on) { on.extra((mind(on.a) - on.event.warding) * 0.5f); }},
    {38, [](Hit on) { shock(on, 0.18f); }},
    {42,
     [](Hit on) {
       if (on.d.health()._ifBoss || roll() < 51 || on.d.health().CurrentHp >= on.d.health().MaxHp) return;
       on.extra(on.d, on.d.health().MaxHp);
       word(on.d, 162);
     }},
    {53,
     [](Hit on) {
       on.extra(fullHealth(on.d) * 0.08f * (1 - on.d.FaShangJianMianLv));
       if (on.shot.GJNumber < 1) word(on.d, 47);
     }},
    {62, [](Hit on) { on.extra(pastArmour(on.d, (number(on.a.LianJiCiShu) * 0.05f + 0.1f) * attack(on.a))); }},
    {89,
     [](Hit on) {
       on.extra(fullHealth(on.d) * 0.08f * (1 - on.d.WuShangJianMianLv));
       word(on.d, 76);
     }},
    {110,
     [](Hit on) {
       on.extra(std::min(attack(on.a), fullHealth(on.a) * 0.1f));
       word(on.a, 86);
     }},
    {112, [](Hit on) { on.extra(attack(on.a) * 0.5f * (1 - on.d.WuShangJianMianLv)); }},
    {148, [](Hit on) { on.addTrue(whole(attack(on.a) * 0.1f + mind(on.a) * 0.1f)); }},
    {150,
     [](Hit on) {
       if (roll() < 31) return;
       spawnStrike(201, {.at = on.d.place(), .power = partOf(on.a.INT, 0.8f), .kind = 1, .by = &on.a, .caster = &on.a});
     }},
    {167,
     [](Hit on) {
       if (health(on.d) < health(on.a)) on.extra(attack(on.a) * 0.15f + mind(on.a) * 0.1f);
     }},
    {174, [](Hit on) { breath(on); }},
    {178,
     [](Hit on) {
       changeDamage(on.a, 0.01f);
       shock(on, 0.15f);
     }},
    {179,
     [](Hit on) {
       on.extra(rng().between(0.2f, 0.6f) * (mind(on.a) - number(on.d.MAC)));
       mana(on.a, rng().below(10, 20));
     }},
    {184, [](Hit on) { rapidFire(on); }},
    {207, [](Hit on) { qilin(on); }},
    {245,
     [](Hit on) {
       on.extra(attack(on.a) * 0.5f);
       on.rate += number(on.a.YiDongJuLi) * 0.1f;
     }},
    {246,
     [](Hit on) {
       on.extra(mind(on.a) * 0.5f);
       on.rate += number(on.a.YiDongJuLi) * 0.1f;
     }},
    {252, [](Hit on) { sweep(on, on.a.Accessoriestag == "ChiTuDZ" ? 8 : 7, attack(on.a) * 1.2f); }},
    {253, [](Hit on) { azureDragon(on, "QingLongYanYueDaoDZ", 74); }},
    {257, [](Hit on) { sweep(on, on.a.Accessoriestag == "ChiTu" ? 7 : 2, rng().between(0.1f, 0.2f) * attack(on.a)); }},
    {258, [](Hit on) { azureDragon(on, "QingLongYanYueDao", 89); }},
    {261,
     [](Hit on) {
       on.extra(attack(on.a) * 0.2f);
       word(on.a, 143);
     }},
    {262,
     [](Hit on) {
       on.extra(mind(on.a) * 0.2f);
       word(on.a, 144);
     }},
    {265, [](Hit on) { on.extra(attack(on.a) * 4.5f); }},
    {267,
     [](Hit on) {
       const bool both = (on.a.Weapontag == "GanJiangDZ" && on.a.Bodytag == "MoYeDZ") ||
                         (on.a.Weapontag == "MoYeDZ" && on.a.Bodytag == "GanJiangDZ");
       if (both) on.extra(number(on.a.YiDongJuLi) * 0.2f * attack(on.a));
     }},
    {268, [](Hit on) { moonlight(on); }},
    {269,
     [](Hit on) {
       if (roll() < 50) return;
       on.rate -= 0.5f;
       heal(on.d, partOf(on.d.health().MaxHp, 0.1f));
     }},
    {270,
     [](Hit on) {
       const float part = health(on.d) * 0.2f;
       if (health(on.a) < health(on.d) && on.d.DEF < whole(part)) on.extra(part - number(on.d.DEF));
     }},
    {282, [](Hit on) { on.extra(on.d, on.a.ATK); }},
    {306, [](Hit on) { on.extra(mind(on.d) * 0.5f + attack(on.a)); }},
    {307, [](Hit on) { on.extra(mind(on.d) * 0.5f + attack(on.a)); }},
    {309,
     [](Hit on) {
       on.blow(fullHealth(on.a) * 0.1f);
       grow(on.a, accessory, "HP", 150);
       word(on.a, 73);
     }},
    {322,
     [](Hit on) {
       if (on.first()) shock(on, 0.9f);
     }},
    {324,
     [](Hit on) {
       on.d.health().Damage(partOf(on.d.health().MaxHp, 0.1f), shown::extra, false, on.shot.AttackPlayer);
     }},
});

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> pastGuards({
    {39,
     [](Hit on) {
       on.shot.PJ += number(whole(on.event.defence * 0.35f));
       word(on.d, 37);
     }},
    {43, [](Hit on) { on.shot.WuShiDunPai = true; }},
    {72,
     [](Hit on) {
       if (roll() < 50) return;
       on.kind = 2;
       word(on.a, 64);
     }},
    {81, [](Hit on) { on.shot._DEF *= 0.65f; }},
    {123,
     [](Hit on) {
       if (roll() < 85) return;
       on.kind = 2;
       mana(on.a, partOf(missingHealth(on.a), 0.1f));
       word(on.a, 96);
     }},
    {161, [](Hit on) { on.kind = 1; }},
    {205, [](Hit on) { on.shot.WuShiDunPai = true; }},
    {212,
     [](Hit on) {
       if (on.skillType() != "火器" || roll() < 50) return;
       on.shot.CT = true;
       on.extra(attack(on.a) * 0.5f);
     }},
    {272,
     [](Hit on) {
       learnMagic(on);
       if (on.magic() && on.a.Accessoriestag == "BaiHuPiFengDZ") on.shot.BiZhong = true;
     }},
    {273,
     [](Hit on) {
       if (on.magic() && on.a.Accessoriestag == "BaiHuPiFengDZ") on.letCounter(false);
       status(on.d, 0, 1, 20);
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

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> harm({
    {45,
     [](Hit on) {
       if (roll() >= 50) status(on.d, 1, 2, 100);
       on.extra(number(on.a._state[1] * on.a.LV) * 0.8f + 15);
     }},
    {46,
     [](Hit on) {
       status(on.d, 2, 3, 100);
       on.extra(burns(on.d));
     }},
    {47,
     [](Hit on) {
       status(on.d, 5, rng().below(3, 5), 100);
       on.extra(burns(on.d));
     }},
    {66,
     [](Hit on) {
       status(on.d, 2, 2, 100);
       on.extra(std::min(attack(on.a), number(on.d._state[2]) / 100 * fullHealth(on.d)));
       word(on.d, 164);
       if (on.shot.MingZhongShuLiang == 1) layFire(on);
     }},
    {86,
     [](Hit on) {
       if (roll() > 79) on.d._state[0] += 2;
       if (on.d.has(0)) on.addTrue(partOf(on.a.INT, 0.2f));
     }},
    {88, [](Hit on) { status(on.a, 0, 2, 12); }},
    {98, inflict<2, 15>},
    {99, inflict<1, 10>},
    {100, inflict<0, 10>},
    {114, inflict<4, 50>},
    {121,
     [](Hit on) {
       if (!on.physical() || roll() < 50) return;
       on.d._state[32] += 2;
       word(on.d, 95);
     }},
    {129, inflict<3, 15>},
    {130, inflict<5, 15>},
    {131, inflict<21, 15>},
    {133, inflict<32, 15>},
    {134, inflict<4, 15>},
    {136, inflict<24, 15>},
    {137, inflict<19, 15>},
    {172,
     [](Hit on) {
       status(on.d, 24, 2, 30);
       if (on.d.has(24)) on.rate += 0.2f;
     }},
    {173,
     [](Hit on) {
       status(on.d, 3, 2, 70);
       if (on.d.has(3)) on.extra(attack(on.a) * 0.3f);
     }},
    {182,
     [](Hit on) {
       status(on.d, 3, 2);
       const int poison = whole(number(on.d._state[3]) * 0.005f * fullHealth(on.d) + number(on.d.LV * 5));
       on.extra(std::min(attack(on.a), 2 * number(poison)));
     }},
    {201,
     [](Hit on) {
       if (!on.d.ShiFouWeiQiXie) on.push(on.event.critical ? 2 : 1);
     }},
    {203,
     [](Hit on) {
       status(on.d, 2, on.a._state[2]);
       on.extra(health(on.a) * 0.1f);
     }},
    {211,
     [](Hit on) {
       if (on.skillType() != "火器") return;
       status(on.d, 2, 2, 100);
       on.extra(burns(on.d));
       layFire(on);
     }},
    {238,
     [](Hit on) {
       ++on.d._state[28];
       on.extra(number(on.d._state[28]) * 0.08f * attack(on.a));
     }},
    {311, inflict<1, 20>},
    {321, inflict<5, 50>},
});

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> gains({
    {40,
     [](Hit on) {
       if (on.first() && growUpTo(99, on.a, weapon, "ATK", 1)) word(on.a, 19);
     }},
    {120,
     [](Hit on) {
       if (!on.shot.Noumenon) return;
       const int drawn = partOf(on.d.health().CurrentMp, 0.15f);
       mana(on.a, drawn);
       mana(on.d, -drawn);
     }},
    {122,
     [](Hit on) {
       const PlayerHealth& body = on.a.health();
       mana(on.a, on.event.critical ? partOf(body.MaxMp - body.CurrentMp, 0.1f) : partOf(missingHealth(on.a), 0.15f));
     }},
    {132,
     [](Hit on) {
       if (roll() >= 85) guard(on);
     }},
    {135, [](Hit on) { status(on.a, 11, 2, 15); }},
    {169,
     [](Hit on) {
       if (on.first() && growUpTo(999, on.a, armour, "HP", 3)) word(on.a, 107);
     }},
    {177,
     [](Hit on) {
       if (on.a.ShangHaiZengJiaLv < 1) changeDamage(on.a, 0.1f);
     }},
    {191,
     [](Hit on) {
       if (!on.magic()) return;
       on.shot._absorptionProbability += 0.35f;
       status(on.d, 4, 2, 20);
     }},
    {195,
     [](Hit on) {
       if (on.d.ShangHaiZengJiaLv >= 1.01f) {
         changeDamage(on.a, 0.01f);
         changeDamage(on.d, -0.01f);
       }
       word(on.a, 128);
     }},
    {196,
     [](Hit on) {
       if (roll() < 31) return;
       status(on.d, 21, 2);
       heal(on.a, partOf(on.d.health().CurrentHp, 0.1f));
       mana(on.a, partOf(on.d.health().CurrentMp, 0.1f));
     }},
    {198,
     [](Hit on) {
       const int drawn = on.a.LV * 2 + 5;
       on.d.health().raiseMaxHp(-drawn);
       on.a.health().raiseMaxHp(drawn);
       heal(on.a, drawn);
     }},
    {200,
     [](Hit on) {
       if (!on.first()) return;
       on.d.health().raiseMaxMp(-5);
       on.a.health().raiseMaxMp(5);
       mana(on.a, 5);
     }},
    {281,
     [](Hit on) {
       heal(on.a, partOf(on.a.health().MaxHp, 0.1f));
       mana(on.a, partOf(on.a.health().MaxMp, 0.1f));
       for (int blow = 0; blow < 2 && on.a.Weapontag == "QingLongQiangDZ"; ++blow) on.extra(on.d, on.a.ATK - on.d.DEF);
     }},
    {303, [](Hit on) { steal(on); }},
    {308, [](Hit on) { mana(on.a, partOf(on.shot.Scope, 0.03f)); }},
});

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> anotherGo({
    {28,
     [](Hit on) {
       if (on.cooldown() > 5 || roll() < 51) return;
       on.cooldown() = 0;
       word(on.a, 43);
     }},
    {60,
     [](Hit on) {
       moveAgain(on.a, on.a.ChuShi_Locomoyivity + 2);
       word(on.a, 52);
     }},
    {101,
     [](Hit on) {
       if (roll() >= 90) moveOn(on.a, on.a.ChuShi_Locomoyivity / 2);
     }},
    {116, [](Hit on) { moveOn(on.a, 3); }},
    {181,
     [](Hit on) {
       if (on.event.critical && on.shot.GJNumber <= 0) actOn(on.a);
     }},
    {237, [](Hit on) { keepBasicAttack(on); }},
    {242, [](Hit on) { keepBasicAttack(on); }},
    {254,
     [](Hit on) {
       on.rate += number(on.a.YiDongJuLi) * 0.1f;
       if (on.a.Bodytag != "QingLongZhanPaoDZ" || on.a.XingDongCiShu <= 0) return;
       actOn(on.a);
       on.a.IsMove = true;
       on.a.XingDongGengXinShow();
     }},
    {274,
     [](Hit on) {
       on.extra(std::min(mind(on.a), fullHealth(on.d) * 0.05f));
       if (on.a.INT - on.d.INT <= 9) return;
       again(on.a);
       hasten(on);
     }},
    {280,
     [](Hit on) {
       on.extra(mind(on.a) * 1.5f);
       again(on.a);
       for (int slot = 0; slot < 12; ++slot) on.a.JINengCDBianHua(slot, 99);
       grow(on.a, accessory, 6, {"ATK", "INT"});
       word(on.a, 73);
     }},
    {297, [](Hit on) { hasten(on); }},
    {298, [](Hit on) { hasten(on); }},
    {299, [](Hit on) { hasten(on); }},
    {300, [](Hit on) { hasten(on); }},
});

}  // namespace
