// The small icon of a status on the information bar; a press tells what the status does.
#pragma once

#include <string>

#include "platform/controls.h"

class MoveController;

class ZhuangTaiTuBiao : public Component {
 public:
  void TuPianJiaZai(const std::string& name);
  void XuanZeZhuangTai();

  int ZhuangTaiTag = -1;   // none: it counts the hits of the last attack
  bool endsFirst = false;  // before the unit's next turn: commanders soon shake off what would hold them
  Ref<Text> ZhuangTaiName, ZhuangTaiCengShu;
  Ref<Image> ZhaungTaiTuPian;
  Ref<MoveController> moveController;
  std::string ZhuangTaiJieShao;
};
