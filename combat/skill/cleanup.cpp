// The end of a skill's object: what it leaves on the field, and what it draws from its hits.
#include "combat/field/lasting.h"
#include "combat/field/small_effects.h"
#include "combat/grid.h"
#include "combat/skill/effects/effects.h"
#include "combat/spawn_unit.h"
#include "combat/triggers/triggers.h"
#include "store/battle_kind.h"

using namespace verbs;

void SkillAnimation::DelateObject(Vec2 point) {
  const auto share = [this](double least, double most) {
    return rng().below(whole(Scope * least), whole(Scope * most));
  };
  if (ChiXuHitObject && rng().between(0, 100) < ChiXuHitShengChengJiLv)
    lasting::lay(ChiXuHitObject, point, AttackPlayer, ChiXuHitChiXuShiJian, share(0.1, 0.2));
  if (BaoZhaObject && KeFouBaoZha) BaoZhaHit::explode(BaoZhaObject, point, share(0.2, 0.5), AttackPlayer);
  if (!ZhaoHuanGameObject.empty() && hasCaster()) {
    const std::string tag = ZhaoHuanGameObject.size() > 1 ? rng().pick(ZhaoHuanGameObject) : ZhaoHuanGameObject.front();
    CreatRole(battlefield().unitTemplate(tag), object().worldPlace(), P == 2 ? "Enemy" : "Player", caster().LV);
  }
  if (const auto act = Effects::find(_state).ends; act && hasCaster()) act(caster());
  destroy(object());
}

Ref<VariableController> SkillAnimation::CreatRole(Ref<Object> RolePrefab, Vec2 Place, std::string_view PlayerOrEnemyTag,
                                                  int Lv) {
  VariableController& master = caster();
  VariableController& unit = spawnUnit(
      {.from = RolePrefab, .side = PlayerOrEnemyTag, .place = master.place(), .level = Lv, .summon = true, .turns = 5});
  if (unit.Roal) unit.Roal->mirrored = kind::is(kinds::defence);
  CombatEvent event{.attacker = &master, .target = &unit};
  for (const int passive : master.BeiDongSkill_Tag)
    Triggers::run(Occasion::summoned, Kind::passive, Holder::attacker, passive, event);
  for (const int passive : unit.BeiDongSkill_Tag)
    Triggers::run(Occasion::summoned, Kind::passive, Holder::target, passive, event);
  PlayerHealth& body = unit.health();
  body.MaxHp = partOf(body.MaxHp, 0.7f);
  if (body.MaxHp <= 99) body.MaxHp = 100;
  body.CurrentHp = body.MaxHp;
  unit.ZhaoHuanDanWeiZhaoHuanZhe = master;
  battlefield().JunLiGengXin(0, nullptr);
  grid::put(unit, grid::onField(Place));  // of a group at the edge, some are called from outside
  // No room there: as near as can be to whoever called it.
  if (unit.place() == master.place()) grid::put(unit, grid::room(unit, master.place()));
  return unit;
}

void SkillAnimation::XiShou() {
  if (!hasCaster()) return;
  VariableController& unit = caster();
  if (unit._XiXueLv > 0) heal(unit, partOf(CurrentScope, unit._XiXueLv));
  if (_absorptionProbability <= 0) return;
  const int drawn = partOf(CurrentScope, _absorptionProbability);
  if (_absorption == "吸血") heal(unit, drawn);
  if (_absorption == "吸蓝") mana(unit, drawn);
}
