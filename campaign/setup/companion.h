// Who goes along: the last choice before a campaign run, and the party that it makes.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/controls.h"

class YingXiongXuanZe;

namespace companion {

// Recruited for the account, or here on trial.
bool willing(std::string_view hero);
// The protagonist and this hero take the first two places of the roster and of the formation.
void setOut(std::string_view hero);

}  // namespace companion

// One hero of the offer.
class CompanionCard : public Component {
 public:
  int number = 0;
  Ref<Image> JueSeTouXiang;
  Ref<Text> JueSeName, JueSeXinXi, profession;
  Ref<YingXiongXuanZe> page;

  void choose();
};

class YingXiongXuanZe : public Component {
 public:
  void ShuaXinXianShi();
  void XuanZe(int Tag);
  void QueRenButton();

  std::vector<Ref<CompanionCard>> cards;
  Ref<CompanionCard> card;  // their template
  Ref<Object> cardRows;     // where they are laid
  std::string CurrentNameTag;
  Ref<Object> XinXiTiShiKuang;  // "this one?"
  Ref<Text> XinXiText, story, numbers;
  Ref<Image> portrait;
  Ref<Text> ZuiZhongXinXiText;
};
