#include "combat/skill/spawn.h"

#include "store/record.h"

void spawnAttack(VariableController& unit, Vec2 cell, const AttackCell& part) {
  const int id = unit.SkillTag[unit.CurrenSkill];
  const Ref<Object> from = battlefield().jiNengGuanLi.HuoQu(id);
  const bool stays = from->get<SkillAnimation>()->ISAttackWay == Motion::stays;
  SkillAnimation& shot = *createAt(from, stays ? cell : unit.place())->get<SkillAnimation>();
  shot.Noumenon = !stays || part.first;
  shot.struck = part.struck;
  shot.FirePoint = unit.Point ? unit.Point : Ref<Object>(unit.object());
  shot.Point = cell;
  shot.FanJi = !unit.ShiFouWeiFanJi;
  shot.answers = unit.ShiFouWeiFanJi ? unit.answers : 0;
  shot.AttackPlayer = unit.object();
  shot.P = unit.players() ? 1 : 2;
  shot.Scope = unit.CurrentHarm;
  shot.castMagicScope = unit.CurrentAddHarm;
  shot.CS += static_cast<float>(unit.CS);
  shot.AttackMode = SkillRecord(id).text("Mode");
  shot.JueSeJiNeng = id;
  if (part.cells == 1 && shot.widthAlone > 0) shot.width = shot.widthAlone;
  const bool elsewhere = (shot.onlyCell == SkillAnimation::casters && cell != unit.place()) ||
                         (shot.onlyCell == SkillAnimation::aimed && cell != unit._CurrrentDianJi);
  if (elsewhere) shot.width = 0;
  shot.BulletAction();
}

SkillAnimation& spawnStrike(const Ref<Object>& from, const Strike& strike) {
  SkillAnimation& shot = *createAt(from, strike.at)->get<SkillAnimation>();
  shot.QuanTuSkill = true;
  shot.FirePoint = shot.object();
  shot.Point = strike.at;
  shot.FanJi = false;
  shot.P = strike.side != 0 ? strike.side : strike.by && strike.by->players() ? 1 : 2;
  if (strike.by && strike.by->fallen()) shot.P = 0;  // in the middle of his attack: he is on no side any more
  if (strike.caster) shot.AttackPlayer = strike.caster->object();
  shot.Scope = strike.power;
  if (strike.kind >= 0) shot.ScopeKind = strike.kind;
  shot.ZhanChangSkill = strike.plain;
  if (shot.widthAlone > 0) shot.width = shot.widthAlone;
  shot.BulletAction();
  return shot;
}

SkillAnimation& spawnStrike(int skill, const Strike& strike) {
  return spawnStrike(battlefield().jiNengGuanLi.HuoQu(skill), strike);
}
