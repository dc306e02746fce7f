// The way into the dungeons: which one, and how hard. A run that waits goes on at once.
#pragma once

#include <array>
#include <string>

#include "platform/controls.h"

class DiLaoManage;
class sceneB;

class DiLaoMoShiXuanZe : public Component {
 public:
  void knock();  // from the town: it may still be closed
  void JinRuJieMian();
  void XuanZeMoShi(const std::string& MoShiTag);
  void NanDuXuanZe();  // the next difficulty
  void XianShiDangQianNanDu();
  void askToBegin();  // a campaign would be lost
  void begin();

  Ref<Object> MoShiXuanZeJieMian;
  Ref<Object> DiLaoJieMian;
  Ref<DiLaoManage> diLaoManage;
  std::array<Ref<Button>, 2> MoShiButton;  // endless, bosses
  std::array<Ref<Text>, 2> MoShiText;
  struct Start { enum { anew, goOn }; };
  std::array<Ref<Button>, 2> KaiShiButton;
  std::array<Ref<Object>, 3> chosen;  // marks the mode: random, endless, bosses
  Ref<Text> NanDuXuanZeText, NanDuXinXiTiShiText;
  Ref<Object> ChuCiJinRuTiShi, campaignWarning;
  Ref<sceneB> _sceneB;
};
