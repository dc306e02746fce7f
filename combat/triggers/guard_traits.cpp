// Equipment traits of a unit that is struck.
#include "combat/triggers/hit.h"

using namespace verbs;
using namespace rules;

namespace {

void mend(Unit& unit) { heal(unit, partOf(missingHealth(unit), 0.1f)); }
void against(const Hit& on, std::string_view weaponType) {
  if (on.a.WuQiLeiXing == weaponType) on.rate -= 0.35f;
}
// All that came along with the hit so far.
float companions(const Hit& on) {
  return number(on.shot.AdditionalMagicScope) + number(on.shot.AdditionalPhysicalScope) +
         number(on.shot.AdditionalRealScope);
}

void overawe(const Hit& on) {  // 武力压制
  const int ahead = on.d.WuLi - on.a.WuLi;
  if (on.physical()) on.rate -= ahead > 0 ? std::min(number(ahead) / 100, 0.5f) : 0.1f;
}

void mirrorCharm(const Hit& on) {  // 护镜
  if (roll() < 50) return;
  const bool low = fullHealth(on.d) * 0.3f >= health(on.d);
  if (on.physical()) on.rate -= low ? 0.3f : 0.2f;
  if (on.magic()) on.rate -= low ? 0.15f : 0.1f;
  word(on.d, Word::lessDamage);
}

void lendStrength(const Hit& on) {  // 力量汲取
  if (!on.first()) return;
  const int lent = on.a.LV / 2 + 1;
  changeStrength(on.d, -lent, -lent);
  changeStrength(on.a, lent, lent);
}

void burningShield(const Hit& on) {  // 灼烧之盾
  if (on.shot._state == "冰冻") {
    on.shot._state.clear();
    word(on.d, Word::evaporated);
  }
  if (SkillRecord(on.shot.JueSeJiNeng).text("DAMAGEATTRIBUTES") == "冰") on.dodge(Word::unharmed);
}

void demonBlade(const Hit& on) {  // 魔剑: what flies is cut down before it does any harm
  if (on.kind == DamageKind::real) on.shot.ShanBi = true;
  if (!on.flies()) return;
  word(on.d, Word::intercepted);
  on.shot.ShanBi = false;
  on.shot.intercepted = true;
  destroy(on.shot.object());
}

const TriggerRows<Occasion::hit, Kind::trait, Holder::target> guards({
    {32, "克枪剑", [](Hit on) { against(on, "枪"); }},
    {33, "克剑斧", [](Hit on) { against(on, "剑"); }},
    {34, "克斧枪", [](Hit on) { against(on, "斧"); }},
    {51, "天使祝福",
     [](Hit on) {
       int& magic = on.shot.AdditionalMagicScope;
       if (roll() < 51 || (!on.magic() && magic < 1)) return;
       magic = 0;
       word(on.d, Word::immune);
     }},
    {54, "护心",
     [](Hit on) {
       if (on.physical()) on.rate -= 0.15f;
       if (on.event.critical) on.rate -= 0.5f;
     }},
    {61, "王之守护",
     [](Hit on) {
       if (roll() < 50) return;
       on.rate -= on.physical() ? 0.5f : on.magic() ? 0.3f : 0;
       word(on.d, Word::kingsGuard);
     }},
    {74, "炎甲",
     [](Hit on) {
       if (on.shot._state != "灼烧") return;
       on.shot._state.clear();
       setStatus(on.d, Status::burning, 0);
     }},
    {77, "武力压制", [](Hit on) { overawe(on); }},
    {87, "秘术.法盾",
     [](Hit on) {
       if (!on.magic() || roll() <= 49) return;
       on.rate -= 0.5f;
       if (roll() > 49) mend(on.d);
     }},
    {115, "护镜", [](Hit on) { mirrorCharm(on); }},
    {128, "土行",
     [](Hit on) {
       if (roll() >= 85) on.rate -= 0.3f;
     }},
    {179, "异魔",
     [](Hit on) {
       if (on.d.health().CurrentMp < 10) return;
       mana(on.d, -rng().below(10, 20));
       on.rate -= rng().between(0.1f, 0.35f);
     }},
    {203, "灼烧之盾", [](Hit on) { burningShield(on); }},
    {208, "共轭双生",
     [](Hit on) {
       on.rate += rng().between(-0.5f, 0.5f);
       mana(on.d, -rng().below(10, 35));
     }},
    {239, "百炼",
     [](Hit on) {
       if (!on.physical() || roll() < 50) return;
       on.rate -= 0.3f;
       mend(on.d);
     }},
    {255, "(定制)三千门徒",
     [](Hit on) {
       if (on.d.health().HuDun <= 0) return;
       if (on.kind == DamageKind::real) on.shot.ShanBi = true;
       on.shot._state.clear();
     }},
    {266, "(定制)魔剑", [](Hit on) { demonBlade(on); }},
});

const TriggerRows<Occasion::hit, Kind::trait, Holder::target> evasion({
    {36, "虚影",
     [](Hit on) {
       if (on.physical() && roll() >= 70) on.dodge();
     }},
    {75, "幻影",
     [](Hit on) {
       if (roll() >= 70) on.dodge();
     }},
    {78, "镜甲",
     [](Hit on) {
       if (roll() > 79) on.dodge();
       if (on.physical()) status(on.a, Status::stunned, 2, 30);
     }},
    {165, "护身魔咒", [](Hit on) { stagger(on.d); }},
});

const TriggerRows<Occasion::hit, Kind::trait, Holder::target> answers({
    {57, "魅影",
     [](Hit on) {
       if (roll() < 70 || on.a.health()._ifBoss) return;
       on.rate -= 0.5f;
       status(on.a, Status::stunned, 2, 100);
       word(on.d, Word::phantom);
     }},
    {59, "冰甲",
     [](Hit on) {
       if (roll() < 50) return;
       status(on.a, Status::frozen, 2, 100);
       on.backAt(number(on.a.LV * on.a._state[Status::frozen]) * 0.8f + 15);
     }},
    {70, "反射",
     [](Hit on) {
       on.backAt(companions(on) * 0.5f);
       word(on.d, Word::reflected);
     }},
    {177, "极刃",
     [](Hit on) {
       if (on.a.ShangHaiZengJiaLv > 0) changeDamage(on.a, -0.05f);
     }},
    {304, "(定制)弑魂-甲", [](Hit on) { on.letCounter(true); }},
    {307, "(定制)混沌之力", [](Hit on) { on.letCounter(true); }},
    {319, "(定制)神秘力量", [](Hit on) { hurt(on.a, on.d.ATK, shown::shared); }},
});

const TriggerRows<Occasion::hit, Kind::trait, Holder::target> gains({
    {56, "龙鳞",
     [](Hit on) {
       if (roll() > 60 && on.d._state[Status::raging] <= 1) setStatus(on.d, Status::raging, 2);
     }},
    {126, "水行",
     [](Hit on) {
       if (roll() < 85) return;
       heal(on.d, partOf(on.shot.Scope, 0.3f));
       word(on.d, Word::recovered);
     }},
    {147, "归一",
     [](Hit on) {
       if (!on.leads() || on.d.ShangHaiZengJiaLv >= 2) return;
       changeDamage(on.d, 0.05f);
       word(on.d, Word::damageUp);
     }},
    {162, "长虹",
     [](Hit on) {
       if (on.magic()) mend(on.d);
     }},
    {166, "封印",
     [](Hit on) {
       gain(on.d, {.MaxHp = -whole(companions(on) * 0.1f)});
       word(on.d, Word::sealed);
     }},
    {171, "妖体",
     [](Hit on) {
       if (!on.magic()) return;
       heal(on.d, on.d.LV * 10 + 50);
       gain(on.d, {.damage = 0.01f});
       word(on.a, Word::damageUp);
     }},
    {199, "力量汲取", [](Hit on) { lendStrength(on); }},
    {241, "(定制)真神之力", [](Hit on) { feedOn(on); }},
    {242, "(定制)噬魂", [](Hit on) { feedOn(on); }},
});

}  // namespace
