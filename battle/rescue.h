// Heroes who fell can be treated or brought back, one at a time, until the battle is left.
#pragma once

#include <array>

#include "platform/controls.h"

class JieSuanLan;

class Rescue : public Component {
 public:
  void JiuZhiXinXiJieMian(int i, const Ref<JieSuanLan>& _jieSuanLan);  // about the hero of this row
  void FuHuoAnNiu();
  void QueRenJiuZhi(int JiuZhiLeiBie);  // 0 treats, 1 revives with a potion, 2 with a revival of the run

  Ref<Object> JiuZhiJieMian, ZhiLiaoButton, FuHuoButton, FuHuoJieMian;
  Ref<Text> JiuZhiXinXi;
  std::array<Ref<Text>, 2> DaoJuXinXi;

 private:
  void countDownRevivals();

  Ref<JieSuanLan> jieSuanLan;
  int JiuZhi_WeiZhi = 0, JiuZhi_JiaGe = 0;  // the hero's position, and the price
  bool GuHuoButtonAnXia = false;
};
