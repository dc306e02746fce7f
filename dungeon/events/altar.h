// The altar: heirlooms and artifacts that the account has won appear for the rest of a run.
#pragma once

#include "platform/controls.h"

class DiLaoGuDingShiJian_5 : public Component {
 public:
  void KaiShi();

  int KeXuanZe = 1;  // how many may be taken
};
