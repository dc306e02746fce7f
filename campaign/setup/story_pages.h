// The story of the world, told on a few sheets at the first visit of the town. The last one asks who the player is.
#pragma once

#include <vector>

#include "platform/controls.h"

class sceneB;

class FuBenWaiShiJian_YouXiBeiJingJieShao : public Component {
 public:
  Ref<sceneB> _sceneB;
  std::vector<Ref<Object>> sheets;  // a pile, the first on top
  Ref<Object> back, next, last;     // what turns them, and what ends the story
  Ref<Text> place;                  // how far it is told

  void onCreate() override;
  void onStart() override;
  // Takes the uppermost sheet off the pile, or puts the last one back.
  void turnOver();
  void turnBack();
  void FanShuYinXiao();
  // On to the questions.
  void JieShu();

 private:
  void lay(size_t sheet, bool aside);
  void show();
  size_t open_ = 0;
};
