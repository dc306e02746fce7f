#include "battle/figure.h"

#include "combat/unit/set_state.h"
#include "combat/unit/variable_controller.h"

void AnimatorManageController::onStart() {
  anim = sibling<Animator>();
}

void AnimatorManageController::RestIdle() {
  if (anim) anim->set("state", SetState::IDLE);
}

void AnimatorManageController::AttackEnemy() { Roal->get<VariableController>()->AttackEnemy(); }

void AnimatorManageController::AttackSound(int size) {
  if (size == 0) Roal->get<VariableController>()->PlayerSound(0);
}

COMPONENT(AnimatorManageController, AttackEnemy, AttackSound, RestIdle, Roal)
