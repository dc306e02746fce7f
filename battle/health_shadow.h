// What a hit took from a health bar stays to be seen for a moment, and shrinks.
#pragma once

#include "platform/controls.h"

class HPYinYing : public Component {
 public:
  void onFrame() override;

  Ref<Bar> HP;  // shows it, if there is one; a unit draws it by itself
  float currentValue = 1;
  float value = 1;  // where it shrinks to: the part of the health that is left

 protected:
  float speed_ = 0.15f;  // a second
};

// Those of units are quick.
class HPYinYing_Enemy : public HPYinYing {
 public:
  HPYinYing_Enemy() { speed_ = 0.8f; }
};
class HPYinYing_Player : public HPYinYing {
 public:
  HPYinYing_Player() { speed_ = 0.8f; }
};
