// What lies on the field, and who takes it.
#include "battle/loot.h"

#include <algorithm>

#include "battle/main_manager_controller.h"

namespace {

// What nobody has taken. What the player's own men wore comes first: the last cells of the warehouse are not for what
// the enemy has left.
std::vector<Ref<ZhanChanghuoDeWuPin>> strewn() {
  std::vector<Ref<ZhanChanghuoDeWuPin>> all;
  for (const Ref<Object>& thing : findTagged("Equip"))
    if (const Ref<ZhanChanghuoDeWuPin> loot = thing->get<ZhanChanghuoDeWuPin>(); loot && !loot->ShiFouBeiHuoQu)
      all.push_back(loot);
  std::stable_partition(all.begin(), all.end(), [](const auto& loot) { return !loot->find.worn.tag.empty(); });
  return all;
}

template <class Do>
void eachNear(const Ref<Object>& unit, Do&& act) {
  for (const Ref<ZhanChanghuoDeWuPin>& loot : strewn())
    if (unit && distance(loot->object().worldPlace(), unit->worldPlace()) <= loot->reach) act(*loot);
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
  for (const Ref<ZhanChanghuoDeWuPin>& loot : strewn()) all.push_back(loot->find);
  return all;
}
