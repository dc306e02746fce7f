// Before the battle: who fights whom, where, and for what.
#pragma once

#include <array>
#include <string>

#include "platform/animation.h"
#include "platform/controls.h"
#include "platform/sound/sounds.h"

class MainManagerController;

class ZhanDouKaiShiJieMian : public Component {
 public:
  void StartZhanDouJieMian();
  void close(const std::string& screen);  // as the clips of this screen layout do it
  void skip();                            // there is nothing to begin
  void BoFang();                          // its sound, when its clip gets there

  std::array<Ref<Text>, 5> ZhanDouKaiShiText;
  std::array<Ref<Image>, 2> ZhanDouKaiShiZhuJiangTouXiang, ZhanDouShaungFangQiZhi;
  Ref<Image> panelPicture;
  Ref<Text> ZhangChangDiXingXianShi;
  Ref<Text> advice;  // what decides such a battle
  Ref<Animator> ZhanDouKaiShiJieMianBeiJing;  // the ground behind it
  Clip clip;
  Ref<SoundSource> audio;
  Ref<MainManagerController> mainManagerController;
};
