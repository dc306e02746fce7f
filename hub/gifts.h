// Two gifts for the holidays, each given once.
#pragma once

#include "platform/controls.h"

class HongBaoJieMian : public Component {
 public:
  void KaiQiHongBao();  // new year
  void KaiQiLiBao();    // lanterns

  Ref<Text> WenZiTiShi;
};
