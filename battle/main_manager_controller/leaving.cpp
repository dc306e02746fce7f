// The way out of a battle that is over.
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/party.h"
#include "battle/saving.h"
#include "platform/cue.h"
#include "store/battle.h"
#include "store/scene_change.h"

void MainManagerController::GuanQiaJieSuanButton() {
  looks::hide(QueRenJieShuZhanDouKuang);
  const bool potion = ItemRecord("ShengLingYao").owned() >= 1;
  for (int position = 0; position < party::count(); ++position) {
    const SavedText state = party::state(position);
    if (state != "重伤" && (kind::dungeon() || state != "阵亡" || !potion)) continue;
    return looks::show(QueRenJieShuZhanDouKuang);  // somebody can still be saved
  }
  if (left_) return;
  cue("battle/leave");
  leave(1);
}

void MainManagerController::QueRenTuiChuZhanDou() { leave(0); }
void MainManagerController::FanHuiButton() { leave(0); }

// The first way out that is taken counts: what the battle brought is saved once.
void MainManagerController::leave(float delay) {
  if (left_) return;
  left_ = true;
  ZhungTaiCunChu();
  after(delay, "JieMianTiaoZhuan");
}

void MainManagerController::JieMianTiaoZhuan() {
  battle::progress() = "结束";
  goTo("senceB");
}
