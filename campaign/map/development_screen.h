// A stronghold's development: the officer who sees to trade, farming and military skill, and the tree of what the troops
// can learn.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "campaign/run/development.h"
#include "campaign/run/training.h"
#include "hub/price.h"
#include "platform/controls.h"

class BuDuiShengJi;
class ChuangGuanController;
class SuiJiFuBen;

class JuDianKaiFa : public Component {
 public:
  void GengXinXianShi();
  void GengXinXianShiShouRu();
  void ShangYeKaiFa() { choose(development::Work::trade); }
  void NongYeKaiFa() { choose(development::Work::farming); }
  void JunShiKaiFa() { choose(development::Work::military); }
  void QueRenKaiFa();
  // The tree.
  void BuDuiGengXinXianShi();
  void XuanZhongBuDuiShengJiAnNiu(int XunLianTag);
  void QueRenShengJi();

  int DangQianJuDian = 0;  // the stronghold
  std::string DangQianKaiFaXiangMuText;
  int YingXiongJiShu = 99;
  int junzishouru = 0, junliangshouru = 0;
  int DangQianShengJiTag = 0, BuDuiShengJiHuaFei = 0;

  Ref<Text> WenGuanDuiHuaXinXi;
  struct Works { enum { trade, farming, funds, grain, military }; };
  std::array<Ref<Text>, 5> KaiFaXiangMuText;
  std::array<Ref<Bar>, 3> KaiFaXiangMuSlider;
  Ref<Bar> JiShuZhiSlider;
  struct Left { enum { funds = 2, grain, heroes, points }; };
  std::array<Ref<Text>, 6> ZongShouRuXianShiText;
  std::array<Ref<Button>, 3> works;
  std::array<Ref<Text>, 3> price;  // of each
  Ref<Price> cost;                 // of the chosen one
  Ref<Object> QueRenButton, ZhiXingLi, TiShiJieMian;
  Ref<Comparison> gain;
  std::vector<Ref<BuDuiShengJi>> _BuDuiShengJi;
  Ref<Object> BuDuiXunLianQueRenKuang;
  struct Lesson { enum { name, effect, answer }; };
  std::array<Ref<Text>, 3> BuDuiXunLainXinXi;
  struct Learn { enum { now, noPoints }; };
  std::array<Ref<Object>, 2> ShengJiAnNiu;
  Ref<Object> medal;  // for what is learned
  Ref<Text> needs;
  std::array<Ref<Text>, 4> tiers;  // the heads of the tree's columns
  Ref<Text> next;                  // when there is something new to learn
  Ref<Comparison> lesson;
  Ref<SuiJiFuBen> suiJiFuBen;

 private:
  void choose(development::Work work);
  void showWorks();
  void showBalance();
  void showLesson();
  void mark(std::optional<development::Work> chosen);
  std::optional<development::Work> work_;
};

// One training in the tree.
class BuDuiShengJi : public Component {
 public:
  int XunLianTag = 0;
  Ref<JuDianKaiFa> juDianKaiFa;
  Ref<Object> ShengJiWanCheng;  // it is learned
  Ref<Text> caption;
  Ref<Frame> way;  // from the training before it

  void UpdateShow_BuDuiXunLian();
  void XuanZhongButton() { juDianKaiFa->XuanZhongBuDuiShengJiAnNiu(XunLianTag); }
};
