// The curtain that falls between two pages of the town and the campaign. Its own clips say when it has fallen and risen.
#pragma once

#include "platform/component.h"

class Animator;

class ChangJingGuoDuDongHua : public Component {
 public:
  bool _DaKaiWanCheng = false;  // it has risen
  bool _GuanBiWanCheng = false;  // it has fallen
  Ref<Animator> anim;

  void DaKai();
  void DaKaiWanCheng();
  void GaunBi();
  void GaunBiWanCheng();
};
