#include "hub/exchange_shop.h"

COMPONENT(ShangChengController, GengXinShiJian)
