// Something that lies on the battlefield and can be picked up.
#pragma once

#include "battle/aftermath.h"
#include "platform/animation.h"
#include "platform/controls.h"

class MainManagerController;

class ZhanChanghuoDeWuPin : public Component {
 public:
  static constexpr float reach = 150;  // from so far, a unit can take it: one and a half cells

  void creatWupin(const Aftermath::Find& what, MainManagerController& managerController);
  void GetWuPin(const Ref<Object>& Role);  // a unit takes it
  void onFrame() override;

  Aftermath::Find find;
  Ref<Image> sprite;
  Ref<MainManagerController> _managerController;
  Ref<Animator> anim;
  Ref<Text> WuPinNameText;
  Ref<Object> sparkle;
  bool ShiFouBeiHuoQu = false;

 private:
  void give();
  void takenAway();
};
