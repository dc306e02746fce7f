// All members of the run: who they are, what they wear, how they look; and who has to go.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "platform/controls.h"

class ChuangGuanController;
class HeroButton;
class JueSeZhuangBei;

// Stands on the button of a member, beside its HeroButton.
class RosterChoice : public Component {
 public:
  Ref<JueSeZhuangBei> screen;
  Ref<Object> canLearn, rests;  // marks
  Ref<Text> profession;
  void choose();
};

class JueSeZhuangBei : public Component {
 public:
  void onStart() override;
  void onSaveChange() override;  // gear, skills and members change on the panels above it
  void Show();
  void choose(const HeroButton& button);
  void RoleButton();
  void GenJuZhuangBeiXiYouDuXianShiYanSe(std::string_view ZhuangBeiTag, int JingLian, Text& WenZi);
  void GenJuZhuangBeiQiangHuaXianShiXingXing(const std::array<Ref<Object>, 5>& Xings, int QiangHuDengJui);
  void DaKaiPiFuXuanZeJieMian();
  void XuanZePiFuZhuangBei(int Tag);
  void OpenZhaungBei();
  void OpenZhaungBei_KuaiSu();  // straight from the map
  void JueSeLiDuiShow();
  void JueSeLiDuiButton();
  void Exit();

  std::string CurrentRole;
  int CurrentJueSeHaoMa = 0;
  Ref<Object> XuanZhongKuang;
  Ref<Image> TouXiang;
  Ref<Text> NameText, LvText, JueSeHaoMaText, ZhiYeText, CurrentJueSeShuText;
  struct Told { enum { health, attributes = 2, gear = 6, skills = 9, passives = 11, experience = 14, mana, stamina }; };
  std::array<Ref<Text>, 17> ShuXingText;
  std::array<Ref<Object>, 5> WuQiXingXing, HuJiaXingXing, ShiPinXingXing;
  std::array<Ref<Bar>, 6> ShuXingSlider;
  std::array<Ref<Object>, 11> WuQiTuBiao;
  std::array<Ref<Image>, 3> gear;  // pictures of what he wears
  Ref<HeroButton> MuTi;
  Ref<Object> FuWuTi;
  std::vector<Ref<HeroButton>> js;
  Ref<Object> ZhuangBeiJieMian;  // the character panel
  Ref<Object> ZhaungBeiGengHuanButton;
  Ref<Text> JueSeLiDuiText;
  Ref<Object> PiFuJieMian;
  std::array<Ref<Object>, 5> PiFuButton;
  std::array<Ref<Image>, 5> PiFuTuPian;
  std::array<Ref<Text>, 5> PiFuButtonText, DangQianXuanZePiFuText;
  Ref<ChuangGuanController> chuangGuanController;

 private:
  void checkChoice();
  void listMembers();
};
