#include "dungeon/events/altar.h"

#include "platform/object.h"

void DiLaoGuDingShiJian_5::KaiShi() { object().show(); }

COMPONENT(DiLaoGuDingShiJian_5, KeXuanZe, KaiShi)
