// What a unit still does as it falls.
#include "combat/field/small_effects.h"
#include "combat/spawn_unit.h"
#include "combat/triggers/rules.h"

using namespace verbs;
using namespace rules;

namespace {

// The summoner may call it again soon.
void recall(const Unit& fallen, int skill, int turns) {
  if (!fallen.ZhaoHuanDanWeiZhaoHuanZhe) return;
  setCooldown(*fallen.ZhaoHuanDanWeiZhaoHuanZhe, skill, turns);
  word(*fallen.ZhaoHuanDanWeiZhaoHuanZhe, Word::skillReady);
}

// Once the battle is won, none of the enemy's goes off as it falls, or on in another form.
bool beaten(const Unit& unit) { return !unit.players() && !battlefield()._bossCunHuo; }

void explode(Unit& unit) {  // 自爆装置
  if (beaten(unit)) return;
  word(unit, Word::selfDestruct);
  BaoZhaHit::explode(battlefield().jiNengGuanLi.lasting(Laid::blast), unit.place(),
                     rng().below(partOf(unit.ATK, 1.8f), partOf(unit.ATK, 2.2f)));
  recall(unit, 239, 0);
}

// It goes on in another form, which may lack a passive so that this comes to an end.
void become(const Unit& unit, std::string_view form, int without = 0) {
  if (beaten(unit)) return;
  Unit& other = spawnUnit(
      {.tag = form, .side = unit.side(), .place = unit.place(), .level = unit.LV, .summon = true, .turns = 5});
  if (without != 0) std::ranges::replace(other.BeiDongSkill_Tag, without, 0);
  other.comeToLight();
}

const TriggerRows<Occasion::fall, Kind::passive, Holder::target> passives({
    {155, "自爆装置", explode},
    {170, "移形换影",
     [](Unit& u) {
       for (const Ref<Object>& image : CanYingContrrlor::of(u.object())) destroy(image);
     }},
    {172, "化形-巨蝙蝠", [](Unit& u) { become(u, "JuBianFu"); }},
    {173, "化形-红蝙蝠", [](Unit& u) { become(u, "HongBianFu"); }},
    {174, "化身-吸血鬼仆从", [](Unit& u) { become(u, "XiXueGuiPuCong", 172); }},
    {175, "化身-吸血鬼男爵", [](Unit& u) { become(u, "XiXueGuiNanJue", 173); }},
    {202, "牲畜",
     [](Unit& u) {
       Battlefield& field = battlefield();
       field.WanJiaJunLiang = saturatingAdd(field.WanJiaJunLiang, u.LV * 200 + 3000);
     }},
    {250, "紧急规避", [](Unit& u) { recall(u, 354, 2); }},
});

const TriggerRows<Occasion::fall, Kind::trait, Holder::target> traits({
    {288, "(定制)越战越勇", [](Unit& u, Unit& killer) { hurt(u, partOf(killer.health().HuDun, 0.1f)); }},
});

}  // namespace
