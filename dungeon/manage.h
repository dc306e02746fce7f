// The dungeon: its floor, the party's way over it, and the course of a run. Everything that is shown follows the save,
// so whoever changes the run only writes it.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "dungeon/grid.h"
#include "dungeon/settlement.h"

class Animator;
class DiLaoGuanQiaShuJu;
class DiLaoShiJianGuanLi;
class sceneB;

class DiLaoManage : public Component {
 public:
  // --- The run (manage.cpp) ---
  void KaiShiXinYouXi();                   // asks whether it shall begin
  void KaiQiXinDiLao();                    // begins it
  void JiXuDiLaoMaoXian();                 // goes on where it was left: after a battle, a night, or a floor
  void goDown();                           // to the next floor
  void QiangZhiJieShu(float GameOverTag);  // ends it: 2 cleared, 3 no supplies, 1 given up, anything else a lost party
  bool WanJiaShiFouShiBai();               // those who fell have left; true when the player's own character did
  void BossJiBai();
  void leave();  // back to the town; the run waits
  void closeSettlement();
  void BGMSheZhi();
  void BGMSoundButton();
  void EffectSoundButton();
  // The message box of the dungeon.
  void tell(const std::string& text);

  // --- The floor (moves.cpp) ---
  void XuanZeJieDian(int jiediantag);  // a press on a cell: first tells what it is, then goes there
  void UpdateXianShi();                // the party stands somewhere: after a step, a battle, or at the beginning
  void welcome();                      // the first time, a paper explains the floor
  void DuQuDangQianJieDianShuJu();
  void WanJiaXinXiShuaXinXianShi();
  void ZhanDouJieDian();
  void ShiJianChuFa();
  void ShangDianJieDian_DaoJu();
  void ShangDianJieDian_ZhuangBei();
  void XuanZeWaJue();
  void WaJue(const std::string& FangXiang);  // "上", "下", "左" or "右"

  void onStart() override;
  void onSaveChange() override;

  std::vector<Ref<DiLaoGeZi>> diLaoGeZis;
  Ref<Object> WanJiaXianShi;  // the party on its way
  Ref<Animator> token;
  Ref<Text> stepPaid;
  int DangQianJieDianTag = 0;
  int ShangCeXuanZeTag = 99;
  bool KeCaoZuoKaiGuan = true;  // off while the party walks
  int RenShu = 0;

  Ref<Object> QueRenYiDongXianShi;  // marks the cell that was pressed
  struct Ahead { enum { type, detail, hint }; };
  std::array<Ref<Text>, 3> QueRenYiDongTextXianShi;  // of the cell, and whether one can go there
  std::array<Ref<Button>, 4> QueRenWaJueAnNiu;
  struct Digging { enum { title, tools }; };
  std::array<Ref<Text>, 2> QueRenWanJueJieMianText;
  Ref<Button> search;  // looks for what is buried where the party stands
  std::array<Ref<Object>, 14> ShangDianAnNiu;  // what can be done where the party stands: the tag is the cell's type

  Ref<Image> WanJiaTouXiang;
  std::array<Ref<Text>, 11> WanJiaXinXiText;
  Ref<Slider> BuJiShuSlider;
  Ref<Text> NanDuXinXi, stepCost;
  struct Sounds { enum { music, effects }; };
  std::array<Ref<Text>, 2> SoundsButtonText;
  std::array<Ref<Object>, 3> DiLaoMoShiJieMian;  // background, floor, choice of the mode
  Ref<Object> JieSuanJieMian;
  std::array<Ref<Text>, 10> JieSuanText;
  Ref<Object> TiShiKuang, TiShiJieMian;
  Ref<Text> TiShiKuangText;
  Ref<DiLaoShiJianGuanLi> diLaoShiJianGuanLi;
  Ref<DiLaoGuanQiaShuJu> diLaoGuanQiaShuJu;
  Ref<sceneB> _sceneB;

 private:
  void enter();
  void tellOf(int cell);
  void preview(const std::string& title, const std::string& detail, const std::string& hint);
  void mark(int cell, const std::string& hint);
  void unmark();
  void go(int cell);
  void payStep();
  void warnOfSupplies();
  void walk(int cell, std::string_view then);
  void halt();
  void takeResult();
  void showFloor();
  bool offer(std::string_view type);  // what can be done on such a cell, if anything

  bool settled_ = false;  // this run has been paid
  bool tellsOfDigging_ = false;  // until the next press on a cell, or the next floor
};
