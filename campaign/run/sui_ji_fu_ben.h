// A campaign run as the player sees it: the map with its days, the enemy's attacks, the events, and the end. Screens
// call JunZiBuDuiText() after a trade: it draws new weather, too.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"
#include "platform/sound/sounds.h"

class ZhanYiJieDianGuanLi;
namespace run {
struct Spoils;
}
class sceneB;

class SuiJiFuBen : public Component {
 public:
  // --- Into a run ---
  void NewMaoXian_0();  // sets everything up, by the rules that were chosen
  void NewMaoXian_1();  // enters it
  void JiXuMaoXian();   // goes on with it
  void StartSuiJiFuBen();  // the start of a day, also after each battle: what has happened, what comes?
  void GuDingJieDianUpDate();
  void ChuCiJinRuTiShi();    // explains the map, once
  void ShuaXinDouJiChang();  // today's opponent in the arena
  void leave();  // to the town; the run waits

  // --- Days ---
  void XiaHuiHe();
  void XinHuiHeShouRu();
  void XinHuiHeXianShi();
  void XingDongPanDing();  // whether everybody has fought today
  void onSaveChange() override;

  // --- The map, and who attacks ---
  ZhanYiJieDianGuanLi& chapter();  // this run's
  void DuQuJieDian();  // after nodes changed hands: that also decides whom a pending attack strikes
  void DiJunJinGong();
  bool attacked() const;  // an enemy waits for an answer

  // --- Events ---
  void MeiHuiHeShiJianDiaoYong();  // asks the story what comes next
  void DianJiShiJianChuFa();
  void ChuFaJuDianShiJian(int tag);

  // --- What is shown ---
  void JunZiBuDuiText();  // after anything at the edge changed; funds, grain and the legion follow the save by themselves
  void MudiXianShi();     // the fallen

  // --- The end ---
  void GuanJianJieDianPanDuan();
  void JieShuBenJuZhanYi();  // victory

  // The campaign's music rests while the player does something else.
  void music(bool on);

  std::vector<Ref<Object>> zhanYiJieDianGuanLis;  // the chapters
  Ref<Image> ZhuJueTouXiang;
  struct Edge { enum { day = 2, countdown, title, kills }; };
  std::array<Ref<Text>, 7> _JunZiBuDuiText;  // of the map
  Ref<Image> BaiTianOrHeiYeTuPian;
  Ref<Object> TiShi;
  Ref<Text> TiShitext;
  Ref<Object> XinYouXiTiShi;
  Ref<Text> XinYouXiTiShitext;
  Ref<Object> XinHuiHeTiShiKuang;
  std::array<Ref<Text>, 9> XinHuiHeTiShiXinXi;  // a line each
  Ref<Text> todaysAttack;  // stands above them
  std::vector<Ref<Object>> DiJunJinGongJieMian;  // the first one: an enemy is coming
  Ref<Object> ShiJianChuFaTiXing;
  Ref<Text> ShiJianChuFaTiXingText;
  Ref<Object> TongGuanTiShi;
  struct End { enum { headline, kills, medals, gold, coupons, skillPoints, experience, grade }; };
  std::array<Ref<Text>, 8> TongGuanTiShitext;
  Ref<Text> MuDiText;
  Ref<Object> SheZhiJieMian;  // the menu
  std::vector<Clip> BGMSounds;
  Ref<SoundSource> _audio;
  Ref<sceneB> _sceneB;
  Ref<Object> DiTuImage;           // the map's picture, under which attackers are shown
  Ref<Image> land;
  Ref<Object> HuiHeJieShuTiShi;    // everybody has acted today
  Ref<Object> DiRenJinGongTuBiao;  // template of an attacker
  Ref<Object> TiShiJieMian;        // shown at the first visit

  int ShiJianTag = 0;  // what the story answered last
  bool XingDongWanBi = false;
  Ref<Object> rongqi1, rongqi2;  // the attackers that are shown

 private:
  void say(const std::string& message);
  std::string attackToday();
  void showAttack(int enemy);
  void hideAttacks();
  void tellCountdown();  // to the next attack
  void finish(const std::string& headline, const run::Spoils& spoils, const std::string& grade);
  void lose(const std::string& reason);
};
