// Whoever answers at a hero's statue.
#pragma once

#include "platform/controls.h"

class DiLaoJueSeJiaRuJieMian : public Component {
 public:
  void KaiShi();

  int KeJiaRuShu = 1;  // how many may join
};
