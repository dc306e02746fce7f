#include "campaign/map/attack_marker.h"

#include "hub/scene_b.h"
#include "platform/object.h"

void ZhanYiBeiGongJiDongHua::KaiShiZhanDou() { _sceneB->XuanZeYingZhanDiRen(ZhanDouTag); }

COMPONENT(ZhanYiBeiGongJiDongHua, ZhanDouTag, _sceneB, KaiShiZhanDou)
