// A unit that was struck strikes back with its basic attack at nine tenths of its strength.
#include <algorithm>

#include "combat/grid.h"
#include "combat/unit/variable_controller.h"
#include "store/record.h"

void VariableController::StrikeBack(Ref<Object> _FanJiDuiXiang) {
  DestroyFrame();
  FanJiDuiXiang = _FanJiDuiXiang;
  if (!numb() && !IfFangYuTa) after(0.1f, "StrikeBackStart");
}

void VariableController::StrikeBackStart() {
  DestroyFrame();
  PlayerHealth& body = health();
  if (body.CurrentHp <= 0) return;
  if (numb()) FanJiNengLi = false;
  if (!FanJiDuiXiang || !FanJiNengLi) return;
  if (FanJiDuiXiang->tag() == side()) return;  // the blow has won him over

  CurrenSkill = 0;
  const Vec2 foe = FanJiDuiXiang->worldPlace();
  const std::vector<Vec2> reach = grid::diamond(place(), AttackRange[0] + _FanJiJuLiZengJia);
  // Healers do not strike back: those whose second skill heals.
  const std::string& second = SkillRecord(Record(NameTag).integer("SKILL", 1)).text("Type");
  if (std::ranges::find(reach, foe) == reach.end() || second == "恢复" || body.CurrentMp < SkillConsum[0]) return;

  turnTo(foe.x);
  _CurrrentDianJi = foe;
  IfGainExp = ShiFouWeiFanJi = true;
  ShangHaiFanWeiRongQi =
      ScopeRange[0] < 1 ? std::vector{foe} : grid::diamond(EnemyGameObject->worldPlace(), ScopeRange[0]);
  GongJiQianSound(0);
}
