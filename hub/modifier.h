// The modifier panel: adds money and materials, and renews shops, at a press.
#pragma once

#include <array>

#include "platform/controls.h"

class sceneB;

class XiuGaiQi : public Component {
 public:
  void JinRuXianShi();
  void ZengJia(int tag);  // the button of a row

  std::array<Ref<Text>, 21> WenZi;
  Ref<sceneB> _sceneB;
};
