#include "combat/battlefield.h"

#include <algorithm>
#include <stdexcept>

#include "combat/unit/variable_controller.h"
#include "data/tables.h"
#include "platform/contacts.h"
#include "platform/numbers.h"

namespace {

// The newest one is the one that runs. A scene's end may close an older one after the next has begun.
std::vector<Battlefield*> open;

int healthOf(const Units& units) {
  int64_t sum = 0;
  for (const Ref<VariableController>& unit : units)
    if (unit && !unit->ShiFouWeiZhongLiDanWei) sum += unit->health().CurrentHp;
  return saturatingAdd(sum, 0);
}

}  // namespace

Units unitsOf(std::string_view side) {
  const std::vector<Ref<Object>> objects = findTagged(side);
  Units units;
  units.reserve(objects.size());
  for (const Ref<Object>& object : objects)
    if (const Ref<VariableController> unit = object->get<VariableController>()) units.push_back(unit);
  return units;
}

Battlefield::Battlefield() { open.push_back(this); }
Battlefield::~Battlefield() { std::erase(open, this); }

Battlefield& battlefield() {
  if (open.empty()) throw std::logic_error("no battle is running");
  return *open.back();
}

bool Battlefield::defended(std::string_view side, const VariableController* without) const {
  return std::ranges::any_of(unitsOf(side), [without](const Ref<VariableController>& unit) {
    return unit.get() != without && !unit->ShiFouWeiZhongLiDanWei && !unit->built();
  });
}

void Battlefield::refreshRoles() {
  RolePlayer = unitsOf("Player");
  RoleEnemy = unitsOf("Enemy");
}

void Battlefield::JunLiGengXin(int shuju, const PlayerHealth* Role) {
  if (Role && !Role->unit().ShiFouWeiZhongLiDanWei) {
    const std::string& side = Role->object().tag();
    if (side == "Player") PlayerJunLi = saturatingAdd(PlayerJunLi, shuju);
    if (side == "Enemy") EnemyJunLi = saturatingAdd(EnemyJunLi, shuju);
  }
  if (Role && PlayerJunLi >= 1 && EnemyJunLi >= 1) return;
  playerHealths = unitsOf("Player");
  enemyHealths = unitsOf("Enemy");
  weigh();
}

void Battlefield::weigh() {
  PlayerJunLi = healthOf(playerHealths);
  EnemyJunLi = healthOf(enemyHealths);
}

void Battlefield::UpdateRoleDamageShow(int RoleTags, int RolaHurt, int RolaZhiLiao, int RoleDamage) {
  const auto add = [&](Deeds& to) {
    to.dealt = saturatingAdd(to.dealt, RolaHurt);
    to.taken = saturatingAdd(to.taken, RoleDamage);
    to.healed = saturatingAdd(to.healed, RolaZhiLiao);
  };
  add(allDeeds);
  if (RoleTags >= 0 && size_t(RoleTags) < deeds.size()) add(deeds[RoleTags]);
  deedsChanged(RoleTags);
}

void Battlefield::spend(int amount, std::string_view what) {
  if (!what.empty()) ShiQuWuPinText += std::string(what) + std::to_string(amount) + "军资 ";
  WanJiaJunZi = std::max(0, saturatingAdd(WanJiaJunZi, -int64_t{amount}));
}

Ref<Object> Battlefield::unitTemplate(std::string_view tag) {
  std::unique_ptr<Object>& made = units_[std::string(tag)];
  if (!made) made = makeUnit(tag);
  return made ? Ref<Object>(*made) : Ref<Object>();
}

std::unique_ptr<Object> Battlefield::makeUnit(std::string_view tag) {
  auto made = std::make_unique<Object>(std::string(tag));
  VariableController& unit = made->add<VariableController>();
  unit.NameTag = tag;
  const auto& buildings = table("buildings").tags();
  unit.ShiFouWeiJianZhu = std::ranges::find(buildings, tag) != buildings.end();
  unit.IfFangYuTa = tag == "JianTa" || tag == "DiaoLou";
  made->add<PlayerHealth>();
  made->add<BoxCollider>().size = {80, 80};
  return made;
}
