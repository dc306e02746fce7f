#include "campaign/map/attack_marker.h"

#include "hub/event.h"
#include "hub/scene_b.h"
#include "platform/object.h"

void ZhanYiBeiGongJiDongHua::KaiShiZhanDou() {
  // The report sends another army: not while he answers this one, or lines up against one.
  if (_sceneB->ArmyShow->shown() || _sceneB->ZhanYiDiRenJinGongJieMian->shown() || findOne<EventDialog>()) return;
  _sceneB->XuanZeYingZhanDiRen(ZhanDouTag);
}

COMPONENT(ZhanYiBeiGongJiDongHua, ZhanDouTag, _sceneB, KaiShiZhanDou)
