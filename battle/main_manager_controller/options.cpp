// The settings of a battle. Their panel shows them as the save has them.
#include "battle/battle_music.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "store/settings.h"

void MainManagerController::Sound_Button() {
  settings::turn(settings::musicOff());
  if (const Ref<BatterSound> music = _Camare->get<BatterSound>()) music->BoFangWoFangBGM();
}

void MainManagerController::EffectSound_Button() { settings::turn(settings::effectsOff()); }
void MainManagerController::XianShiPuGongFanWei() { settings::turn(SavedInt("XianShiPuGongFanWei")); }
void MainManagerController::ChuangKouHuaButton() { settings::turnWindow(); }

void MainManagerController::YiDongFangShiXiuGai() {
  YiDongFangShiText->text = settings::turn(SavedInt("YiDongFangShi")) ? "移动方式:快速" : "移动方式:经典";
}

void MainManagerController::YiDongSuDuXiuGai() { settings::turn(settings::doubleSpeed()); }

void MainManagerController::KuaiSuJieShuHuiHeButton() {
  const SavedInt fast("KuaiSuJieShuHuiHe");
  if (fast == 0 || fast == 1) settings::turn(fast);
}

void MainManagerController::FanHui() {
  const SavedInt open("FanHui");
  open = open == 0;
  looks::show(FanHuiImage, open != 0);
}

void MainManagerController::closeHelp() {
  looks::hide(FanHuiImage);
  SavedInt("FanHui") = 0;
}
