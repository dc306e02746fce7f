// The protagonist of a campaign run: his class, his attributes, and a skill and a passive from the player's talent books.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"

class ZhuJueSheDing;
class sceneB;

namespace protagonist {

inline constexpr int usual = 60, least = 40;  // of each attribute
// How many points there are to give away.
int points();

struct Choice {
  std::string profession = "JianShi";
  // Strength, intellect, toughness, warding, health; the last one counts two and a half times.
  std::array<float, 5> attributes = {usual, usual, usual, usual, usual};
  int skill = 0, passive = 0;  // 0: none
};
int pointsLeft(const Choice& choice);
bool allowed(const Choice& choice);
// Writes his record, and takes a book of each skill that was chosen.
void make(const Choice& choice);

// Three classes have to be unlocked; a card unlocks its class for good.
bool unlocked(std::string_view profession);

}  // namespace protagonist

// One skill of the list.
class JiNengXuanZe_Button : public Component {
 public:
  Ref<Text> JiNengText, ShengYuCiShu;  // its name, and how many books there are
  int JiNengTag = 0;
  std::string LeiXing;  // "主动" or "被动"
  Ref<ZhuJueSheDing> zhuJueSheDing;

  void ShuaXinXianShi();
  void XuanZe();
};

class ZhuJueSheDing : public Component {
 public:
  void KaiShiSheDing();
  void ChongZhiButton() { KaiShiSheDing(); }
  void DangQianXuanZeDeZhiYe(const std::string& ZhiYeTag);
  void WuLiJiaJian() { ShuXingDianPanDuan(); }
  void ZhiLiJiaJian() { ShuXingDianPanDuan(); }
  void WuFangJiaJian() { ShuXingDianPanDuan(); }
  void MoFangJiaJian() { ShuXingDianPanDuan(); }
  void ShengMingJiaJian() { ShuXingDianPanDuan(); }
  void ShouDongZengJia(int tag);
  void ShuXingDianPanDuan();
  void ShiYongShangCiSheDingZhi();
  void ShengChengJiNeng(const std::string& JiNengLeiXing);
  void DangQianXuanZeJiNeng(int JiNengTag);
  void DangQianXuanZeBeiDongJiNeng(int JiNengTag);
  void ZuiZhongQueRen();
  // Points that were forgotten: asks about them, and gives them away, to health first.
  void askForPoints();
  void spendPoints();

  std::array<Ref<Slider>, 5> ShuXingSlider;
  std::array<Ref<Text>, 5> ShuXingText;
  struct Points { enum { left, warning }; };
  std::array<Ref<Text>, 2> ShengYuShuXingDianText;
  Ref<Object> ShuXingQueRenButton;
  Ref<Object> pointsQuestion;
  Ref<Text> pointsForgotten;
  std::array<Ref<Button>, 3> ZhiYeButton;  // the classes that can be locked
  std::array<Ref<Text>, 3> ZhiYeButtonJieSuoXianShi;
  Ref<Object> howToUnlock;  // shown while one of them is locked
  std::vector<Ref<Button>> classes;  // all of them, named by their tags
  struct Profession { enum { name, about }; };
  std::array<Ref<Text>, 2> DangQianXuanZeDeZhiYeText;
  Ref<Image> figure;
  Ref<JiNengXuanZe_Button> JiNengButton;
  Ref<Object> FuWuTi;
  std::array<Ref<Button>, 2> tabs;  // active, passive
  Ref<Text> DangQianXuanZeDeZhuDongJiNeng, DangQianXuanZeDeBeiDongJiNeng, XuanZeJiNengJieShao;
  Ref<::sceneB> sceneB;

 private:
  void showChosenSkills();

  protagonist::Choice choice_;
  std::vector<Ref<JiNengXuanZe_Button>> jnlist;
};
