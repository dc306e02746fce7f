// Effects that let the caster go on: another action, another move, a shorter wait.
#include <algorithm>
#include <vector>

#include "combat/skill/effects/effects.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/saved.h"

using namespace verbs;
using namespace effects;

namespace {

// Casts up to two of the caster's own skills that are ready, free of the ordinary order.
void bladeStorm(Cast& on) {
  VariableController& unit = on.caster;
  std::vector<int> ready;
  for (int slot = 0; slot < unit.bondSlot; ++slot)
    if (unit.SkillTag[slot] != 0 && unit.SkillCD[slot] == 0) ready.push_back(slot);
  for (int cast = 0; cast < 2; ++cast) {
    std::erase_if(ready, [&unit](int slot) { return unit.SkillConsum[slot] > unit.health().CurrentMp; });
    if (ready.empty()) return;
    const int slot = rng().take(ready);
    const int skill = unit.SkillTag[slot];
    const Ref<Object> from = battlefield().jiNengGuanLi.HuoQu(skill);
    const bool stays = from->get<SkillAnimation>()->ISAttackWay == Motion::stays;
    SkillAnimation& shot = *createAt(from, stays ? on.target.place() : unit.place())->get<SkillAnimation>();
    shot.FirePoint = unit.object();
    shot.Point = on.target.place();
    shot.FanJi = false;
    shot.P = on.shot.P;
    shot.AttackPlayer = unit.object();
    shot.JueSeJiNeng = skill;
    shot.Scope = unit.Scope[slot];
    if (shot.widthAlone > 0) shot.width = shot.widthAlone;
    unit.health().CurrentMp -= unit.SkillConsum[slot];
    unit.SkillCD[slot] = SkillRecord(skill).integer("CD");
    shot.BulletAction();
  }
}

const Effects actionRows({
    {"惩戒",
     [](Cast& on) {
       if (!on.shot.BaoJi) return;
       cooldown(on) = 1;
       if (actOn(on.caster)) moveAgain(on.caster, on.caster.ChuShi_Locomoyivity);
     }},
    {"流星镖",
     [](Cast& on) {
       if (roll() > 79) status(on.target, Status::weakened, 2);
       actOn(on.caster);
     }},
    {"疾风手里剑",
     [](Cast& on) {
       if (actFreely(on.caster)) --on.caster.XingDongCiShu;
     }},
    {"突击点射",
     [](Cast& on) {
       if (moveOn(on.caster, 3)) --on.caster.XingDongCiShu;
     }},
    {"掠袭之刃",
     [](Cast& on) {
       if (distance(on.caster.place(), on.target.place()) <= grid::cell) {
         cooldown(on) = 0;
         word(on.caster, Word::skillReady);
       } else if (actOn(on.caster)) {
         moveAgain(on.caster, 2);
       }
     }},
    {"闪光弹",
     [](Cast& on) {
       if (roll() > 50) {
         status(on.target, Status::stunned, 1);
         actOn(on.caster);
       } else {
         moveOn(on.caster, 2);
       }
     }},
    {"寒蛟剑闪",
     [](Cast& on) {
       if (!on.target.fallen() && roll() > 69) {
         on.target._state[Status::rooted] += 2;
         on.target._state[Status::bleeding] += 3;
       }
       on.caster.IsFire = true;
       ++on.caster._state[Status::binding];  // its next skill holds whom it strikes first
       moveAgain(on.caster, on.caster.Locomoyivity + 1);
     }},
    {"噬魂斩",
     [](Cast& on) {
       if (on.caster.WuLi - on.target.WuLi > 9 && actOn(on.caster)) moveAgain(on.caster, 2);
       if (!on.target.fallen()) return;
       if (roster::Member(on.caster.RoalTags).growth("HP") <= 999) grow(on.caster, "", "HP", 20);
       mana(on.caster, 50);
     }},
    {"弑神诀", bladeStorm},
    {.name = "处决", .wounds = [](auto& own, auto& struck) {
       if (struck.CurrentHp > 0) return;
       heal(own, partOf(struck.DangQianShangHai, 0.3f));
       own.SkillCD[own.CurrenSkill] = 0;
       ready(own);
       word(struck.unit(), Word::beheaded);
     }},
    {.name = "龙吟突刺", .wounds = [](auto& own, auto&) {
       mana(own, 5);
       if (own.LianJiCiShu >= 15 && actOn(own)) own.SkillCD[own.CurrenSkill] = 2;
     }},
    {.name = "嗜血斩击", .wounds = [](auto& own, auto& struck) { if (struck.CurrentHp < struck.MaxHp) actOn(own); }},
    {.name = "破阵冲锋", .wounds = [](auto& own, auto&) { if (roll() >= 51) actOn(own); }},
    {.name = "真田三段突", .wounds = [](auto& own, auto&) {
       if (own.LianJiCiShu >= 5 && actOn(own)) setCooldown(own, 373, 0);
     }},
    {.name = "六文钱突击", .wounds = [](auto& own, auto&) {
       if (own.LianJiCiShu >= 1) actFreely(own);
     }},
    {.name = "闪现", .starts = [](auto& shot, auto& own) {
       grid::put(own, shot.Point);
       own.IsFire = own.IsMove = true;
       own.Locomoyivity = 2;  // no more, also for whoever has yet to move
     }},
    {.name = "空翻跳", .starts = [](auto& shot, auto& own) {
       grid::put(own, shot.Point);
       own.IsFire = true;
       setStatus(own, Status::evasive, 1);
     }},
    {.name = "一闪翻滚", .starts = [](auto& shot, auto& own) {
       grid::put(own, shot.Point);
       ready(own);
       if (setCooldown(own, 369, 0)) word(own, Word::skillsReady);
     }},
    {.name = "史莱姆护驾", .ends = [](auto& own) {
       own.IsFire = true;
       moveAgain(own, 2);
     }},
    {.name = "呼叫支援", .ends = [](auto& own) { own.IsFire = true; }},
    {.name = "地狱之门", .ends = [](auto& own) { own.IsFire = true; }},
});

}  // namespace
