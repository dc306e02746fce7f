#include "combat/turns.h"

#include <algorithm>

#include "combat/field/lasting.h"
#include "combat/verbs.h"

using namespace verbs;

namespace turns {
namespace {

void rest(VariableController& unit) {
  unit.YiDongJuLi = unit.DangQianHuiHeSuoShouShangHai = 0;
  unit.Locomoyivity = unit.ChuShi_Locomoyivity;
}

void begin(VariableController& unit) {
  unit.IsFire = unit.IsMove = unit.FanJiNengLi = true;
  unit.XingDongCiShu = 2;
  unit.YiDongJuLi = 0;
  unit.Locomoyivity = unit.ChuShi_Locomoyivity;
  unit.StateUpdate();
  unit.XingDongGengXinShow();
  unit.DangQianHuiHeSuoShouShangHai = 0;
  for (int& wait : unit.SkillCD) wait = std::max(0, wait - 1);
}

}  // namespace

void clearBodies() {
  for (const Ref<PlayerHealth>& body : findAll<PlayerHealth>()) {
    if (!body->ShiFouYiZhenWang || body->unit().IFF == 1) continue;
    if (body->QingChuShiJian-- < 1) destroy(body->object());
  }
}

void change(bool playersPhaseEnds) {
  Battlefield& field = battlefield();
  field.refreshRoles();
  each(field.roles(playersPhaseEnds), [&](VariableController& unit) {
    rest(unit);
    unit.HuiHeJieShuDiaoYong();
    if (!playersPhaseEnds) unit.SouSuo();
    unit.XingDongGengXinShow();
  });
  // The neutral belong to the side whose phase it is not, so that both can fight them.
  each(field.roles(!playersPhaseEnds), [](VariableController& unit) {
    if (unit.ShiFouWeiZhongLiDanWei) unit.changeSide();
  });
  field.refreshRoles();
  each(field.roles(!playersPhaseEnds), [playersPhaseEnds](VariableController& unit) {
    if (unit.fallen()) return;
    begin(unit);
    if (playersPhaseEnds) unit.SouSuo();
  });
  lasting::tick();
}

}  // namespace turns
