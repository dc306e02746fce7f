// Effects that help: heals, shields, heart and further actions for friends.
#include <algorithm>

#include "combat/skill/effects/effects.h"

using namespace verbs;
using namespace effects;

namespace {

// A whole turn more, also for a unit that did not act yet, if effects may still let it.
void freshTurn(VariableController& unit) {
  if (unit.XingDongCiShu < 1) return;
  --unit.XingDongCiShu;
  ready(unit);
  word(unit, Word::actsAgain);
}

void purify(Cast& on) {
  const auto held = [&on] {
    return on.target.hasAny({Status::stunned, Status::frozen, Status::rooted, Status::charmed, Status::shocked});
  };
  const bool before = held();
  cleanse(on.target, 5);
  if (before && !held()) ready(on.target);
}

const Effects supportRows({
    {"再行动", [](Cast& on) { ready(on.target); }},
    {"以逸待劳",
     [](Cast& on) {
       ready(on.target);
       word(on.target, Word::rested);
     }},
    {"命疗术", [](Cast& on) { heal(on.target, partOf(on.caster.health().MaxMp, 0.7f)); }},
    {"士气提升",
     [](Cast& on) {
       heal(on.target, partOf(on.target.health().MaxHp, 0.2f));
       mana(on.target, partOf(on.target.health().MaxMp, 0.2f));
       status(on.target, Status::inspired, 2);
     }},
    {"自我修复", [](Cast& on) { heal(on.target, partOf(on.target.health().MaxHp, 0.1f)); }},
    {"修理",
     [](Cast& on) {
       if (!on.target.built()) return;
       PlayerHealth& body = on.target.health();
       body.CurrentHp = std::min(body.MaxHp, body.CurrentHp + partOf(body.MaxHp, 0.2f));
       battlefield().unitLabel(on.target, true);
       word(on.target, Word::repaired);
     }},
    {"战斗到底",
     [](Cast& on) {
       cleanse(on.target, 10);
       heal(on.target, partOf(on.caster.health().MaxHp, 0.35f));
       word(on.target, Word::ailmentsGone);
       if (actFreely(on.caster)) --on.caster.XingDongCiShu;
     }},
    {"所有负面状态", purify},
    {"灵魂屏障",
     [](Cast& on) {
       const PlayerHealth& body = on.target.health();
       shield(on.target, whole(static_cast<float>(body.CurrentHp) * 0.3f + static_cast<float>(body.MaxHp) * 0.2f));
       if (static_cast<float>(body.CurrentHp) >= static_cast<float>(body.MaxHp) * 0.5f) return;
       status(on.target, Status::recovering, 10);
       freshTurn(on.target);
     }},
    {"立盾",
     [](Cast& on) {
       const int points = on.target.DEF * 2, limit = on.target.DEF * 4;
       guard(on.target, points, limit);
       if (on.target.IsMove) guard(on.target, points, limit);
     }},
    {"守护之盾",
     [](Cast& on) {
       near(battlefield().roles(on.shot.P == 1), on.target.place(), 200, [](VariableController& unit) {
         if (guard(unit, unit.DEF, unit.DEF * 2)) word(unit, Word::guardianShield);
       });
     }},
    {"守护斩击", [](Cast& on) { shield(on.caster, partOf(on.caster.health().MaxHp, 0.08f)); }},
    {"无畏冲锋",
     [](Cast& on) {
       const int health = on.caster.health().MaxHp;
       guard(on.caster, partOf(health, 0.1f), partOf(health, 0.3f));
       if (on.caster._state[Status::inspired] <= 2)
         setStatus(on.caster, Status::inspired, on.caster._state[Status::inspired] + 1);
     }},
    {"背水一战",
     [](Cast& on) {
       PlayerHealth& body = on.target.health();
       body.CurrentHp -= partOf(on.caster.health().CurrentHp, 0.15f);
       body.HuDun = std::max(body.HuDun, on.target.ATK * 2);
       status(on.target, Status::shielded, 0);
       if (actFreely(on.target)) moveAgain(on.target, 2);
     }},
    {"青龙倒海",
     [](Cast& on) {
       guard(on.caster, whole(0.3f * static_cast<float>(on.target.DEF) + 0.3f * static_cast<float>(on.target.MAC)),
             on.caster.DEF * 2);
     }},
    {"叹息之壁",
     [](Cast& on) {
       each(own(on), [&on](VariableController& unit) {
         if (&unit == &on.target || unit.has(Status::immune)) return;
         status(unit, Status::immune, 1);
         word(unit, Word::unharmed);
       });
     }},
    {"士气鼓舞",
     [](Cast& on) {
       near(own(on), on.caster.place(), 300, [](VariableController& unit) {
         status(unit, Status::inspired, 2);
         heal(unit, partOf(unit.health().MaxHp, 0.15f));
         word(unit, Word::damageUp);
       });
     }},
    {"鼓舞战歌",
     [](Cast& on) {
       each(own(on), [&on](VariableController& unit) {
         status(unit, Status::inspired, 3);
         heal(unit, partOf(on.caster.INT, 0.5f));
         word(unit, Word::damageUp);
       });
     }},
    {"激励士气",
     [](Cast& on) {
       each(own(on), [](VariableController& unit) {
         status(unit, Status::inspired, 3);
         word(unit, Word::damageUp);
       });
     }},
    {"急行军",
     [](Cast& on) {
       each(own(on), [](VariableController& unit) {
         if (unit.ShiFouWeiQiXie || unit.ShiFouWeiZhaoHuanDanWei) return;
         ++unit.Locomoyivity;
         word(unit, Word::moveUp);
       });
     }},
    {"真实之眼",  // the dead of both sides rise to it
     [](Cast& on) {
       each(findAll<VariableController>(), [&on](VariableController& unit) {
         if (unit.ProTag != "WangLing") return;
         heal(unit, unit.health().MaxHp);
         heal(on.caster, unit.LV * 5 + 20);
         actFreely(unit);
       });
     }},
    {"血月祭祀",
     [](Cast& on) {
       if (std::exchange(on.shot.XiaoGuoChuFa, true)) return;
       each(findAll<VariableController>(), [](VariableController& unit) {
         if (unit.ProTag == "XiXueGui" || unit.NameTag == "BianFu") status(unit, Status::bloodthirsty, 3);
       });
     }},
    {"天魔往生决",
     [](Cast& on) {
       gain(on.target, {.healthEachTurn = on.target.LV * 5 + 100, .manaEachTurn = 10});
       cooldown(on) += on.target.HpHuiFuLiang > 100 ? 1 : 5;
       word(on.target, Word::recoveryUp);
     }},
    {"会心",
     [](Cast& on) {
       on.target.LinShiFuJiaZhuangTai[Flag::trueAim] = true;
       on.target.IsFire = true;
     }},
    {"烈性酒",
     [](Cast& on) {
       on.target.LinShiFuJiaZhuangTai[Flag::drunk] = true;
       on.target.IsFire = true;
       moveAgain(on.target, on.target.ChuShi_Locomoyivity + 1);
       word(on.target, Word::actsAgain);
     }},
    {"进攻指示", [](Cast& on) { freshTurn(on.target); }},
    {"魔力传导",
     [](Cast& on) {
       if (&on.target == &on.caster) return;
       mana(on.target, rng().between(15, 29));
       on.caster.IsMove = true;
     }},
    {"追风剑斩", [](Cast& on) { mana(on.caster, 5); }},
    {"装弹",
     [](Cast& on) {
       const std::string &weapon = on.target.WuQiLeiXing, &trade = on.target.Pro;
       const bool loads =
           weapon == "火炮" || weapon == "火器" || trade == "箭塔" || trade == "弩车" || trade == "投石车";
       if (!loads) return word(on.target, Word::noEffect);
       mana(on.target, partOf(on.target.health().MaxMp, 0.3f));
     }},
    {"破魔弹",
     [](Cast& on) {
       if (on.target.has(Status::shocked) || on.target.has(Status::cursed)) actOn(on.target);
       status(on.target, Status::shocked, 4, 100);
       status(on.target, Status::cursed, 4, 100);
     }},
    {"投枪",
     [](Cast& on) {
       status(on.target, Status::bleeding, 3, 50);
       setStatus(on.caster, Status::inspired, 2);
       word(on.caster, Word::inspired);
     }},
});

}  // namespace
