// The exchange of the town: goods for gold, coupons and medals.
#pragma once

#include "platform/controls.h"

class ShangChengController : public Component {
 public:
  Ref<Text> GengXinShiJian;  // when new goods come; the town's clock writes it
};
