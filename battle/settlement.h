// What the battle brought: counted while it lasts, and paid when the player first looks at it.
#pragma once

#include <array>
#include <string>

#include "platform/controls.h"
#include "store/battle.h"

class MoveController;

class Settlement : public Component {
 public:
  void decide(bool won);                    // writes the result, and what follows from it
  void HuoQuZhanChangDiaoLuoSuoYouDaoJu();  // shows the settlement; the first time, it pays
  void JunTuanJingYanPanDing();             // the legion learns
  void PingJiaJiSuan();                     // the grade

  // What was found on the field, and what the end added.
  std::array<int, 2> JinBiDianQuanDiaoLuo{};  // gold and coupons
  std::string HuoDeWuPinZongHe, HuoDeZhuangBeiText;
  int eWaiJunZiJiangLi = 0, eWaiDianQuanJiangLi = 0, JunLiangJiaoHuo = 0, douJiChangTianZhanQuan = 0,
      douJiChangJiangPai = 0;

  Ref<Text> outcome;          // in the panel that opens when the battle is over
  Ref<Object> GameOverImage;  // the settlement
  std::array<Ref<Text>, 13> JieSuan;
  Ref<Object> MuTi, FuWuTi;  // what a hero's row is made from, and where it stands
  std::array<Ref<Text>, 2> ZongShangHaiText_JieSuan;
  Ref<Text> PingJiaText;
  Ref<MoveController> moveController;

 private:
  void GengXinZongJieXianShi();
  void UpdateRoleDamageShow_JieSuan();
  void payDungeon(const std::string& gold, const std::string& coupons);
  void listFinds();
  // For whoever asked for the battle, and back again.
  battle::End soFar() const;
  void keep(const battle::End& end);

  float PingJiaTag = 0;  // what the grade is worth
  bool settled_ = false;
};
