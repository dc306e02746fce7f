// The dialogue with which a run begins, and the gift for a newcomer.
#pragma once

#include <string>
#include <vector>

#include "platform/controls.h"

// A dialogue: who speaks, and what. Each press goes on by a line; after the last one the end is offered.
class DuiHuaKongZhi : public Component {
 public:
  void DuiHuaKaiShi();
  void JiXu();
  void JieShu();
  void TouXiangDuQu(const std::string& Name);

  Ref<Object> DuiHuaKuang;
  Ref<Image> TouXiang;
  Ref<Text> MingZiXianShi, WenZi;
  std::vector<std::string> MingZi, DuiHuaNeiRong;  // speakers and lines
  Ref<Object> JiXuAnNiu, JieShuAnNiu;
  int DangQianWeiZhi = 0;  // the next line
};

// Chooses the dialogue of the chapter. Its end lets the events of the run begin.
class XinYouXiLiuCheng : public Component {
 public:
  void DuiHuaKuangShow();
  void YouXiZhengShiKaiShi();

  std::vector<Ref<Object>> XinYouXiDuiHua, XinYouXiDuiHuBeiJing;  // dialogues, and what is seen behind them
};

class XinShouJiaoCheng : public Component {
 public:
  void XinShouWanJiaFuLi();

  Ref<Object> TiShiJieMian;
  Ref<Text> TiShiWenZi;
};
