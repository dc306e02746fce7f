// One role in the queue battle. Three components stand on the role's object, and one on its figure.
#pragma once

#include "platform/animation.h"
#include "platform/controls.h"

class BattleInterfaceController;

// Who it is.
class RoleManagerController : public Component {
 public:
  Ref<Animator> animRole;  // the figure; its "state" is SetState's, and from 6 on the skill that it uses
  std::string _RoleTag;    // the unit for which this template stands
  std::string _name;
  int _lv = 0, _exp = 0;
  int _pow = 0, _spi = 0, _pdef = 0, _mdef = 0, _Cri = 0, _spe = 0;
  bool abilityToAct = false;
  Ref<BattleInterfaceController> battleInterfaceController;

  void onStart() override;
  void ClickRole();
  void ActionOver();
  void RoleDead();
};

// What it can take.
class RoleHealth : public Component {
 public:
  Ref<Bar> HpSlider;
  int _currentHp = 0, _maxHp = 0, _currentMp = 0, _maxMp = 0;

  void onStart() override;
  void BeAttacked(int damageValue);

 private:
  void showHealth();
};

// What it can do: skill 0 is the normal attack. No rule asks for costs and rests yet.
class RoleSkill : public Component {
 public:
  std::vector<std::string> SkillName;
  std::vector<int> DamageValue, SkillConsumption, SkillCD;
  int CurrentSkillTag = 0;
  Ref<Object> _targetRole;

  void RemoteAttack(int skillAnimationTag, const Ref<Object>& targetRole);
  void DamageAction();
};

// On the figure: runs to the target and back. Its clips say when a blow lands and when it is over.
class RoleAnimationControllrt : public Component {
 public:
  Ref<Object> Roal;  // the role
  Ref<Animator> anim;
  Vec2 OriginalPosition;

  void onCreate() override;
  // Up to the target's nearer side; then an operation is called.
  void runTo(const Object& target, const Component& then, std::string_view operation);
  void Attack();
  void ResetMovement();
  void Move();
  void ResetMovementEnd();
  void Idle();
};
