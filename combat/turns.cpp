#include "combat/turns.h"

#include <algorithm>
#include <iterator>

#include "combat/field/lasting.h"
#include "combat/verbs.h"

using namespace verbs;

namespace turns {
namespace {

// Those whose turn a phase is. The neutral play in the enemy's, whichever side they stand on.
Units playing(bool playersPhase) {
  const Battlefield& field = battlefield();
  Units units = field.roles(playersPhase);
  if (!playersPhase)
    std::ranges::copy_if(field.RolePlayer, std::back_inserter(units),
                         [](const auto& unit) { return unit->ShiFouWeiZhongLiDanWei; });
  return units;
}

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
  unit.waking = false;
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
  each(playing(playersPhaseEnds), [](VariableController& unit) {
    rest(unit);
    unit.HuiHeJieShuDiaoYong();
    if (!unit.players()) unit.SouSuo();
  });
  // The neutral belong to the side whose phase it is not, so that both can fight them.
  each(field.roles(!playersPhaseEnds), [](VariableController& unit) {
    if (unit.ShiFouWeiZhongLiDanWei) unit.changeSide();
  });
  field.refreshRoles();
  const Units side = playing(!playersPhaseEnds);
  each(side, [](VariableController& unit) { unit.waking = true; });
  each(side, [](VariableController& unit) {
    begin(unit);
    if (!unit.players()) unit.SouSuo();
  });
  field.refreshRoles();  // whose mind is free again stands with his own
  lasting::tick();
  // Whoever is held can't have moved.
  each(side, [](VariableController& unit) { unit.LinShiFuJiaZhuangTai[Flag::inPlace] = !unit.IsMove; });
}

}  // namespace turns
