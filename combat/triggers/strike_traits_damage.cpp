// Equipment traits that add damage of their own to the hits of their bearer.
#include "combat/triggers/hit.h"

using namespace verbs;
using namespace rules;

namespace {

// Another strike that comes from nobody, on the target's cell ...
void shock(const Hit& on, float part) {
  spawnStrike(battlefield().jiNengGuanLi.lasting(Laid::strike),
              {.at = on.d.place(), .power = whole(attack(on.a) * part), .kind = DamageKind::real, .by = &on.a});
}
// ... and a blow all around the attacker.
void sweep(const Hit& on, Laid::Id object, float power) {
  spawnStrike(battlefield().jiNengGuanLi.lasting(object),
              {.at = on.a.place(), .power = whole(power), .kind = DamageKind::physical, .by = &on.a, .caster = &on.a});
}

void breath(const Hit& on) {  // 气势: gathered by one blow, let go with the next
  bool& gathered = on.a.LinShiFuJiaZhuangTai[Flag::breathGathered];
  gathered = !gathered;
  if (gathered) return word(on.a, Word::breathGathered);
  on.extra(pastArmour(on.d, attack(on.a) * 1.8f));
  on.push();
}

void qilin(const Hit& on) {  // 麒麟之力
  if (on.a.WuLi < 95) return;
  status(on.d, Status::bleeding, 2, 50);
  status(on.d, Status::stunned, 2, 20);
  if (on.d.WuLi >= on.a.WuLi) return;
  on.push();
  on.extra(on.d, on.a.LV * 10 + 50);
}

void rapidFire(const Hit& on) {  // 速射
  if (on.skillType() != "火器" || !on.first()) return;
  word(on.d, Word::rapidFire);
  for (int shots = 0, all = 1; shots < all; all = rng().below(1, 3), ++shots)
    on.blow(pastArmour(on.d, attack(on.a) * 0.3f));
}

void moonlight(const Hit& on) {  // 月光之力.攻
  const int ahead = on.a.WuLi - on.d.WuLi;
  on.extra((number(ahead) * 0.05f + 0.5f) * attack(on.a) * (ahead >= 10 ? 3.0f : ahead >= 5 ? 1.5f : 1.0f));
}

// A blow that kills at once, if fortune and full health favour the attacker.
void azureDragon(const Hit& on, std::string_view blade, int withBlade) {
  if (roll() > (on.a.wields(blade) ? withBlade : 84) && unhurt(on.a)) on.blow(fullHealth(on.d));
}

const TriggerRows<Occasion::hit, Kind::trait, Holder::attacker> damage({
    {30, "附魔", [](Hit on) { on.extra((mind(on.a) - on.event.warding) * 0.5f); }},
    {38, "虎啸", [](Hit on) { shock(on, 0.18f); }},
    {42, "斩杀",
     [](Hit on) {
       if (on.d.health()._ifBoss || roll() < 51 || on.d.health().CurrentHp >= on.d.health().MaxHp) return;
       on.extra(on.d, on.d.health().MaxHp);
       word(on.d, Word::executed);
     }},
    {53, "流星",
     [](Hit on) {
       on.extra(pastWard(on.d, fullHealth(on.d) * 0.08f));
       if (on.shot.GJNumber < 1) word(on.d, Word::meteor);
     }},
    {62, "勇者之剑",
     [](Hit on) { on.extra(pastArmour(on.d, (number(on.a.LianJiCiShu) * 0.05f + 0.1f) * attack(on.a))); }},
    {89, "龙魂之枪",
     [](Hit on) {
       on.extra(pastArmour(on.d, fullHealth(on.d) * 0.08f));
       word(on.d, Word::dragonSoul);
     }},
    {110, "血魔之力",
     [](Hit on) {
       on.extra(std::min(attack(on.a), fullHealth(on.a) * 0.1f));
       word(on.a, Word::bloodDemon);
     }},
    {112, "极影", [](Hit on) { on.extra(pastArmour(on.d, attack(on.a) * 0.5f)); }},
    {148, "光之箭", [](Hit on) { on.addTrue(whole(attack(on.a) * 0.1f + mind(on.a) * 0.1f)); }},
    {150, "雷霆之力",
     [](Hit on) {
       if (roll() < 31) return;
       spawnStrike(201, {.at = on.d.place(),
                         .power = partOf(on.a.INT, 0.8f),
                         .kind = DamageKind::magic,
                         .by = &on.a,
                         .caster = &on.a});
     }},
    {167, "黑洞",
     [](Hit on) {
       if (health(on.d) < health(on.a)) on.extra(attack(on.a) * 0.15f + mind(on.a) * 0.1f);
     }},
    {174, "气势", [](Hit on) { breath(on); }},
    {178, "破阵",
     [](Hit on) {
       changeDamage(on.a, 0.01f);
       shock(on, 0.15f);
     }},
    {179, "异魔",
     [](Hit on) {
       on.extra(rng().between(0.2f, 0.6f) * (mind(on.a) - number(on.d.MAC)));
       mana(on.a, rng().below(10, 20));
     }},
    {184, "速射", [](Hit on) { rapidFire(on); }},
    {207, "麒麟之力", [](Hit on) { qilin(on); }},
    {245, "⭐动之以情⭐",
     [](Hit on) {
       on.extra(attack(on.a) * 0.5f);
       on.rate += number(on.a.YiDongJuLi) * 0.1f;
     }},
    {246, "⭐削之以理⭐",
     [](Hit on) {
       on.extra(mind(on.a) * 0.5f);
       on.rate += number(on.a.YiDongJuLi) * 0.1f;
     }},
    {252, "(定制)奋战攻击",
     [](Hit on) {
       sweep(on, on.a.Accessoriestag == "ChiTuDZ" ? Laid::fireSweep : Laid::sweep, attack(on.a) * 1.2f);
     }},
    {253, "(定制)青龙在天", [](Hit on) { azureDragon(on, "QingLongYanYueDaoDZ", 74); }},
    {257, "奋战攻击",
     [](Hit on) {
       const Laid::Id object = on.a.Accessoriestag == "ChiTu" ? Laid::sweep : Laid::strike;
       sweep(on, object, rng().between(0.1f, 0.2f) * attack(on.a));
     }},
    {258, "青龙在天", [](Hit on) { azureDragon(on, "QingLongYanYueDao", 89); }},
    {261, "动之以情",
     [](Hit on) {
       on.extra(attack(on.a) * 0.2f);
       word(on.a, Word::movedHearts);
     }},
    {262, "削之以理",
     [](Hit on) {
       on.extra(mind(on.a) * 0.2f);
       word(on.a, Word::soundReason);
     }},
    {265, "(定制)神剑", [](Hit on) { on.extra(attack(on.a) * 4.5f); }},
    {267, "(定制)乱舞",
     [](Hit on) {
       if (on.a.wields("GanJiangDZ") && on.a.wields("MoYeDZ"))
         on.extra(number(on.a.YiDongJuLi) * 0.2f * attack(on.a));
     }},
    {268, "(定制)月光之力.攻", [](Hit on) { moonlight(on); }},
    {269, "(定制)月光之力.守",
     [](Hit on) {
       if (roll() < 50) return;
       on.rate -= 0.5f;
       heal(on.d, partOf(on.d.health().MaxHp, 0.1f));
     }},
    {270, "(定制)月光之力.辅",
     [](Hit on) {
       const float part = health(on.d) * 0.2f;
       if (health(on.a) < health(on.d) && on.d.DEF < whole(part)) on.extra(part - number(on.d.DEF));
     }},
    {282, "(定制)收割", [](Hit on) { on.extra(on.d, on.a.ATK); }},
    {306, "(定制)弑魂-武", [](Hit on) { on.extra(mind(on.d) * 0.5f + attack(on.a)); }},
    {307, "(定制)混沌之力", [](Hit on) { on.extra(mind(on.d) * 0.5f + attack(on.a)); }},
    {309, "(定制)巴巴掌",
     [](Hit on) {
       on.blow(fullHealth(on.a) * 0.1f);
       grow(on.a, accessory, "HP", 150);
       word(on.a, Word::attributesUp);
     }},
    {322, "破片榴弹",
     [](Hit on) {
       if (on.first()) shock(on, 0.9f);
     }},
    {324, "连环屁",
     [](Hit on) { on.shot.wound(on.d, partOf(on.d.health().MaxHp, 0.1f), shown::extra, false); }},
});

}  // namespace
