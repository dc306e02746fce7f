// Effects that hold, weaken or move a foe.
#include <algorithm>

#include "combat/skill/effects/effects.h"
#include "store/record.h"

using namespace verbs;
using namespace effects;

namespace {

bool outwits(int ownValue, int otherValue, int margin) { return ownValue - otherValue + margin >= roll(); }

// The flower's dream takes strength until the next level, and the will to wake up.
void dream(Cast& on) {
  const bool boss = on.target.health()._ifBoss;
  const int taken = partOf(on.caster.INT, boss ? 0.03f : 0.1f);
  for (int* strength : {&on.target.ATK, &on.target.INT, &on.target.DEF, &on.target.MAC})
    *strength = std::max(0, *strength - taken);
  on.target.ShuaXinJiNengShangHai();
  if (boss) {
    word(on.target, Word::weakened);
    status(on.target, Status::asleep, 3, 100);
    return;
  }
  if (roll() < on.caster.ZhiLi - on.target.ZhiLi + 10) {
    extra(on, static_cast<float>(on.target.health().MaxHp));
    cooldown(on) = 1;
  } else {
    status(on.target, Status::asleep, 5, 100);
  }
  word(on.target, Word::weakened);
}

// Knocks the weapon out of a foe's hand, for others to pick up. A hero of the player's party has his again after the
// battle.
void disarm(Cast& on) {
  if (roll() < 81 || on.target.health()._ifBoss) return;
  if (!on.target.IfPlayerHero) {
    const auto aside = [] { return 100.0f * static_cast<float>(rng().below(-1, 1)); };
    const Vec2 place = on.shot.object().worldPlace() + Vec2{aside(), aside()};
    battlefield().dropLoot(on.target.Weapontag, on.target.WeaponQiangHua, 1, on.shot.object().tag(), place);
    on.target.Weapontag.clear();
  }
  on.target.WuQiHuoQuXianShi("");
  on.target.ATK /= 2;
  on.target.ShuaXinJiNengShangHai();
  word(on.target, Word::weaponDropped);
}

const Effects controlRows({
    {.name = "飞索横灭",
     .strikes = [](Cast& on) {
       if (on.target.place() == on.shot.Point) grid::put(on.target, on.caster.place());
     },
     .aims = [](Cast& on) { on.shot.ShangHaiZengJiaLv += 0.1f * static_cast<float>(on.shot.MingZhongShuLiang); }},
    {"铁山靠",
     [](Cast& on) {
       pushAway(on);
       if (roll() > 40) {
         cooldown(on) = 0;
         word(on.caster, Word::skillReady);
         if (actOn(on.caster)) on.caster.IsMove = false;
       }
       if (roll() <= 80) return;
       status(on.target, Status::stunned, 2, 100);
       word(on.target, Word::stunned);
     }},
    {"破阵",
     [](Cast& on) {
       if (roll() > 49) return;
       pushAway(on);
       guard(on.caster, on.caster.DEF, on.caster.DEF * 5);
     }},
    {"击退突刺", pushAway},
    {"刚盾打",
     [](Cast& on) {
       guard(on.caster, on.caster.DEF, on.caster.DEF * 4);
       pushAway(on);
     }},
    {"雷霆一击",
     [](Cast& on) {
       pushAway(on);
       status(on.target, Status::stunned, 1, 50);
       if (on.caster.IsFire && on.caster.IsMove) return;
       ready(on.caster);
       word(on.caster, Word::actsAgain);
     }},
    {"怒斧斩",
     [](Cast& on) {
       if (roll() <= 50) return;
       pushAway(on);
       heal(on.caster, partOf(missingHealth(on.caster), 0.12f));
     }},
    {"挑杀",  // over the caster's shoulder
     [](Cast& on) {
       const Vec2 middle = on.caster.place(), from = on.target.place();
       const Vec2 step = from.x != middle.x ? Vec2{from.x > middle.x ? -grid::cell : grid::cell, 0}
                                            : Vec2{0, from.y > middle.y ? -grid::cell : grid::cell};
       grid::put(on.target, middle + step);
     }},
    {"跳斩", leap},
    {"猛龙过江",
     [](Cast& on) {
       if (rng().between(0, 100) < 51) return status(on.target, Status::stunned, 1, 100);
       const Vec2 place = on.target.place();
       grid::put(on.target, place + place - grid::behind(on.target, on.caster.place()));  // a cell nearer
     }},
    {"泰山压顶", join},
    {.name = "伏龙翔天破", .strikes = join, .wounds = [](auto& own, auto& struck) {
       if (struck.CurrentHp > 0) return;
       own.ShangHaiZengJiaLv += 0.12f;  // by hand: a level-up ends it
       own.ShuaXinJiNengShangHai();
       word(own, Word::attributesUp);
       moveOn(own, own.ChuShi_Locomoyivity);
     }},
    {"初拥",
     [](Cast& on) {
       heal(on.caster, on.shot.CurrentScope);
       join(on);
     }},
    {.name = "滑铲",
     .strikes = [](Cast& on) {
       status(on.target, Status::stunned, 1, 50);
       on.caster.IsMove = false;
     },
     .starts = [](SkillAnimation&, auto& own) {
       ready(own);
       if (!own.has(Status::evasive)) status(own, Status::evasive, 1);
     }},
    {"触手缠绕",
     [](Cast& on) {
       status(on.target, Status::rooted, 2);
       status(on.caster, Status::rooted, 2);
     }},
    {"冰火两重天",
     [](Cast& on) {
       roll() > 50 ? status(on.target, Status::frozen, 2, 100) : status(on.target, Status::burning, 5, 100);
     }},
    {"七音速射",
     [](Cast& on) {
       for (const Status::Id wound : {Status::burning, Status::poisoned, Status::bleeding})
         status(on.target, wound, 1, 100);
     }},
    {"舰炮",
     [](Cast& on) {
       status(on.target, Status::burning, 3, 100);
       status(on.target, Status::stunned, 2, 10);
     }},
    {"炮击",
     [](Cast& on) {
       status(on.target, Status::bleeding, rng().between(2, 5), 70);
       status(on.target, Status::stunned, 2, 10);
     }},
    {"居合斩",
     [](Cast& on) {
       if (on.shot.BaoJi) status(on.target, Status::stunned, 2);
     }},
    {"伪报",
     [](Cast& on) {
       if (on.caster.INT > 80 && outwits(on.caster.INT, on.target.INT, 15)) status(on.target, Status::stunned, 2);
     }},
    {"剑盾连击",
     [](Cast& on) {
       if (GearRecord(on.caster.Accessoriestag).type() != "单手盾" || roll() < 51) return;
       status(on.target, Status::stunned, 1, 100);
       actFreely(on.caster);
     }},
    {"时间冻结",
     [](Cast& on) {
       each(opposing(on), [&on](VariableController&) {
         status(on.target, Status::rooted, 3, 100);
         status(on.target, Status::vulnerable, 3, 100);
       });
     }},
    {"梦花绽放", dream},
    {"心灵引导",
     [](Cast& on) {
       status(on.target, Status::taunted, 3);
       on.target.CurrentChaoFeng = on.caster.object();
     }},
    {"挑衅",
     [](Cast& on) {
       bool& provoked = on.target.LinShiFuJiaZhuangTai[Flag::provoked];
       if (provoked || !outwits(on.caster.INT, on.target.INT, 15)) return word(on.target, Word::immune);
       setStatus(on.target, Status::watching, 0);
       changeGuard(on.target, -0.2f);
       provoked = true;
       word(on.target, Word::provoked);
     }},
    {"骂阵",
     [](Cast& on) {
       each(opposing(on), [&on](VariableController& foe) {
         if (!outwits(on.caster.ZhiLi, foe.ZhiLi, 20)) return;
         status(foe, Status::empowered, 3);
         status(foe, Status::vulnerable, 3);
         word(foe, Word::moreDamageTaken);
       });
     }},
    {"君子不重则不威",
     [](Cast& on) {
       status(on.target, Status::bloodthirsty, 2, 65);
       int& shieldNow = on.target.health().HuDun;
       shieldNow = std::max(0, saturatingAdd(shieldNow, -int64_t{2} * on.caster.ATK));
       status(on.target, Status::shielded, 0);
     }},
    {"尾巴攻击",
     [](Cast& on) {
       status(on.target, Status::charmed, 2, 30);
       mana(on.caster, on.caster.LV + 5);
     }},
    {"九绝剑杀",
     [](Cast& on) {
       if (!on.shot.BaoJi) return;
       if (on.caster.WuShangJianMianLv < 0) gain(on.caster, {.physicalGuard = 0.02f});
       if (on.caster.FaShangJianMianLv < 0) gain(on.caster, {.magicGuard = 0.02f});
     }},
    {"断云枪法", disarm},
    {.name = "破甲连突", .wounds = [](auto&, auto& struck) {
       struck.unit().DEF = partOf(struck.unit().DEF, 0.97f);  // by hand: a level-up ends it
       word(struck.unit(), Word::defenceDown);
     }},
});

}  // namespace
