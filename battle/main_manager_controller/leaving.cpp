// The way out of a battle that is over.
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/party.h"
#include "battle/rescue.h"
#include "battle/saving.h"
#include "battle/settlement.h"
#include "platform/cue.h"
#include "store/battle.h"
#include "store/scene_change.h"

void MainManagerController::GuanQiaJieSuanButton() {
  looks::hide(QueRenJieShuZhanDouKuang);
  for (int position = 0; position < party::count(); ++position) {
    if (!Remedy(position).works()) continue;
    // Without the player's own character a dungeon run is over.
    lostByLeaving->text = kind::dungeon() && position == 0
                              ? "你自己还倒在地上。就这样离开，这次冒险就结束了。确认离开吗？"
                              : "还有倒下的同伴可以救回。就这样离开，他们将永远离队。确认离开吗？";
    return looks::show(QueRenJieShuZhanDouKuang);
  }
  if (left_) return;
  cue("battle/leave");
  leave(1);
}

void MainManagerController::QueRenTuiChuZhanDou() { leave(0); }
void MainManagerController::FanHuiButton() { leave(0); }

// The first way out that is taken counts: what the battle brought is saved once.
void MainManagerController::leave(float delay) {
  if (left_ || moveController->ZhanDouJinXing) return;
  left_ = true;
  moveController->settlement->pay();
  ZhungTaiCunChu(moveController->settlement->brought);
  setOut(delay, "JieMianTiaoZhuan");  // what is bought now would be lost
}

void MainManagerController::JieMianTiaoZhuan() {
  battle::progress() = battle::over;
  goTo("senceB");
}
