// Equipment traits by which a hit harms its target for longer, or brings its bearer something.
#include "combat/field/lasting.h"
#include "combat/triggers/hit.h"

using namespace verbs;
using namespace rules;

namespace {

// A status that the target may catch.
template <Status::Id id, int chance>
void inflict(CombatEvent& on) {
  status(*on.target, id, 2, chance);
}

float burns(const Unit& unit) { return number(unit.LV * unit._state[Status::burning]) * 1.57f + 30; }
void layFire(const Hit& on) {
  lasting::lay(battlefield().jiNengGuanLi.lasting(Laid::flames), on.d.place(), nullptr, 3,
               rng().below(whole(on.shot.Scope * 0.1), whole(on.shot.Scope * 0.2)));
}

void learnMagic(const Hit& on) {
  if (growUpTo(99, on.a, weapon, "INT", 1)) word(on.a, Word::attributesUp);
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

void steal(const Hit& on) {  // 偷取
  learnMagic(on);
  if (on.shot.GJNumber > 0) return;
  const auto part = [](int value) { return partOf(value, 0.01f); };
  const auto loot = [&part](int value) { return part(value) < 2 ? 1 : part(value); };
  PlayerHealth& body = on.d.health();
  for (const auto& [code, value] :
       {std::pair<std::string_view, int>{"ATK", on.d.ATK}, {"INT", on.d.INT}, {"DEF", on.d.DEF}, {"MAC", on.d.MAC}})
    grow(on.a, accessory, code, loot(value));
  grow(on.a, accessory, "HP", part(body.MaxHp));
  grow(on.a, accessory, "MP", part(body.MaxMp));
  word(on.a, Word::attributesUp);
  gain(on.d, {.ATK = -part(on.d.ATK),
              .INT = -part(on.d.INT),
              .DEF = -part(on.d.DEF),
              .MAC = -part(on.d.MAC),
              .MaxHp = -part(body.MaxHp),
              .MaxMp = -part(body.MaxMp)});
  word(on.d, Word::attributesDown);
}

// It acts and moves once more.
void again(Unit& unit) {
  if (actOn(unit)) unit.IsMove = true;
}
void hasten(const Hit& on) {  // the skill that it uses comes back earlier
  if (on.cooldown() >= 2) on.a.JINengCDBianHua(on.a.CurrenSkill, 1);
}

void keepBasicAttack(const Hit& on) {  // 灵刃: the first skill can be used again and again
  if (on.shot.JueSeJiNeng != on.a.SkillTag[0]) return;
  if (on.a.XingDongCiShu > 1) --on.a.XingDongCiShu;
  on.a.SkillCD[0] = 0;
  word(on.d, Word::skillReady);
}

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> harm({
    {45, "冰冻",
     [](Hit on) {
       if (roll() >= 50) status(on.d, Status::frozen, 2, 100);
       on.extra(number(on.a._state[Status::frozen] * on.a.LV) * 0.8f + 15);
     }},
    {46, "点燃",
     [](Hit on) {
       status(on.d, Status::burning, 3, 100);
       on.extra(burns(on.d));
     }},
    {47, "致残",
     [](Hit on) {
       status(on.d, Status::bleeding, rng().below(3, 5), 100);
       on.extra(burns(on.d));
     }},
    {66, "烈火",
     [](Hit on) {
       status(on.d, Status::burning, 2, 100);
       on.extra(std::min(attack(on.a), number(on.d._state[Status::burning]) / 100 * fullHealth(on.d)));
       word(on.d, Word::blaze);
       if (on.shot.MingZhongShuLiang == 1) layFire(on);
     }},
    {86, "灵魂攻击",
     [](Hit on) {
       if (roll() > 79) on.d._state[Status::stunned] += 2;
       if (on.d.has(Status::stunned)) on.addTrue(partOf(on.a.INT, 0.2f));
     }},
    {88, "混沌之力", [](Hit on) { status(on.a, Status::stunned, 2, 12); }},
    {98, "炎属性", inflict<Status::burning, 10>},
    {99, "冰属性", inflict<Status::frozen, 10>},
    {100, "雷属性", inflict<Status::stunned, 10>},
    {114, "永夜守护", inflict<Status::rooted, 50>},
    {121, "感电",
     [](Hit on) {
       if (!on.physical() || roll() < 50) return;
       on.d._state[Status::shocked] += 2;
       word(on.d, Word::shocked);
     }},
    {129, "毒属性", inflict<Status::poisoned, 15>},
    {130, "利刃", inflict<Status::bleeding, 15>},
    {131, "诅咒", inflict<Status::cursed, 15>},
    {133, "电属性", inflict<Status::shocked, 15>},
    {134, "禁锢", inflict<Status::rooted, 15>},
    {136, "惑心", inflict<Status::charmed, 15>},
    {137, "慑魄", inflict<Status::afraid, 15>},
    {172, "蛊惑",
     [](Hit on) {
       status(on.d, Status::charmed, 2, 30);
       if (on.d.has(Status::charmed)) on.rate += 0.2f;
     }},
    {173, "毒刃",
     [](Hit on) {
       status(on.d, Status::poisoned, 2, 70);
       if (on.d.has(Status::poisoned)) on.extra(attack(on.a) * 0.3f);
     }},
    {182, "猛毒",
     [](Hit on) {
       status(on.d, Status::poisoned, 2);
       const int poison =
           whole(number(on.d._state[Status::poisoned]) * 0.005f * fullHealth(on.d) + number(on.d.LV * 5));
       on.extra(std::min(attack(on.a), 2 * number(poison)));
     }},
    {201, "破山",
     [](Hit on) {
       if (!on.d.ShiFouWeiQiXie) on.push(on.event.critical ? 2 : 1);
     }},
    {203, "灼烧之盾",
     [](Hit on) {
       status(on.d, Status::burning, on.a._state[Status::burning]);
       on.extra(health(on.a) * 0.1f);
     }},
    {211, "点燃",
     [](Hit on) {
       if (on.skillType() != "火器") return;
       status(on.d, Status::burning, 2, 100);
       on.extra(burns(on.d));
       layFire(on);
     }},
    {238, "真武",
     [](Hit on) {
       ++on.d._state[Status::weakened];
       on.extra(number(on.d._state[Status::weakened]) * 0.08f * attack(on.a));
     }},
    {311, "冰蔷薇之殇", inflict<Status::frozen, 20>},
    {321, "奇迹见证者", inflict<Status::bleeding, 50>},
});

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> gains({
    {40, "激昂",
     [](Hit on) {
       if (on.first() && growUpTo(99, on.a, weapon, "ATK", 1)) word(on.a, Word::attackUp);
     }},
    {120, "夺飱",
     [](Hit on) {
       if (!on.leads()) return;
       const int drawn = partOf(on.d.health().CurrentMp, 0.15f);
       mana(on.a, drawn);
       mana(on.d, -drawn);
     }},
    {122, "流转",
     [](Hit on) {
       const PlayerHealth& body = on.a.health();
       mana(on.a, on.event.critical ? partOf(body.MaxMp - body.CurrentMp, 0.1f) : partOf(missingHealth(on.a), 0.15f));
     }},
    {132, "护盾",
     [](Hit on) {
       if (roll() >= 85) guard(on);
     }},
    {135, "治疗",
     [](Hit on) {
       if (chance(15)) status(on.a, Status::recovering, 2);
     }},
    {169, "盛宴",
     [](Hit on) {
       if (on.first() && growUpTo(999, on.a, armour, "HP", 3)) word(on.a, Word::feast);
     }},
    {177, "极刃",
     [](Hit on) {
       if (on.a.ShangHaiZengJiaLv < 1) changeDamage(on.a, 0.1f);
     }},
    {191, "吸魂",
     [](Hit on) {
       if (!on.magic()) return;
       on.shot._absorptionProbability += 0.35f;
       status(on.d, Status::rooted, 2, 20);
     }},
    {195, "力量吸收",
     [](Hit on) {
       if (on.d.ShangHaiZengJiaLv >= 1.01f) {
         changeDamage(on.a, 0.01f);
         changeDamage(on.d, -0.01f);
       }
       word(on.a, Word::strengthDrained);
     }},
    {196, "诅咒之力",
     [](Hit on) {
       if (roll() < 31) return;
       status(on.d, Status::cursed, 2);
       heal(on.a, partOf(on.d.health().CurrentHp, 0.1f));
       mana(on.a, partOf(on.d.health().CurrentMp, 0.1f));
     }},
    {198, "生命汲取",
     [](Hit on) {
       const int drawn = on.a.LV * 2 + 5;
       gain(on.d, {.MaxHp = -drawn});
       gain(on.a, {.MaxHp = drawn});
       heal(on.a, drawn);
     }},
    {200, "法力汲取",
     [](Hit on) {
       if (!on.first()) return;
       gain(on.d, {.MaxMp = -5});
       gain(on.a, {.MaxMp = 5});
       mana(on.a, 5);
     }},
    {272, "(定制)风兴",
     [](Hit on) {
       learnMagic(on);
       if (on.magic() && on.a.Accessoriestag == "BaiHuPiFengDZ") on.shot.BiZhong = true;
     }},
    {281, "(定制)限制器",
     [](Hit on) {
       heal(on.a, partOf(on.a.health().MaxHp, 0.1f));
       mana(on.a, partOf(on.a.health().MaxMp, 0.1f));
       for (int blow = 0; blow < 2 && on.a.wields("QingLongQiangDZ"); ++blow) on.extra(on.d, on.a.ATK - on.d.DEF);
     }},
    {303, "(定制)偷取", [](Hit on) { steal(on); }},
    {308, "(定制)尚方", [](Hit on) { mana(on.a, partOf(on.shot.Scope, 0.03f)); }},
});

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> anotherGo({
    {28, "冷静",
     [](Hit on) {
       if (on.cooldown() > 5 || roll() < 51) return;
       on.cooldown() = 0;
       word(on.a, Word::calm);
     }},
    {60, "凌波",
     [](Hit on) {
       moveAgain(on.a, on.a.ChuShi_Locomoyivity + 2);
       word(on.a, Word::lightFeet);
     }},
    {101, "风属性",
     [](Hit on) {
       if (roll() >= 90) moveOn(on.a, on.a.ChuShi_Locomoyivity / 2);
     }},
    {116, "行者", [](Hit on) { moveOn(on.a, 3); }},
    {181, "一闪",
     [](Hit on) {
       if (on.event.critical && on.shot.GJNumber <= 0) actOn(on.a);
     }},
    {237, "(定制)灵刃", [](Hit on) { keepBasicAttack(on); }},
    {242, "(定制)噬魂", [](Hit on) { keepBasicAttack(on); }},
    {254, "(定制)日行千里",
     [](Hit on) {
       on.rate += number(on.a.YiDongJuLi) * 0.1f;
       if (on.a.Bodytag != "QingLongZhanPaoDZ" || on.a.XingDongCiShu <= 0) return;
       actOn(on.a);
       on.a.IsMove = true;
     }},
    {274, "(定制)白虎之魂",
     [](Hit on) {
       on.extra(std::min(mind(on.a), fullHealth(on.d) * 0.05f));
       if (on.a.INT - on.d.INT <= 9) return;
       again(on.a);
       hasten(on);
     }},
    {280, "(定制)功能",
     [](Hit on) {
       on.extra(mind(on.a) * 1.5f);
       again(on.a);
       for (int slot = 0; slot < on.a.bondSlot; ++slot) on.a.JINengCDBianHua(slot, 99);
       grow(on.a, accessory, 6, {"ATK", "INT"});
       word(on.a, Word::attributesUp);
     }},
    {297, "2024端午.水果粽", [](Hit on) { hasten(on); }},
    {298, "2024端午.香菇粽", [](Hit on) { hasten(on); }},
    {299, "2024端午.红枣粽", [](Hit on) { hasten(on); }},
    {300, "2024端午.肉粽", [](Hit on) { hasten(on); }},
});

}  // namespace
