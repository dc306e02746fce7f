#include "prototypes/army.h"

#include <numeric>
#include <utility>

#include "platform/object.h"
#include "store/record.h"

int scaled(std::string_view unit, std::string_view field, int level) {
  return whole((level * 0.1 + 1.0) * Record(unit).integer(field));
}

bool ArmyProperty::players() const { return object().tag() == "Player"; }

float ArmyProperty::HpState() const { return static_cast<float>(std::accumulate(RoleHp.begin(), RoleHp.end(), 0)); }

void ArmyProperty::MaxState() {
  int speed = 0;
  _peoples = 0;
  for (size_t i = 0; i < slots; ++i) {
    if (RoleNameTags[i].empty()) continue;
    RoleMaxHp[i] = scaled(RoleNameTags[i], "MHP", RoleLvs[i]);
    speed += scaled(RoleNameTags[i], "SPE", RoleLvs[i]);
    ++_peoples;
  }
  _mobilizationSpeed = _peoples == 0 ? 0 : speed / _peoples;
}

void ArmyProperty::LvIncrease(int tag) {
  int& level = RoleLvs[static_cast<size_t>(tag)];
  int& experience = RoleExps[static_cast<size_t>(tag)];
  if (experience < level * 20) return;
  experience -= level * 20;
  ++level;
}

void DataControllerManager::onStart() {
  constexpr std::pair<std::string_view, int> numbers[] = {
      {"_MONEY", 0},    {"_IFGM", 0},     {"_PRO", 0},       {"_MHP", 100},    {"_MMP", 100},  {"_POW", 20},
      {"_SPI", 5},      {"_PDEF", 5},     {"_MDEF", 5},      {"_CRI", 0},      {"_SPE", 5},    {"_SKILL_1", 28},
      {"_SKILL_2", 29}, {"_SKILL_3", 103}, {"_SKILL_4", 30}, {"_WEAPON", 0},   {"_BODY", 0},   {"_ACCESSORIES", 0}};
  for (const std::string_view unit : {"ZHANSHI", "MINBING"}) {
    store().setString(Key(unit, "_NAME"), "战士");
    for (const auto& [field, value] : numbers) store().setInt(Key(unit, field), value);
  }
}

COMPONENT(ArmyProperty, RoleNameTags, RoleLvs, RoleExps, RoleHp, _funds)
COMPONENT(DataControllerManager)
