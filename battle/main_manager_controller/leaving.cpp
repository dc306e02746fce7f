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
#include "store/record.h"
#include "store/scene_change.h"

namespace {

// What whoever leaves now loses for good; "" for nothing.
const char* lostForGood() {
  // Without the player's own character a dungeon run is over, whoever else still stands.
  if (kind::dungeon() && party::hurt(0))
    return Remedy(0).works() ? "你自己还倒在地上。就这样离开，这次冒险就算失败。确认离开吗？"
                             : "你自己倒下了，冒险币不够救治。离开这里，这次冒险就算失败。";
  const bool potion = !kind::dungeon() && ItemRecord("ShengLingYao").owned() > 0;
  const char* lost = "";
  for (int position = 0; position < party::count(); ++position) {
    const SavedText state = party::state(position);
    const bool dead = potion && state == fates::fallen;
    if (state == fates::wounded || (dead && !party::bare(position)))
      return "还有倒下的同伴。就这样离开，他们将离队，身上的装备也带不回来。确认离开吗？";
    if (dead) lost = "还有倒下的同伴。就这样离开，他们将离队。确认离开吗？";
  }
  return lost;
}

}  // namespace

void MainManagerController::GuanQiaJieSuanButton() {
  lostByLeaving->text = lostForGood();
  const bool ask = !lostByLeaving->text.empty();
  looks::show(QueRenJieShuZhanDouKuang, ask);
  if (ask || battle::stage() == battle::left) return;
  cue("battle/leave");
  leave(1);
}

void MainManagerController::QueRenTuiChuZhanDou() { leave(0); }
void MainManagerController::FanHuiButton() { leave(0); }

// The first way out that is taken counts: what the battle brought is saved once.
void MainManagerController::leave(float delay) {
  if (battle::stage() == battle::left) return;
  moveController->settlement->pay();
  ZhungTaiCunChu(moveController->settlement->brought);
  setOut(delay, "JieMianTiaoZhuan");  // what is bought now would be lost
}

void MainManagerController::JieMianTiaoZhuan() {
  battle::progress() = battle::over;
  goTo("senceB");
}
