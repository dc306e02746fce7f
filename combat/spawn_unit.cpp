#include "combat/spawn_unit.h"

#include "combat/unit/player_health.h"
#include "store/battle.h"
#include "store/record.h"

VariableController& spawnUnit(const UnitOrder& order) {
  const Ref<Object> from = order.from ? order.from : battlefield().unitTemplate(order.tag);
  Object& object = *createAt(from, order.place);
  object.setTag(order.side);
  VariableController& unit = *object.get<VariableController>();
  const bool players = order.side == "Player";
  unit.IfHero = order.hero;
  unit.IfPlayerHero = players && order.roster != VariableController::nobody;
  unit.RoalTags = order.roster;
  unit.WeiZhi = order.formation;
  unit.health()._ifBoss = !players && order.commander;
  unit.health()._ifPalyerBoss = players && order.commander;
  unit.ShiFouWeiQiXie = order.machine;
  unit.ShiFouWeiJunShi = order.strategist;
  unit.ShiFouWeiZhongLiDanWei = order.neutral;
  unit.ShiFouWeiBaoXiang = order.chest;
  unit.ShiFouWeiZhaoHuanDanWei = order.summon;
  unit.ShengYuCunHuoShiJian = order.turns;
  if (order.summon) unit._state[Status::summoned] = order.turns;
  unit.enemyAttributeRest(order.level);
  for (int slot = 0; slot < unit.bondSlot; ++slot)
    unit.SkillCD[slot] = SkillRecord(unit.SkillTag[slot]).integer("ZhunBeiCD");
  if (unit.Roal) unit.Roal->order = 2;

  // At sea, whoever neither swims nor flies gets a boat.
  const Ref<Object>& boat = battlefield().ZaiJu[0];
  if (boat && battle::atSea() && !unit._ShuiShiYing && !unit._FeiXing)
    unit.ZaiJu = createAt(boat, unit.place(), object);
  battlefield().unitPlaced(unit);
  return unit;
}
