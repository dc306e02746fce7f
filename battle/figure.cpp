#include "battle/figure.h"

#include "battle/move_controller.h"
#include "combat/unit/set_state.h"

void AnimatorManageController::onStart() {
  anim = sibling<Animator>();
  moveController = findOne<MoveController>();
}

void AnimatorManageController::RestIdle() {
  if (anim) anim->set("state", SetState::IDLE);
  if (moveController) moveController->HuiFuKongZhi();
}

void AnimatorManageController::AttackEnemy() { Roal->get<VariableController>()->AttackEnemy(); }

void AnimatorManageController::AttackSound(int size) {
  if (size == 0) Roal->get<VariableController>()->PlayerSound(0);
}

COMPONENT(AnimatorManageController, AttackEnemy, AttackSound, RestIdle, Roal)
