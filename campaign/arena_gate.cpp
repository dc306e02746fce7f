// The arena on a campaign's map: its host tells the rules, and leads one hero into the ring.
#include "hub/arena_shop.h"
#include "hub/scene_b.h"
#include "platform/cue.h"
#include "platform/object.h"
#include "store/arena.h"
#include "store/record.h"

namespace {

// The choice holds until the next one.
void markChosen(const std::array<Ref<Button>, 5>& modes) {
  for (int k = 0; k < 5; ++k) modes[static_cast<size_t>(k)]->look = arena::foes() == k + 1 ? "tab-on" : "button";
}

}  // namespace

void sceneB::DouJiChangImage() {
  cue("open");
  DouJiChangDuiHuaKuangText[Arena::says]->set(
      "欢迎来到斗技场!这一次的对手等级为 <color=green>" + std::to_string(arena::level()) +
      "</color> 级,\r\n斗技场战败的角色和正常战斗一样是会<color=yellow>重伤</color>和<color=red>死亡</color>的哦,还请注意!\r\n另外,竞技场战斗不加天数!,但是会消耗角色的行动力(开启了选项的话)");
  if (arena::trophies() < 0) arena::trophies() = 0;
  DouJiChangDuiHuaKuangText[Arena::standing]->set(arenaShop::standing());
  markChosen(arenaModes);
}

void sceneB::XuanZeZhanDou_DouJiChang() {
  DouJiChangDuiHuaKuangText[Arena::says]->set(
      "战斗每次只能出战一人,只有主将可上场战斗,可以根据自身强度以一敌多获取更高的奖励.请选择你要挑战的模式!\r\n(提示:1v1 奖励1倍,1v2 奖励1.2倍,1v3 奖励1.5倍,1v4 奖励1.7倍,1v5 奖励2倍)");
}

void sceneB::XuanZeTiaoZhanMoShi_DouJiChang(int tag) {
  arena::foes() = tag;
  markChosen(arenaModes);
  DouJiChangDuiHuaKuangText[Arena::says]->set("当前已选择1VS" + std::to_string(tag) + "模式,是否确认挑战!");
}

void sceneB::DouJiChangImage_QueRenZhanDou() {
  if (ItemRecord("DouJiChangTiaoZhanQuan").owned() < 1) {
    cue("refuse");
    return DouJiChangDuiHuaKuangText[Arena::says]->set("斗技场挑战卷不足!\r\n打了胜仗，有时会得到一张。");
  }
  DouJiChangDuiHuaKuang->hide();
  openFormation("斗技场", "斗技场");
}
