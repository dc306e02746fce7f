#include "battle/health_shadow.h"

#include "platform/clockwork.h"

void HPYinYing::onFrame() {
  if (HP) HP->value = currentValue;
  if (currentValue >= value) currentValue -= speed_ * frameSeconds;
}

COMPONENT(HPYinYing, HP, currentValue, value)
COMPONENT(HPYinYing_Enemy, HP, currentValue, value)
COMPONENT(HPYinYing_Player, HP, currentValue, value)
