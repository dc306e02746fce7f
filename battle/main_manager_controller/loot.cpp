// What lies on the field, and who takes it.
#include "battle/loot.h"

#include "battle/main_manager_controller.h"
#include "battle/prospects.h"

namespace {

template <class Do>
void eachNear(const Ref<Object>& unit, Do&& act) {
  for (const Ref<Object>& thing : findTagged("Equip")) {
    const Ref<ZhanChanghuoDeWuPin> loot = thing->get<ZhanChanghuoDeWuPin>();
    if (loot && !loot->ShiFouBeiHuoQu && unit && distance(thing->worldPlace(), unit->worldPlace()) <= loot->reach)
      act(*loot);
  }
}

}  // namespace

void MainManagerController::CreatWuPin(const std::string& WuPinTag, int QiangHua, int ShuLiang,
                                       const std::string& ChuChu, Vec2 point, const Piece& worn) {
  if (WuPinTag.empty() || !lootTemplate) return;
  ZhanChanghuoDeWuPin& loot = *createAt(lootTemplate, point)->get<ZhanChanghuoDeWuPin>();
  loot.creatWupin({WuPinTag, QiangHua, ShuLiang, ChuChu, worn}, *this);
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

std::vector<Aftermath::Find> MainManagerController::ZhanChangSuoYouHuoDeWuPinUpdata() const {
  std::vector<Aftermath::Find> all;
  for (const Ref<Object>& thing : findTagged("Equip"))
    if (const Ref<ZhanChanghuoDeWuPin> loot = thing->get<ZhanChanghuoDeWuPin>(); loot && !loot->ShiFouBeiHuoQu)
      all.push_back(loot->find);
  return all;
}

bool MainManagerController::HuoDeQuanXiang(const Ref<Object>& Role) {
  const Ref<VariableController> unit = Role->get<VariableController>();
  return unit && unit->IsFire && !prospects::listeners(*unit).empty();
}
