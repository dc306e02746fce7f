// A battle seen from the side: all roles act one after the other, the quickest first. The map's controller makes the
// roles and takes back those that are left (strategic_map.h); all controllers stand on one object.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"

class RoleHealth;

class BattleInterfaceController : public Component {
 public:
  Ref<Object> _actionBox, _actionBox_ALayer;
  Ref<Text> _actionBox_RoleName;
  Ref<Object> _cancelActionButton;
  Ref<Object> _roleInformationDisplay;
  std::array<Ref<Text>, 4> _roleInformationDisplay_RoleInformation;
  Ref<Object> startButton;  // waits for the player before the first turn
  Ref<Object> _checkBox;    // marks whose turn it is
  Ref<Text> _roundText;
  int _roundlimit = 0;      // the last round before a draw

  std::vector<Ref<Object>> allRoles;  // the queue
  int _currentRoleTag = 0;            // whose turn it is in it
  int _numberOfRounds = 0;
  bool _endOfBattle = false, victoryOrNot = false;

  Ref<RoleHealth> _currentArmyProperty;  // the own role that was chosen to act
  Ref<Object> _punchingBag;              // and its target
  bool _prepareForAttack = false;        // the next click picks the target
  int _skillTag = 0;                     // 6 for the normal attack, 7 to 10 for skills

  void waitForStart();
  void BatterStart();
  void SortBySpeed();
  void CurrentNodeButton(const Object& role);
  void RoleInformationDisplay_UpdateShow(const std::string& Name, int Hp, int MHp, int Mp, int MMp, int power, int spi,
                                         int physicalDefense, int magicDefense, int crit, int speed);
  void RoleInformationDisplay_HideShow();
  void NormalAttack();
  void Skill01Attack();
  void Skill02Attack();
  void Skill03Attack();
  void Skill04Attack();
  void CancelActionButton();
  void AttackStart(const Object& attackRole, const Object& tagetRole);
  void PlayerAttackAction();

  void allRolesListRestructuring(const Object& role);
  void EndOfBattle();
  void NextRole();

 private:
  void prepare(int skill);
  void beginTurn(int role);
  bool has(std::string_view side) const;
};

// Acts for the enemy's roles: any target, any skill.
class EnemyAIScene5 : public Component {
 public:
  using Roles = std::vector<Ref<Object>>;

  Roles AttackList;  // whom it could strike
  Ref<Object> _targetRole;
  int _skillSelection = 0;

  void ModeOfAction_OffensiveType(const Object& attackRole, const Roles& Roels);
  Ref<Object> ChooseTheEnemy(const Roles& Roels);
  void SkillSelection(int skillSize);
  void AIAttackStart(const Object& attackRole, const Object& tagetRole);
  void EnemyAttackAction();

 private:
  Ref<Object> attacker_;
};
