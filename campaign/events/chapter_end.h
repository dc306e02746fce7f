// The last dialogue of chapter 1: its close ends the run with a victory.
#pragma once

#include "platform/component.h"

class ShiJian1_11 : public Component {
 public:
  void XiaoHui();
};
