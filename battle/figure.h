// The figure of a unit: tells the unit when its clips reach a hit, a sound or their end.
#pragma once

#include "platform/animation.h"

class AnimatorManageController : public Component {
 public:
  void onStart() override;
  void RestIdle();
  void AttackEnemy();
  void AttackSound(int size);

  Ref<Object> Roal;  // the unit
  Ref<Animator> anim;
};
