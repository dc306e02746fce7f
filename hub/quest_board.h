// The board with the daily quests.
#pragma once

#include <array>

#include "platform/controls.h"

class sceneB;

class RenWuContrroller : public Component {
 public:
  void HuoQuMeiRiRenWu();      // a new day
  void RenWuGengXinXianShi();  // draws all of them
  void GengXinAnNiu();         // the player asks for new ones
  void XuanZeLingQuAnNiu(int RenWuWeiZhi);
  void LiaoTian();

  std::array<Ref<Text>, 12> RenWuMingChengXianShi, RenWuWenZiXianShi, LingQuAnNiuText;
  std::array<Ref<Object>, 12> LingQuAnNiu, YiWanChengXianShi;
  std::array<Ref<Bar>, 12> progress;
  std::array<Ref<Text>, 1> WenZiXinXiText;  // what the board's keeper says
  Ref<sceneB> _sceneB;
  // When there will be new quests, and the button that asks for them; the town's clock sees to both.
  Ref<Text> XiaFangTiShi;
  Ref<Object> ShouDongGengXinAnNiu;
  Ref<Object> lost;  // says, beside that button, that new quests take unclaimed rewards away

 private:
  void draw(int quest);
  void warn();
};
