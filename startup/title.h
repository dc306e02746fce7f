// The title screen: fills the save at every start, and leads into the game.
#pragma once

#include <string>
#include <vector>

#include "platform/camera.h"
#include "platform/component.h"
#include "platform/controls.h"
#include "platform/sound/sounds.h"

// The title's menu, its settings, the new player and the renamed one.
class sence0 : public Component {
 public:
  Ref<Object> ImageA;                           // a new game?
  Ref<Object> ImageB;                           // clear the save?
  Ref<Object> StartGameButton, NewGameAButton;  // what the menu offers with and without a game
  Ref<Object> DataManager;                      // carries the components of startup/data_components.h
  Ref<Object> TiShiKuang;                       // what the fixes of the save have to say
  Ref<Text> TiShiKuangText;
  Ref<Object> CunDangTiShi;                    // a word about saves
  Ref<SoundSource> audio;                      // the music
  Ref<Camera> camera;
  std::vector<Ref<Object>> ShouJiPingTaiButton;
  Ref<InputField> ShuRuKuang;  // the new name
  std::string sr;              // ... as it was typed last
  Ref<Text> WenBenTiShi;       // what became of it
  Ref<Object> MingZiXiuGaiQueRenAnNiu;

  void onCreate() override;
  void onStart() override;
  void ShouJiDengLuBuFen();
  void TiaoZheng();

  void BeiJingYinYueButton();
  void YinXiaoButton();
  void FenBianLvButton();
  void ChuangKouHuaButton();
  void DianJiYinXiao();

  void IfDate();
  void StartGame();
  void NewGameA();
  void NewGameB();
  void ExitNewGameB();
  void ClareGame();
  void ClareGameB();
  void ExitClareGameB();
  void ExitGame();

  void StartGaiMing();
  void change(const std::string& tx);
  void QueRenButton();

  void BuZaiXianShiCunDangTiShi();
  // Shows the word about saves, unless the player has had enough of it.
  void remindOfSaves();

 private:
  void fitCamera();
  void listenToName();
};
