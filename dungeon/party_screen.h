// The party of a run and its bag.
#pragma once

#include "platform/controls.h"

class DiLaoJueSeXinXiZhuangBeiJieMian : public Component {
 public:
  void ShuaXinXianShi();
};
