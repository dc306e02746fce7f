// The hall where the talents of the account are learned.
#pragma once

#include <array>
#include <string>

#include "hub/price.h"
#include "hub/talents.h"
#include "platform/controls.h"

class InnateSkillScript : public Component {
 public:
  void UpdatData();
  void Innate_Interfac(const std::string& tag);  // chooses a talent
  void Innate_Up();
  void Innate_Up_10();
  void ResetButton_Qian();  // asks first
  void ResetButton();

  std::string Current_TianfuTag;
  int JinBixiaohao = 0, DianQuanxiaohao = 0;  // what the next level costs, in gold and in coupons

  std::array<Ref<Text>, 37> InnateButtons;  // name and level of each
  Ref<Object> JianJieImage;                 // what is known of the chosen one
  Ref<Image> sign;
  struct Told { enum { name, level, effect }; };
  std::array<Ref<Text>, 3> told;
  Ref<Text> innateText, TiShiXinXiText, ChongZhiText;
  std::array<Ref<Button>, 2> QueRenShengJiButton;  // one level, ten levels
  Ref<Button> resetIt;
  Ref<Price> price;                                // of one
  Ref<Object> TiShiJieMian;                        // of the first visit

 private:
  void rise(int levels);
};

// Stands on the hall's sign: an arrow, while a talent can be paid.
class TalentNews : public Component {
 public:
  Ref<Object> arrow;
  void onSaveChange() override;
};

class TianFuButton : public Component {
 public:
  void XuanZeDangQianJiNeng();

  std::string TianFuTag;
  Ref<Image> sign;
  Ref<InnateSkillScript> innateSkillScript;
};
