#include "prototypes/queue_battle.h"

#include <algorithm>

#include "combat/unit/set_state.h"
#include "platform/log.h"
#include "platform/object.h"
#include "platform/random.h"
#include "prototypes/role.h"
#include "prototypes/strategic_map.h"

namespace {

RoleManagerController& of(const Object& role) { return *role.get<RoleManagerController>(); }

// Its turn is used up as soon as it sets out.
void charge(const Object& role, const Object& target, const Component& then, std::string_view operation) {
  of(role).abilityToAct = false;
  of(role).animRole->object().get<RoleAnimationControllrt>()->runTo(target, then, operation);
}

}  // namespace

// --- Turns --------------------------------------------------------------------------------------------------------

bool BattleInterfaceController::has(std::string_view side) const {
  return std::ranges::any_of(allRoles, [&](const Ref<Object>& role) { return role->tag() == side; });
}

void BattleInterfaceController::waitForStart() {
  if (startButton) startButton->show();
  _checkBox->hide();
  RoleInformationDisplay_HideShow();
}

void BattleInterfaceController::BatterStart() {
  if (startButton) startButton->hide();
  _numberOfRounds = 1;
  _roundText->text = "回合:1";
  _endOfBattle = victoryOrNot = false;
  SortBySpeed();
  if (has("Player") && has("Enemy")) return beginTurn(0);
  EndOfBattle();  // one side has nobody who could fight
  NextRole();
}

// The exchanges can reorder those who are equally quick.
void BattleInterfaceController::SortBySpeed() {
  for (size_t place = 0; place + 1 < allRoles.size(); ++place) {
    size_t quickest = place;
    for (size_t other = place + 1; other < allRoles.size(); ++other) {
      if (of(*allRoles[other])._spe > of(*allRoles[quickest])._spe) quickest = other;
    }
    std::swap(allRoles[place], allRoles[quickest]);
  }
}

void BattleInterfaceController::beginTurn(int role) {
  _currentRoleTag = role;
  const Object& acting = *allRoles[static_cast<size_t>(role)];
  of(acting).abilityToAct = true;
  _checkBox->show();
  _checkBox->setWorldPlace(acting.worldPlace());
  if (acting.tag() != "Enemy") return;
  _prepareForAttack = false;
  sibling<EnemyAIScene5>()->ModeOfAction_OffensiveType(acting, allRoles);
}

void BattleInterfaceController::allRolesListRestructuring(const Object& role) {
  std::erase(allRoles, Ref(role));
  EndOfBattle();
}

void BattleInterfaceController::EndOfBattle() {
  victoryOrNot = has("Player");
  _endOfBattle = !victoryOrNot || !has("Enemy");
}

// Whoever stood before the acting role and fell has moved the queue by one: the next in it is left out in this round.
void BattleInterfaceController::NextRole() {
  SceneMainManagerContorller& map = *sibling<SceneMainManagerContorller>();
  if (_roundlimit < _numberOfRounds) {
    diary::note("平局");
    map.DrawInBattle(allRoles);
  } else if (_endOfBattle && victoryOrNot) {
    diary::note("战斗胜利");
    map.VictoryInBattle(allRoles);
  } else if (_endOfBattle) {
    diary::note("战斗失败");
    map.FailureInBattle(allRoles);
  } else if (_currentRoleTag < static_cast<int>(allRoles.size()) - 1) {
    beginTurn(_currentRoleTag + 1);
  } else {
    _roundText->text = "回合:" + std::to_string(++_numberOfRounds);
    beginTurn(0);
  }
}

// --- The player's roles -------------------------------------------------------------------------------------------

void BattleInterfaceController::CurrentNodeButton(const Object& role) {
  if (std::ranges::find(allRoles, Ref(role)) == allRoles.end()) return;  // it has fallen, and is still to be seen
  const RoleManagerController& about = of(role);
  const RoleHealth& health = *role.get<RoleHealth>();
  _actionBox_RoleName->text = role.name();
  RoleInformationDisplay_UpdateShow(about._name, health._currentHp, health._maxHp, health._currentMp, health._maxMp,
                                    about._pow, about._spi, about._pdef, about._mdef, about._Cri, about._spe);
  if (_prepareForAttack && _currentArmyProperty && of(_currentArmyProperty->object()).abilityToAct) {
    _punchingBag = role;
    RoleInformationDisplay_HideShow();
    _cancelActionButton->hide();
    AttackStart(_currentArmyProperty->object(), role);
  } else if (about.abilityToAct && role.tag() == "Player") {
    _currentArmyProperty = health;
    _actionBox->show();
    _actionBox->setWorldPlace(role.worldPlace() + Vec2{200, 0});
    _actionBox_ALayer->show();
  }
}

