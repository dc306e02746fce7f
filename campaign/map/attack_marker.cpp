#include "campaign/map/attack_marker.h"

#include "campaign/map/map_screen.h"
#include "hub/event.h"
#include "hub/scene_b.h"
#include "platform/cue.h"
#include "platform/object.h"

void ZhanYiBeiGongJiDongHua::KaiShiZhanDou() {
  // The report says whom he meets next: not while he answers another one, or lines up.
  if (_sceneB->ArmyShow->shown() || _sceneB->ZhanYiDiRenJinGongJieMian->shown() || findOne<EventDialog>()) return;
  const Ref<ChuangGuanController> map = findOne<ChuangGuanController>();
  const bool news = map && map->TiShi && map->TiShi->shown();  // what came of an event's battle, for instance
  if (news || _sceneB->XinXiTiShiKuang->shown()) return after(0.1f, "KaiShiZhanDou");  // one paper after the other
  if (map) map->closePlace();  // the report lies alone on the table
  cue("danger");
  _sceneB->XuanZeYingZhanDiRen(ZhanDouTag);
}

COMPONENT(ZhanYiBeiGongJiDongHua, ZhanDouTag, _sceneB, KaiShiZhanDou)
