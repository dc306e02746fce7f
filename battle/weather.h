// Sun, rain and night over the battlefield.
#pragma once

#include <array>
#include <vector>

#include "platform/clockwork.h"
#include "platform/object.h"
#include "platform/sound/sounds.h"

class TianQiKongZhi : public Component {
 public:
  void TianQiBianHua();
  std::array<Ref<Object>, 2> BaiTianOrHeiYe;  // day and night
  std::array<Ref<Object>, 3> TianQiYuZhiTi;   // light rain, heavy rain, clouds
  std::array<Ref<Object>, 2> gloom;           // of light and heavy rain, over the field but under what has to be read
  std::vector<Clip> TianQiYinXiao;
  Ref<SoundSource> audio;

 private:
  void hear();
};

// Streaks of rain over its whole box.
class RainLook : public Component {
 public:
  int drops = 100;
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;

 private:
  Tick lastMove(int drop) const;
};
