#include "hub/arena_shop.h"

COMPONENT(JingJiChangShangDian, ShengYuShuaXinShiJian)
