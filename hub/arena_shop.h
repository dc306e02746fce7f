// The arena's shop: heirlooms and materials for trophies.
#pragma once

#include "platform/controls.h"

class JingJiChangShangDian : public Component {
 public:
  Ref<Text> ShengYuShuaXinShiJian;  // when new goods come; the town's clock writes it
};
