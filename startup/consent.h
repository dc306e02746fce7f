// The first scene asks once whether the player agrees to the privacy terms, then makes way for the title.
#pragma once

#include <array>

#include "platform/component.h"
#include "platform/sounds.h"

class YongHuYinSi : public Component {
 public:
  Ref<Object> panel;
  Ref<SoundSource> audio;
  std::array<Clip, 3> audioClips;  // agreed, refused, the scene begins

  void onStart() override;
  void TongYi();
  void BuTongYi();
};
