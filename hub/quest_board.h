// The board with the daily quests.
#pragma once

#include "platform/controls.h"

class RenWuContrroller : public Component {
 public:
  // When there will be new quests, and the button that asks for them; the town's clock sees to both.
  Ref<Text> XiaFangTiShi;
  Ref<Object> ShouDongGengXinAnNiu;
};
