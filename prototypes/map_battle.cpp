// How a battle begins and ends for the map: troops become roles, and what is left of them becomes troops again.
#include <algorithm>

#include "platform/object.h"
#include "prototypes/queue_battle.h"
#include "prototypes/role.h"
#include "prototypes/strategic_map.h"
#include "store/record.h"

void SceneMainManagerContorller::BattleInterface() {
  _battleInterface->show();
  _strategicInterface->hide();
  BattleInterfaceController& battle = *sibling<BattleInterfaceController>();
  battle.allRoles.clear();
  battle.waitForStart();
  deploy(*_currentArmyProperty, _playerGenerationLocation, -1);
  deploy(*_enemyArmyProperty, _enemyGenerationLocation, 1);
}

// Three stand behind one another in each row; `back` is the way to the last of them.
void SceneMainManagerContorller::deploy(const ArmyProperty& army, const Ref<Object>& first, float back) {
  for (size_t i = 0; i < army.slots; ++i) {
    const std::string& tag = army.RoleNameTags[i];
    for (const Ref<Object>& original : allRoles) {
      if (tag.empty() || original->get<RoleManagerController>()->_RoleTag != tag) continue;
      const Vec2 place{back * static_cast<float>(i / 3) * 170, -static_cast<float>(i % 3) * 220};
      const Ref<Object> role = createAt(original, first->worldPlace() + place, _battleInterface);
      role->setTag(army.players() ? "Player" : "Enemy");
      if (army.players()) {
        RoleAttributeAssignment(*role, tag, army.RoleLvs[i], army.RoleExps[i], army.RoleHp[i]);
      } else {
        role->get<RoleManagerController>()->animRole->object().mirrored = true;
        E_RoleAttributeAssignment(*role, tag, army.RoleLvs[i], army.RoleExps[i]);
      }
      sibling<BattleInterfaceController>()->allRoles.push_back(role);
    }
  }
}

void SceneMainManagerContorller::RoleAttributeAssignment(Object& role, const std::string& roleTag, int lv, int exp,
                                                         int hp) {
  const auto value = [&](std::string_view field) { return scaled(roleTag, field, lv); };
  RoleManagerController& about = *role.get<RoleManagerController>();
  about._name = Record(roleTag).text("NAME");
  about._lv = lv;
  about._exp = exp;
  about._pow = value("POW");
  about._spi = value("SPI");
  about._pdef = value("PDEF");
  about._mdef = value("MDEF");
  about._Cri = value("CRI");
  about._spe = value("SPE");
  RoleHealth& health = *role.get<RoleHealth>();
  health._currentHp = hp;
  health._maxHp = value("MHP");
  health._currentMp = 0;
  health._maxMp = value("MMP");
  RoleSkill& skills = *role.get<RoleSkill>();
  skills.SkillName = {"一般攻击", "重击", "绝杀"};
  skills.DamageValue = {about._pow, whole(about._pow * 1.5), whole(about._pow * 2.5)};
  skills.SkillConsumption = {0, 20, 50};
  skills.SkillCD = {0, 1, 3};
}

void SceneMainManagerContorller::E_RoleAttributeAssignment(Object& role, const std::string& roleTag, int lv, int exp) {
  RoleAttributeAssignment(role, roleTag, lv, exp, scaled(roleTag, "MHP", lv));
}

void SceneMainManagerContorller::VictoryInBattle(const Roles& roles) {
  EndOfBattleRoleData(roles, *_currentArmyProperty);
  _currentArmyProperty->_funds = saturatingAdd(_currentArmyProperty->_funds, _enemyArmyProperty->_funds);
  destroy(_enemyArmyProperty->object());
  leaveBattle(roles, "战斗胜利");
}

void SceneMainManagerContorller::FailureInBattle(const Roles& roles) {
  EndOfBattleRoleData(roles, *_enemyArmyProperty);
  destroy(_currentArmyProperty->object());
  leaveBattle(roles, "战斗失败");
}

void SceneMainManagerContorller::DrawInBattle(const Roles& roles) {
  Roles own, enemies;
  for (const Ref<Object>& role : roles) (role->tag() == "Player" ? own : enemies).push_back(role);
  EndOfBattleRoleData(own, *_currentArmyProperty);
  EndOfBattleRoleData(enemies, *_enemyArmyProperty);
  leaveBattle(roles, "平局");
}

void SceneMainManagerContorller::EndOfBattleRoleData(const Roles& roles, ArmyProperty& armyProperty) {
  armyProperty.RoleNameTags = {};
  armyProperty.RoleHp = {};
  for (size_t i = 0; i < std::min(roles.size(), armyProperty.slots); ++i) {
    const RoleManagerController& role = *roles[i]->get<RoleManagerController>();
    armyProperty.RoleNameTags[i] = role._RoleTag;
    armyProperty.RoleExps[i] = role._exp;
    armyProperty.RoleHp[i] = roles[i]->get<RoleHealth>()->_currentHp;
    armyProperty.RoleLvs[i] = role._lv;
    armyProperty.LvIncrease(static_cast<int>(i));
  }
}

void SceneMainManagerContorller::ClearRole(const Roles& roles) {
  for (const Ref<Object>& role : roles) destroy(role);
}

void SceneMainManagerContorller::leaveBattle(const Roles& roles, const std::string& outcome) {
  ClearRole(roles);
  _battleInterface->hide();
  _strategicInterface->show();
  _currentNodeProperty = nullptr;
  _currentArmyProperty = nullptr;
  say(outcome);
}
