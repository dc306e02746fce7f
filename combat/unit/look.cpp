// What a unit shows of itself. Whatever its template lacks is left out.
#include <utility>

#include "combat/unit/set_state.h"
#include "combat/unit/variable_controller.h"
#include "store/record.h"

void VariableController::WuQiHuoQuXianShi(const std::string& Equiptag) {
  WuQiLeiXing = GearRecord(Equiptag).type();
  HuJiaLeiXing = GearRecord(Bodytag).type();
  ShiPinLeiXing = GearRecord(Accessoriestag).type();
  static constexpr std::pair<std::string_view, size_t> icons[] = {
      {"剑", 0},   {"枪", 1},   {"斧", 2},   {"刀", 3}, {"杖", 4},      {"弓", 5},   {"兵书", 6},
      {"重盾", 7}, {"火器", 8}, {"身体", 9}, {"爪", 9}, {"投石器", 10}, {"火炮", 10}};
  for (const auto& [type, icon] : icons)
    if (WuQiTuBiao && type == WuQiLeiXing && icon < WuQiTuBiaoKu.size()) WuQiTuBiao->picture = WuQiTuBiaoKu[icon];
}

VariableController::Worn VariableController::worn(size_t part) const {
  if (part == 0) return {Weapontag, WeaponQiangHua, WeaponJingLian, WeaponTeXing};
  if (part == 1) return {Bodytag, BodyQiangHua, BodyJingLian, BodyTeXing};
  return {Accessoriestag, AccessoriesQiangHua, AccessoriesJingLian, AccessoriesTeXing};
}

void VariableController::turnTo(float x) {
  if (Roal && !IfFangYuTa) Roal->mirrored = x <= place().x;
}

void VariableController::setState(int state) {
  if (Anim) Anim->set("state", state);
}

void VariableController::HuiFuDaoJu() {
  setState(SetState::IDLE);
  setState(SetState::DAOJU);
}

COMPONENT(VariableController, ATK, AccessoriesTeXing, Anim, AttackEnemy, AttackRoleSound, BodyTeXing, GongJiHouSound,
          IfFangYuTa, NameTag, PlayerSound, Point, Roal, RoleDeadeSound, RoleMoveSound, RoleSound, ShiFouWeiBaoXiang,
          ShiFouWeiJianZhu, ShiFouWeiJunShi, ShiFouWeiKuangShi, ShiFouWeiQiXie, StrikeBackStart, WeaponTeXing,
          WuQiTuBiao, WuQiTuBiaoKu, YiDongHuiChen, ZhiXingGongJiDongHua, endCharge)
