// A cell to which the chosen unit can go.
#pragma once

#include "platform/component.h"

class MoveController;

class MoveGeZi : public Component {
 public:
  void DianJi();
  Ref<MoveController> moveController;
};
