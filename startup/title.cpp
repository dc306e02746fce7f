#include "startup/title.h"

#include "platform/game.h"
#include "startup/data_components.h"
#include "startup/login.h"
#include "startup/new_game.h"
#include "startup/save_fixes.h"
#include "store/cost.h"
#include "store/player_name.h"
#include "store/scene_change.h"
#include "store/settings.h"

namespace {

constexpr int renameCoupons = 100;

SavedInt noReminder() { return SavedInt("CunDangTiShi"); }

}  // namespace

// --- The start ----------------------------------------------------------------------------------------------------

void sence0::onCreate() {
  ShouJiDengLuBuFen();
  settings::fitScreen();
  showWindowMode();
}

void sence0::ShouJiDengLuBuFen() {
  Game::current().display.frameRate = 60;
  for (const Ref<Object>& button : ShouJiPingTaiButton) button->show();
  remindOfSaves();
}

void sence0::onStart() {
  TiaoZheng();
  DataManager->get<DataManagement>()->JinRuDuQu();
  showSettings();
}

void sence0::TiaoZheng() {
  const std::string notice = fixSave();
  if (notice.empty()) return;
  TiShiKuangText->set(notice);
  TiShiKuang->show();
}

// --- Settings -----------------------------------------------------------------------------------------------------

void sence0::showSettings() {
  const bool music = settings::musicOff() == 0, phone = settings::layout() != settings::largeScreen;
  SheZhiJieMianText[0]->set(music ? "开" : "闭");
  if (!music) audio->stop();
  if (music && !audio->playing()) audio->play();
  SheZhiJieMianText[1]->set(settings::effectsOff() == 0 ? "开" : "闭");
  SheZhiJieMianText[3]->set(phone ? "手机" : "电脑");
  camera->size = phone ? 5.075f : 5.3f;
}

void sence0::showWindowMode() { SheZhiJieMianText[4]->set(settings::windowed() ? "窗口" : "全屏"); }

void sence0::BeiJingYinYueButton() {
  settings::turn(settings::musicOff());
  showSettings();
}

void sence0::YinXiaoButton() {
  settings::turn(settings::effectsOff());
  showSettings();
}

void sence0::FenBianLvButton() {
  const bool phone = settings::layout() != settings::largeScreen;
  settings::layout() = phone ? settings::largeScreen : settings::phone;
  showSettings();
}

void sence0::ChuangKouHuaButton() {
  settings::turnWindow();
  showWindowMode();
}

void sence0::DianJiYinXiao() {
  if (settings::effectsOff() == 0) audio->playOnce(audioClip);
}

// --- Menu ---------------------------------------------------------------------------------------------------------

void sence0::IfDate() {
  const bool begun = SavedInt("CleanUpDate") == 1;
  StartGameButton->show(begun);
  NewGameAButton->show(!begun);
}

void sence0::StartGame() {
  // The data object goes along; of several titles, only the last one's.
  for (const Ref<DataManagement>& data : findAll<DataManagement>()) {
    if (&data->object() != DataManager.get()) destroy(data->object());
  }
  DataManager->keep();
  goTo("senceB");
}

void sence0::NewGameA() {
  if (store().has(playerName().key())) return ClareGame();
  ImageA->show();
  StartGameButton->hide();
  NewGameAButton->hide();
  listenToName();
}

void sence0::NewGameB() {
  beginNewGame();
  settings::fitScreen();  // a new game brings settings of its own
  goTo("senceB");
}

void sence0::ExitNewGameB() {
  ImageA->hide();
  IfDate();
}

void sence0::ClareGame() { ImageB->show(); }

void sence0::ClareGameB() {
  ImageB->hide();
  store().clear();
  IfDate();
  // The settings went too.
  settings::fitScreen();
  showWindowMode();
  showSettings();
}

void sence0::ExitClareGameB() { ImageB->hide(); }
void sence0::ExitGame() { Game::current().display.quit = true; }

// --- Another name -------------------------------------------------------------------------------------------------

void sence0::listenToName() {
  if (ShuRuKuang->changed.contains("sence0.change")) return;
  Action tell;
  tell.component = *this;
  tell.operation = "change";
  ShuRuKuang->changed.list.push_back(tell);
}

void sence0::StartGaiMing() {
  listenToName();
  WenBenTiShi->set("你现在叫" + playerName().get() + "。改名花费" + std::to_string(renameCoupons) + "点券，你有" +
                   std::to_string(SavedInt(money::coupons)) + "点券。");
}

void sence0::change(const std::string& tx) {
  sr = tx;
  MingZiXiuGaiQueRenAnNiu->show();
}

void sence0::QueRenButton() {
  if (sr.empty()) return;
  if (SavedInt(money::coupons) < renameCoupons) return WenBenTiShi->set("点券不够！");
  if (lengthOf(sr) > longestName) return WenBenTiShi->set("名字太长！");
  WenBenTiShi->set("花费100点券,成功改名为" + sr);
  playerName() = sr;
  SavedInt(money::coupons) -= renameCoupons;
  MingZiXiuGaiQueRenAnNiu->hide();
}

// --- A word about saves -------------------------------------------------------------------------------------------

void sence0::remindOfSaves() {
  if (CunDangTiShi) CunDangTiShi->show(noReminder() == 0);
}

void sence0::BuZaiXianShiCunDangTiShi() { noReminder() = 1; }

COMPONENT(sence0, ImageA, ImageB, StartGameButton, NewGameAButton, DataManager, TiShiKuang, TiShiKuangText,
          CunDangTiShi, SheZhiJieMianText, audio, audioClip, camera, dengLu, ShouJiPingTaiButton, ShuRuKuang, sr,
          WenBenTiShi, MingZiXiuGaiQueRenAnNiu, ShouJiDengLuBuFen, TiaoZheng, BeiJingYinYueButton, YinXiaoButton,
          FenBianLvButton, ChuangKouHuaButton, DianJiYinXiao, IfDate, StartGame, NewGameA, NewGameB, ExitNewGameB,
          ClareGame, ClareGameB, ExitClareGameB, ExitGame, StartGaiMing, change, QueRenButton, BuZaiXianShiCunDangTiShi)