void BattleInterfaceController::RoleInformationDisplay_UpdateShow(const std::string& Name, int Hp, int MHp, int Mp,
                                                                  int MMp, int power, int spi, int physicalDefense,
                                                                  int magicDefense, int crit, int speed) {
  const auto number = [](int value) { return std::to_string(value); };
  const auto& lines = _roleInformationDisplay_RoleInformation;
  lines[0]->text = Name;
  lines[1]->text = number(Hp) + "/" + number(MHp);
  lines[2]->text = number(Mp) + "/" + number(MMp);
  lines[3]->text = "力量:" + number(power) + "精神:" + number(spi) + "物防:" + number(physicalDefense) +
                   "魔防:" + number(magicDefense) + "暴击:" + number(crit) + "速度:" + number(speed);
  _roleInformationDisplay->show();
}

void BattleInterfaceController::RoleInformationDisplay_HideShow() { _roleInformationDisplay->hide(); }

void BattleInterfaceController::prepare(int skill) {
  _prepareForAttack = true;
  _skillTag = SetState::ATTACK + skill;
}

void BattleInterfaceController::NormalAttack() { prepare(0); }
void BattleInterfaceController::Skill01Attack() { prepare(1); }
void BattleInterfaceController::Skill02Attack() { prepare(2); }
void BattleInterfaceController::Skill03Attack() { prepare(3); }
void BattleInterfaceController::Skill04Attack() { prepare(4); }
void BattleInterfaceController::CancelActionButton() { _prepareForAttack = false; }

void BattleInterfaceController::AttackStart(const Object& attackRole, const Object& tagetRole) {
  charge(attackRole, tagetRole, *this, "PlayerAttackAction");
}

void BattleInterfaceController::PlayerAttackAction() {
  _currentArmyProperty->sibling<RoleSkill>()->RemoteAttack(_skillTag, _punchingBag);
  _prepareForAttack = false;
}

// --- The enemy's roles --------------------------------------------------------------------------------------------

void EnemyAIScene5::ModeOfAction_OffensiveType(const Object& attackRole, const Roles& Roels) {
  _targetRole = ChooseTheEnemy(Roels);
  SkillSelection(static_cast<int>(attackRole.get<RoleSkill>()->DamageValue.size()));
  AIAttackStart(attackRole, *_targetRole);
}

Ref<Object> EnemyAIScene5::ChooseTheEnemy(const Roles& Roels) {
  AttackList.clear();
  std::ranges::copy_if(Roels, std::back_inserter(AttackList),
                       [](const Ref<Object>& role) { return role && role->tag() == "Player"; });
  return rng().pick(AttackList);
}

void EnemyAIScene5::SkillSelection(int skillSize) { _skillSelection = rng().below(0, skillSize) + SetState::ATTACK; }

void EnemyAIScene5::AIAttackStart(const Object& attackRole, const Object& tagetRole) {
  attacker_ = attackRole;
  charge(attackRole, tagetRole, *this, "EnemyAttackAction");
}

void EnemyAIScene5::EnemyAttackAction() {
  diary::note(attacker_->name() + " 对 " + _targetRole->name() + "发起了攻击！");
  attacker_->get<RoleSkill>()->RemoteAttack(_skillSelection, _targetRole);
}

COMPONENT(BattleInterfaceController, _actionBox, _actionBox_ALayer, _actionBox_RoleName, _cancelActionButton,
          _roleInformationDisplay, _roleInformationDisplay_RoleInformation, startButton, _checkBox, _roundText,
          _roundlimit, BatterStart, NormalAttack, Skill01Attack, Skill02Attack, Skill03Attack, Skill04Attack,
          CancelActionButton, PlayerAttackAction)
COMPONENT(EnemyAIScene5, EnemyAttackAction)
