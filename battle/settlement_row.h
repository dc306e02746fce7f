// How one hero came out of the battle: a row of the settlement.
#pragma once

#include <array>
#include <string>

#include "battle/aftermath.h"
#include "platform/controls.h"

class MainManagerController;

class JieSuanLan : public Component {
 public:
  void GengXinShow(const Aftermath::Fighter& who, MainManagerController& mainmanager, int MvpTag);
  void JiuZhu();  // asks for its rescue
  void JiuZhiChengGongShuaXin();
  void showRemedy();  // on its button: whether he can still be saved

  int JueSeHaoMa = 0;
  Ref<Image> TouXiang;
  std::array<Ref<Text>, 7> XinXi;
  Ref<Object> MvpXianShi, ZhiLiaoXianShi;
  Ref<MainManagerController> mainManagerController;
  std::string NameTag, Name;

 private:
  void showState(const std::string& state);
};
