// Effects that hurt more than the hit itself.
#include <algorithm>

#include "combat/field/lasting.h"
#include "combat/field/small_effects.h"
#include "combat/skill/effects/effects.h"

using namespace verbs;
using namespace effects;

namespace {

float strength(const VariableController& unit, float perLevel, float base) {
  return (static_cast<float>(unit.LV) * perLevel + base) * static_cast<float>(unit.WuLi);
}
float missing(const VariableController& unit) { return static_cast<float>(missingHealth(unit)); }
bool killed(const Cast& on) { return on.target.fallen(); }
float number(int value) { return static_cast<float>(value); }

const Effects damageRows({
    {"狂龙出海",
     [](Cast& on) {
       status(on.target, Status::stunned, 2, 20);
       if (on.target.has(Status::stunned)) extra(on, number(on.caster.ATK) * 0.1f);
     }},
    {"毒蜇",
     [](Cast& on) {
       status(on.target, Status::poisoned, 5);
       on.shot.FuJiaShangHai(on.caster, partOf(on.caster.health().CurrentHp, 0.5f));  // the sting costs the insect
     }},
    {"耀变突刺",
     [](Cast& on) {
       extra(on, pastArmour(on.target,
                            number(on.caster.ATK) * 0.2f + strength(on.caster, 0.12f, 1.5f) - number(on.target.DEF)));
     }},
    {"四方斩",
     [](Cast& on) {
       extra(on, pastArmour(on.target,
                            number(on.caster.ATK) * 0.2f + strength(on.caster, 0.1f, 1.1f) - number(on.target.DEF)));
     }},
    {"星爆气流斩",
     [](Cast& on) {
       status(on.target, Status::afraid, 2, 25);
       extra(on, number(on.caster.ATK) * 0.1f + strength(on.caster, 0.05f, 0.8f));
     }},
    {"日蚀", [](Cast& on) { extra(on, strength(on.caster, 0.05f, 0.5f) + number(on.target.health().MaxHp) * 0.02f); }},
    {"追月连弩",
     [](Cast& on) {
       if (on.target.has(Status::cursed))
         extra(on, number(on.target.health().MaxHp) * 0.01f * number(on.target._state[Status::cursed]));
     }},
    {"审判之锤",
     [](Cast& on) {
       status(on.target, Status::stunned, 2, 20);
       extra(on, missing(on.caster) * 0.3f);
     }},
    {"追风落势箭",
     [](Cast& on) {
       extra(on, std::min(number(on.caster.ATK) * 3, number(partOf(on.target.health().CurrentHp, 0.1f))));
     }},
    {"舍命一击",  // whoever stakes its life on a blow bears a part of it
     [](Cast& on) { on.shot.FuJiaShangHai(on.caster, partOf(on.shot.CurrentScope, rng().between(0.5f, 0.8f))); }},
    {"烈焰拔刀斩", [](Cast& on) { extra(on, number(on.caster.ATK) * 0.4f); }},
    {.name = "暗月邪光斩",
     .strikes = [](Cast& on) {
       extra(on, pastWard(on.target, number(on.caster.INT) * 1.2f));
       status(on.target, Status::stunned, 2, 15);
     },
     .aims = [](Cast& on) { on.critical = false; }},
    {.name = "电龙飞枪", .aims = [](Cast& on) {
       if (on.target.DEF < on.target.MAC) on.shot.ScopeKind = DamageKind::physical;
       status(on.target, Status::stunned, 2, 30);
     }},
    {.name = "秘境之触", .aims = [](Cast& on) {
       status(on.caster, Status::bleeding, 3);
       on.shot.ShangHaiZengJiaLv -= 0.1f * number(on.shot.MingZhongShuLiang);
       if (on.target.has(Status::charmed)) {
         on.shot.FuJiaShangHai(on.target, partOf(on.caster.ATK, 0.3f));
         if (roll() < 8 * on.target._state[Status::charmed] && !on.target.health()._ifBoss) {
           word(on.target, Word::suddenDeath);
           on.shot.FuJiaShangHai(on.target, on.target.health().MaxHp);
         }
       }
       const int wound = rng().below(whole(on.shot.Scope * 0.1), whole(on.shot.Scope * 0.2));
       const Vec2 place = on.shot.MuBiaoCollider->object().worldPlace();
       lasting::lay(battlefield().jiNengGuanLi.lasting(Laid::vines), place, {}, 3, wound);
     }},
    {.name = "火力压制", .aims = [](Cast& on) {
       on.shot.ShangHaiZengJiaLv += rng().between(-0.7f, 0.0f);
       if (on.shot.MingZhongShuLiang <= 2) return;
       status(on.target, Status::stunned, 2, 20);
       status(on.target, Status::afraid, 2, 20);
     }},
    {"火焰连珠",
     [](Cast& on) {
       if (roll() > 50) {
         status(on.target, Status::burning, 2, 100);
         word(on.target, Word::burning);
       }
       if (on.target.has(Status::burning)) extra(on, number(on.caster.INT) * 0.2f);
     }},
    {"腾雷天灭",
     [](Cast& on) {
       if (on.target.has(Status::rooted) || on.target.has(Status::poisoned)) extra(on, number(on.caster.INT) * 0.9f);
     }},
    {"巧克力炸弹",
     [](Cast& on) {
       const int hits = on.shot.MingZhongShuLiang;
       const bool sweet = on.target.has(Status::charmed) || on.shot.charmed > 0;
       extra(on, number(hits * partOf(on.caster.ATK, sweet ? 0.5f : 0.2f)));
       heal(on.caster, hits * partOf(on.caster.INT, 0.2f));
     }},
    {"要你命3000",
     [](Cast& on) {
       join(on);
       on.shot.CurrentScope =
           whole(std::min(number(partOf(on.target.health().MaxHp, 0.1f)), number(on.caster.ATK) * 3));
       extra(on, number(on.shot.CurrentScope));
     }},
    {"忍杀",
     [](Cast& on) {
       leap(on);
       const PlayerHealth& body = on.target.health();
       if (!body._ifBoss && ratio(body.CurrentHp, body.MaxHp) <= 0.25f) extra(on, number(body.MaxHp));
     }},
    {"忍杀.灭",
     [](Cast& on) {
       if (on.shot.leads()) grid::put(on.caster, on.caster._CurrrentDianJi);
       const PlayerHealth& body = on.target.health();
       if (number(body.CurrentHp) <= number(body.MaxHp) * 0.5f) extra(on, number(on.caster.ATK) * 0.5f);
     }},
    {"断魂斩杀",
     [](Cast& on) {
       if (killed(on)) {
         if (setCooldown(on.caster, 182, 0)) word(on.caster, Word::blinkReady);
         on.caster.IsFire = true;
         return;
       }
       if (on.target.health().CurrentHp < on.target.health().MaxHp) on.shot.CurrentScope = partOf(on.target.ATK, 0.3f);
       extra(on, number(on.shot.CurrentScope));
     }},
    {"鬼斩",
     [](Cast& on) {
       pushAway(on);
       const int drawn = whole(missing(on.target) * 0.3f);
       if (drawn <= 0) return;
       heal(on.caster, drawn);
       extra(on, number(drawn));
     }},
    {"混沌分身斩",
     [](Cast& on) {
       join(on);
       for (int image = 0; image < on.shot.images; ++image)
         extra(on, pastArmour(on.target, number(on.caster.ATK - on.target.DEF)) * 0.6f);
     }},
    {"绝对领域",
     [](Cast& on) {
       each(opposing(on), [&on](VariableController& foe) {
         const float way = distance(on.caster.place(), foe.place());
         on.shot.CurrentScope = whole((way * 0.0008f + 0.35f) * number(on.caster.INT));
         on.shot.FuJiaShangHai(foe, on.shot.CurrentScope);
       });
     }},
    {"旋舞连击",
     [](Cast& on) {
       each(opposing(on), [&on](VariableController& foe) {
         on.shot.FuJiaShangHai(foe, whole(pastWard(foe, number(on.caster.INT) * 0.5f)));
       });
     }},
    {"领域控制",
     [](Cast& on) {
       each(opposing(on), [&on](VariableController& foe) {
         on.shot.FuJiaShangHai(foe, whole(pastArmour(foe, number(on.caster.ATK) * 0.5f)));
         status(foe, Status::stunned, 2, 100);
       });
     }},
    {"裁决",
     [](Cast& on) {
       int struck = 0;
       each(findAll<VariableController>(), [&](VariableController& unit) {
         if (!unit.has(Status::judged)) return;
         on.shot.FuJiaShangHai(unit, whole(pastWard(unit, number(on.caster.INT) * 1.2f)));
         status(unit, Status::judged, -1);
         status(unit, Status::rooted, 2, 50);
         ++struck;
       });
       if (struck > 2) actFreely(on.caster);
     }},
    {"审判",
     [](Cast& on) {
       if (on.target.has(Status::judged))
         extra(on,
               pastWard(on.target, (number(on.target._state[Status::judged]) * 0.1f + 0.3f) * number(on.caster.INT)));
       status(on.target, Status::judged, 5);
     }},
    {"制裁之盾",
     [](Cast& on) {
       near(battlefield().roles(on.shot.P == 1), on.target.place(), 200,
            [&on](VariableController& unit) { heal(unit, on.caster.INT); });
       extra(on, pastWard(on.target, number(on.caster.INT) * 0.5f));
     }},
    {"团队守护",
     [](Cast& on) {
       const int lent = partOf(on.caster.health().MaxHp, 0.3f);
       each(own(on), [&](VariableController& unit) {
         if (&unit == &on.target) return;
         const int shieldNow = unit.health().HuDun;
         const int points = lent + shieldNow < partOf(unit.health().MaxHp, 0.3f) ? lent : lent - shieldNow;
         if (points <= 0) return;
         shield(unit, points);
         word(unit, Word::shieldUp);
       });
       extra(on, number(on.target.health().MaxHp) * 0.6f);
       status(on.target, Status::rooted, 2);
     }},
    {"血魔转换",
     [](Cast& on) {
       mana(on.target, partOf(on.caster.ZhiLi, 1.2f));
       on.shot.FuJiaShangHai(on.caster, partOf(on.caster.MHP, 0.18f));
     }},
    {"冥想",
     [](Cast& on) {
       PlayerHealth& body = on.target.health();
       extra(on, number(body.MaxHp) * rng().between(0.1f, 0.3f));
       const int gained = partOf(on.target.ZhiLi, rng().between(0.1f, 0.3f));
       body.CurrentZhanShuDian = std::min(on.target.ZhiLi, body.CurrentZhanShuDian + gained);
     }},
    {"冰风斩",
     [](Cast& on) {
       PlayerHealth& body = on.caster.health();
       hurt(on.caster, partOf(body.CurrentHp, 0.2f), shown::shared);
       body.HuDun = std::min(body.MaxHp, saturatingAdd(body.HuDun, partOf(body.MaxHp, 0.2f)));
       status(on.caster, Status::shielded, 0, 100);
       word(on.caster, Word::shieldUp);
     }},
    {"元素奥义之箭",
     [](Cast& on) {
       if (!on.shot.BaoZhaObject) return;
       const Vec2 place = on.shot.object().worldPlace();
       BaoZhaHit::explode(on.shot.BaoZhaObject, place, partOf(on.caster.INT, 0.35f), on.caster.object());
     }},
    {"顺劈斩",
     [](Cast& on) { on.shot.Scope = whole((number(on.shot.MingZhongShuLiang) * 0.4f + 1) * number(on.shot.Scope)); }},
});

}  // namespace
