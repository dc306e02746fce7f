// What lies on the field, and who takes it.
#include "battle/loot.h"

#include "battle/main_manager_controller.h"
#include "combat/verbs.h"

namespace {

constexpr float reach = 150;  // one and a half cells

template <class Do>
void eachNear(const Ref<Object>& unit, Do&& act) {
  for (const Ref<Object>& thing : findTagged("Equip")) {
    const Ref<ZhanChanghuoDeWuPin> loot = thing->get<ZhanChanghuoDeWuPin>();
    if (loot && !loot->ShiFouBeiHuoQu && unit && distance(thing->worldPlace(), unit->worldPlace()) <= reach) act(*loot);
  }
}

}  // namespace

void MainManagerController::CreatWuPin(const std::string& WuPinTag, int QiangHua, int ShuLiang,
                                       const std::string& ChuChu, Vec2 point) {
  if (WuPinTag.empty() || !lootTemplate) return;
  ZhanChanghuoDeWuPin& loot = *createAt(lootTemplate, point)->get<ZhanChanghuoDeWuPin>();
  loot.CongNaLiDiaoLuo = ChuChu;
  loot.creatWupin(WuPinTag, QiangHua, ShuLiang, *this);
}

bool MainManagerController::ZhanChangHuoDeWuPinUpdata(const Ref<Object>& Role) {
  bool CunZaiDaoJu = false;
  eachNear(Role, [&](ZhanChanghuoDeWuPin&) { CunZaiDaoJu = true; });
  if (CunZaiDaoJu) Currentrole = Role;
  return CunZaiDaoJu;
}

void MainManagerController::QueRenShiQu() {
  eachNear(Currentrole, [this](ZhanChanghuoDeWuPin& loot) { loot.GetWuPin(Currentrole); });
}

void MainManagerController::ZhanChangHuoDeWuPinUpdata_DiRen(const Ref<Object>& Role) {
  eachNear(Role, [&](ZhanChanghuoDeWuPin& loot) { loot.GetWuPin(Role); });
}

void MainManagerController::ZhanChangSuoYouHuoDeWuPinUpdata() {
  if (YiHuoQu) return;
  YiHuoQu = true;
  for (const Ref<Object>& thing : findTagged("Equip"))
    if (const Ref<ZhanChanghuoDeWuPin> loot = thing->get<ZhanChanghuoDeWuPin>()) loot->GetWuPin();
}

// Somebody of the enemy's near this unit is badly hurt and nobody's commander?
bool MainManagerController::HuoDeQuanXiang(const Ref<Object>& Role) {
  const Ref<VariableController> unit = Role->get<VariableController>();
  if (!unit || !unit->IsFire) return false;
  for (const Ref<Object>& object : findTagged("Enemy")) {
    const Ref<VariableController> foe = object->get<VariableController>();
    if (!foe || distance(foe->place(), unit->place()) > 250) continue;
    const PlayerHealth& body = foe->health();
    const bool weak = ratio(static_cast<float>(body.CurrentHp), static_cast<float>(body.MaxHp)) <= 0.2f;
    if (weak && !body._ifBoss && !foe->ShiFouWeiQiXie && !foe->ShiFouWeiZhaoHuanDanWei) return true;
  }
  return false;
}
