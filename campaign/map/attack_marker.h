// An enemy before one of the player's places: flags rise there, then the report comes. It doesn't come between the
// player and what he has opened meanwhile; the flags can be pressed.
#pragma once

#include "platform/component.h"

class sceneB;

class ZhanYiBeiGongJiDongHua : public Component {
 public:
  int ZhanDouTag = 0;  // which enemy
  Ref<sceneB> _sceneB;

  void KaiShiZhanDou();
};
