// The characters of the account in the player's house: what one of them is and knows, and what skill points make of him.
// The warehouse works on whoever is shown here.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"
#include "roster/growth.h"

class sceneB;
class WanJiaCangKu;
class WanJiaShuXing_JueSeLan;

class WanJiaShuXingJieMian : public Component {
 public:
  void DaKai();
  void ShuaXinXianShi(const std::string& _NameTag);
  void onSaveChange() override;
  // More about a skill or a passive, by its place.
  void ZhuDongJieShao(int tag);
  void BeiDongJieShao(int tag);
  // One point or ten of an attribute: asks first.
  void JiaDian(int Tag);
  void JiaDian_10(int Tag);
  void QueRenJiaDian();
  void askForRebirth();
  void QueRenChongSheng();
  void TiShi_JiChuShuXing();

  std::string NameTag;  // who is shown
  int MaxSp = 0;
  int JiNengTag = 0;

  struct About { enum { name, level, profession, values, points = 10, weapon }; };
  std::array<Ref<Text>, 12> JiBenXinXi;  // there are seven values
  std::array<Ref<Text>, 7> ZuiDaShuXingZhiText;
  std::array<Ref<Bar>, 7> ShuXingSlider;
  std::array<Ref<Text>, 7> prices, pricesOf10;
  std::array<Ref<Text>, 12> ZhuDongJiNengText;
  std::vector<Ref<Object>> ZhuDongXingJi;  // five stars for each skill
  std::array<Ref<Text>, 5> BeiDongJiNengText;
  Ref<Object> JiNengTiShiKuang;
  struct Tip { enum { kind, about, more }; };
  std::array<Ref<Text>, 3> JiNengTiShiText;
  Ref<Object> QueRenJiaDianJieMian, QueRenChongShengJieMian, TiShiJieMian;
  Ref<Text> QueRenJiaDianText, QueRenChongShengText, TiShiText;
  Ref<Button> buyNow;
  Ref<Image> TouXiang;
  Ref<Object> ChongShengButton, hall;
  Ref<WanJiaCangKu> wanJiaCangKu;
  Ref<sceneB> _sceneB;

 private:
  void ask(int attribute, int points);
  void showPrice(const Ref<Text>& text, const growth::Attribute& of, int points);
  void explain(const char* kind, std::string_view about, const std::string& more);

  const growth::Attribute* wanted_ = nullptr;  // what was asked about last
  int JiaDianFangShi = 0;                      // 0: one point, 1: ten
};

class WanJiaShuXing_JueSeButton : public Component {
 public:
  void ShuaXin();
  void XuanZeDangQian();

  std::string NameTag;
  Ref<Text> NameText;
  Ref<Image> TouXiang;
  Ref<WanJiaShuXing_JueSeLan> wanJiaShuXing_JueSeLan;
};

// All characters of the account, to choose one.
class WanJiaShuXing_JueSeLan : public Component {
 public:
  void ShuaXinXianShi();
  void XuanZeJueSe(const std::string& nameTag);

  Ref<WanJiaShuXing_JueSeButton> JueSeButton;
  Ref<Object> FuWuTi, JueSeXuanZeJieMian;
  Ref<WanJiaShuXingJieMian> wanJiaShuXingJieMian;
  std::vector<Ref<WanJiaShuXing_JueSeButton>> jslist;
};
