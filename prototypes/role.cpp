#include "prototypes/role.h"

#include "combat/unit/set_state.h"
#include "platform/log.h"
#include "platform/object.h"
#include "prototypes/queue_battle.h"

namespace {
constexpr float speed = 800;  // units a second
}  // namespace

void RoleManagerController::onStart() { battleInterfaceController = findOne<BattleInterfaceController>(); }

void RoleManagerController::ClickRole() { battleInterfaceController->CurrentNodeButton(object()); }

void RoleManagerController::ActionOver() { battleInterfaceController->NextRole(); }

void RoleManagerController::RoleDead() {
  battleInterfaceController->allRolesListRestructuring(object());
  destroy(object(), 2);
}

void RoleHealth::onStart() { showHealth(); }

void RoleHealth::showHealth() { HpSlider->value = ratio(_currentHp, _maxHp); }

void RoleHealth::BeAttacked(int damageValue) {
  _currentHp -= damageValue;
  showHealth();
  const Ref<RoleManagerController> role = sibling<RoleManagerController>();
  role->animRole->set("state", _currentHp > 0 ? SetState::DAMAGE : SetState::DEAD);
  if (_currentHp <= 0) role->RoleDead();
}

void RoleSkill::RemoteAttack(int skillAnimationTag, const Ref<Object>& targetRole) {
  diary::note("开始攻击:技能" + std::to_string(skillAnimationTag));
  _targetRole = targetRole;
  CurrentSkillTag = skillAnimationTag - SetState::ATTACK;
  sibling<RoleManagerController>()->animRole->set("state", skillAnimationTag);
}

void RoleSkill::DamageAction() {
  const auto skill = static_cast<size_t>(CurrentSkillTag);
  if (skill >= DamageValue.size()) return;  // skills 3 and 4 are still to come
  const int damage = DamageValue[skill];
  const Ref<RoleManagerController> role = sibling<RoleManagerController>();
  const Ref<RoleHealth> target = _targetRole->get<RoleHealth>();
  target->BeAttacked(damage);
  role->_exp += 5;
  diary::note(object().name() + " 受到了 " + std::to_string(damage) + "点伤害！获得经验：5");
  if (_targetRole != object()) return;
  // Whoever hits himself is torn out of the clip that would have ended his turn.
  if (target->_currentHp > 0) {
    role->animRole->object().get<RoleAnimationControllrt>()->ResetMovement();
  } else {
    role->after(0.5f, "ActionOver");
  }
}

void RoleAnimationControllrt::onCreate() { anim = sibling<Animator>(); }

void RoleAnimationControllrt::runTo(const Object& target, const Component& then, std::string_view operation) {
  OriginalPosition = Roal->worldPlace();
  anim->set("state", SetState::RUN);
  const Vec2 at = target.worldPlace();
  Roal->moveAt(speed, at + Vec2{OriginalPosition.x > at.x ? 100.0f : -100.0f, 0}, &then, operation);
}

void RoleAnimationControllrt::Attack() { Roal->get<RoleSkill>()->DamageAction(); }

void RoleAnimationControllrt::ResetMovement() { after(0.5f, "Move"); }

void RoleAnimationControllrt::Move() {
  anim->set("state", SetState::RUN);
  Roal->moveAt(speed, OriginalPosition, this, "ResetMovementEnd");
}

void RoleAnimationControllrt::ResetMovementEnd() {
  Idle();
  Roal->get<RoleManagerController>()->battleInterfaceController->NextRole();
}

void RoleAnimationControllrt::Idle() { anim->set("state", SetState::IDLE); }

COMPONENT(RoleManagerController, animRole, _RoleTag, ClickRole, ActionOver)
COMPONENT(RoleHealth, HpSlider)
COMPONENT(RoleSkill)
COMPONENT(RoleAnimationControllrt, Roal, Attack, ResetMovement, Move, ResetMovementEnd, Idle)
