// The board with the daily quests.
#pragma once

#include <array>

#include "hub/quests.h"
#include "platform/controls.h"

class sceneB;

// What a quest asks for and brings, in pictures and numbers.
class QuestCard : public Component {
 public:
  int quest = 0;
  Ref<Image> wanted;  // on the bounty's card
  Ref<Text> count;
  Ref<Bar> progress;
  Ref<Object> ready;  // around the button that claims it
  std::array<Ref<Image>, 3> things;
  std::array<Ref<Text>, 3> amounts;
  void onSaveChange() override;
};

class RenWuContrroller : public Component {
 public:
  void HuoQuMeiRiRenWu();      // a new day
  void RenWuGengXinXianShi();  // draws all of them
  void GengXinAnNiu();         // the player asks for new ones
  void XuanZeLingQuAnNiu(int RenWuWeiZhi);
  void read(int quest);  // in its own words, on the letter
  void LiaoTian();

  std::array<Ref<Text>, quests::number> RenWuMingChengXianShi, RenWuWenZiXianShi, LingQuAnNiuText;
  std::array<Ref<Object>, quests::number> LingQuAnNiu, YiWanChengXianShi;
  Ref<Object> letter;
  Ref<Text> letterTitle;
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
