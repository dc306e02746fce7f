#include "startup/title.h"

#include "hub/remark.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "startup/data_components.h"
#include "startup/new_game.h"
#include "startup/save_fixes.h"
#include "store/cost.h"
#include "store/dungeon.h"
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
}

void sence0::ShouJiDengLuBuFen() {
  Game::current().display.frameRate = 60;
  for (const Ref<Object>& button : ShouJiPingTaiButton) button->show();
  remindOfSaves();
}

void sence0::onStart() {
  TiaoZheng();
  DataManager->get<DataManagement>()->JinRuDuQu();
  audio->play();
  fitCamera();
}

void sence0::TiaoZheng() {
  const std::string notice = fixSave();
  if (notice.empty()) return;
  TiShiKuangText->set(notice);
  TiShiKuang->show();
}

// --- Settings -----------------------------------------------------------------------------------------------------

// The title knows two layouts; the hub's largest one counts as the phone's.
void sence0::fitCamera() { camera->size = settings::layout() == settings::largeScreen ? 5.3f : 5.075f; }

void sence0::BeiJingYinYueButton() { settings::turn(settings::musicOff()); }
void sence0::YinXiaoButton() { settings::turn(settings::effectsOff()); }
void sence0::ChuangKouHuaButton() { settings::turnWindow(); }

void sence0::FenBianLvButton() {
  const bool large = settings::layout() == settings::largeScreen;
  settings::layout() = large ? settings::phone : settings::largeScreen;
  fitCamera();
}

void sence0::DianJiYinXiao() { cue("click"); }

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
  const int music = settings::musicOff(), effects = settings::effectsOff(), reminded = noReminder();
  beginNewGame();  // with a layout and a window of its own: the next start gives the window its mode
  settings::musicOff() = music;  // what a newcomer has only just set
  settings::effectsOff() = effects;
  noReminder() = reminded;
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
  fitCamera();  // the settings went too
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
  const std::string name = properName(sr);
  const auto refuse = [this](const char* why) {
    remark(*WenBenTiShi, why, [this, refused = sr] { return sr == refused; });
  };
  if (name.empty()) return refuse("名字最少要一个字!");
  if (SavedInt(money::coupons) < renameCoupons) return refuse("点券不够！");
  if (lengthOf(name) > longestName) return refuse("名字太长！");
  WenBenTiShi->set("花费100点券,成功改名为" + name);
  playerName() = name;
  SavedText(dungeon::ownCharacter, "_NAME") = name;
  SavedInt(money::coupons) -= renameCoupons;
  MingZiXiuGaiQueRenAnNiu->hide();
}

// --- A word about saves -------------------------------------------------------------------------------------------

void sence0::remindOfSaves() {
  if (CunDangTiShi) CunDangTiShi->show(noReminder() == 0);
}

void sence0::BuZaiXianShiCunDangTiShi() { noReminder() = 1; }

COMPONENT(sence0, ImageA, ImageB, StartGameButton, NewGameAButton, DataManager, TiShiKuang, TiShiKuangText,
          CunDangTiShi, audio, camera, ShouJiPingTaiButton, ShuRuKuang, sr,
          WenBenTiShi, MingZiXiuGaiQueRenAnNiu, ShouJiDengLuBuFen, TiaoZheng, BeiJingYinYueButton, YinXiaoButton,
          FenBianLvButton, ChuangKouHuaButton, DianJiYinXiao, IfDate, StartGame, NewGameA, NewGameB, ExitNewGameB,
          ClareGame, ClareGameB, ExitClareGameB, ExitGame, StartGaiMing, change, QueRenButton, BuZaiXianShiCunDangTiShi)
