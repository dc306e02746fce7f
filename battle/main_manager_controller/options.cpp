// The settings panel of a battle. Each button changes a setting of the player and its own words.
#include "battle/battle_music.h"
#include "battle/enemy_ai.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/weather.h"
#include "store/settings.h"

namespace {

constexpr const char* onOff(bool on) { return on ? "开" : "关"; }

}  // namespace

void MainManagerController::showOptions() {
  const auto set = [](const char* key) { return store().getInt(key) != 0; };
  SoundShowText->text = onOff(!set("BGMSound"));
  EffectSoundShowText->text = onOff(!set("EffectSound"));
  YiDongFangShiText->text = set("YiDongFangShi") ? "移动方式:快速" : "移动方式:经典";
  YiDongSuDuText->text = set("YiDongSuDu") ? "x2" : "x1";
  PuGongFanWeiText->text = onOff(set("XianShiPuGongFanWei"));
  KuaiSuJieShuAnNiuText->text = onOff(set("KuaiSuJieShuHuiHe"));
  ChuangKouHuaButtonText->text = settings::windowed() ? "窗口" : "全屏";
  const int mode = store().getInt("PlayerSelfMotion");
  PlayerSoliderText->text = mode == 0 ? "当前:士兵手动" : "当前:士兵自动";
  PlayerSelfMotionText->text = mode == 0 ? "当前:全军手动" : mode == 2 ? "当前:全军自动" : "当前:部分自动";
  looks::show(FanHuiImage, set("FanHui"));
}

void MainManagerController::Sound_Button() {
  settings::turn(settings::musicOff());
  showOptions();
  if (const Ref<BatterSound> music = _Camare->get<BatterSound>()) music->BoFangWoFangBGM();
}

void MainManagerController::EffectSound_Button() {
  settings::turn(settings::effectsOff());
  showOptions();
  if (tianQiKongZhi) tianQiKongZhi->hear();
}

void MainManagerController::YiDongFangShiXiuGai() {
  settings::turn(SavedInt("YiDongFangShi"));
  showOptions();
}

void MainManagerController::YiDongSuDuXiuGai() {
  enemyAI->YiDongSuDu = settings::turn(SavedInt("YiDongSuDu")) ? 2000 : 1000;
  showOptions();
}

void MainManagerController::XianShiPuGongFanWei() {
  settings::turn(SavedInt("XianShiPuGongFanWei"));
  showOptions();
}

void MainManagerController::KuaiSuJieShuHuiHeButton() {
  const SavedInt fast("KuaiSuJieShuHuiHe");
  if (fast == 0 || fast == 1) fast = 1 - fast;
  showOptions();
}

void MainManagerController::ChuangKouHuaButton() {
  settings::turnWindow();
  showOptions();
}

void MainManagerController::FanHui() {
  settings::turn(SavedInt("FanHui"));
  showOptions();
}
