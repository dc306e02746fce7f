// Something that lies on the battlefield and can be picked up.
#pragma once

#include <string>

#include "platform/animation.h"
#include "platform/controls.h"

class MainManagerController;

class ZhanChanghuoDeWuPin : public Component {
 public:
  void creatWupin(const std::string& Equiptag, int QiangHua, int WuPinShuLiang,
                  MainManagerController& managerController);
  void GetWuPin(const Ref<Object>& Role);  // a unit takes it
  void GetWuPin();                         // the player gets it after the battle
  void BaoCunDaoCangKu(const std::string& _WuPinTag);
  void ChuanChengPanDuan(const std::string& WuPinTag, const std::string& ChuanChengOrShenQi);

  std::string WuPinTag;
  Ref<Image> sprite;
  Ref<MainManagerController> _managerController;
  Ref<Animator> anim;
  Ref<Text> WuPinNameText;
  int WuPinQiangHua = 0, _ShuLiang = 1;
  std::string WuPinZhongLei;    // its kind: "消耗品", "材料", "工具", "货币"; anything else is gear
  std::string CongNaLiDiaoLuo;  // "Player": it belonged to a fallen hero of the player
  Ref<Object> sparkle;
  bool ShiFouBeiHuoQu = false;

 private:
  void takenAway();
  void vanish();
};
