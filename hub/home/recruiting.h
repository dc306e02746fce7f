// The hall in which the account recruits heroes for good. Who comes, and for what, stands in data/recruits.tsv.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"
#include "roster/recruits.h"

class ZhuYeZhaoMuJieMiian;

// One hero on offer.
class ZhuYeZhaoMuYingXiong : public Component {
 public:
  void GengXinShow();
  void XuanZeButton();

  Recruitment offer;
  Ref<Image> TouXiang, gold, coupons;  // the last two stand beside the prices
  Ref<Text> NameText, JinBiJiaGeText, DianQuanJiaGeText;
  Ref<Object> YiZhaoMuBiaoShi;
  Ref<ZhuYeZhaoMuJieMiian> zhuYeZhaoMuJieMiian;
};

class ZhuYeZhaoMuJieMiian : public Component {
 public:
  void ZaoMuJieMianXianShi();
  void QueRenZhaoMuShow(const Recruitment& chosen);
  // What a skill (0 to 3) or a passive (4 to 7) does; the same one again closes it.
  void ZhuDongJiNengJieShao(int tag);
  void BeiDongJiNengJieShao(int tag);
  void GuanBiJiNengJieShaoKuang();
  void ZuiZhongQueRenKuangShow();  // asks first
  void ZuiZhongQueRenZhaoMuAnNiu();

  std::vector<Ref<ZhuYeZhaoMuYingXiong>> zhaoMuYingXiong;
  Ref<ZhuYeZhaoMuYingXiong> card;
  Ref<Object> wall;
  Recruitment offer;  // the chosen one

  std::array<int, 8> CurrentJiNengTags{};
  static constexpr int noSkill = 99;
  int currentXuanZeJiNengTag = noSkill;  // the place of the one whose description is open

  Ref<Object> QueRenZhaoMuKuang, JiNengJieShaoKuang, TiShiJieMian;
  Ref<Image> TouXiang;
  std::array<Ref<Text>, 5> ShuXingXianShi;  // name, class, weapon, two prices
  std::array<Ref<Bar>, 8> ShuXingSlider;
  std::array<Ref<Text>, 8> numbers, JiNengMingChengText;
  Ref<Text> JueSeJieShao, JiNengJieShaoText, ZuiZhongQueRenKuangText;
  Ref<Button> recruitIt, recruitNow;  // on his page, and where he is asked for

 private:
  void explain(int tag, const std::string& about);
  void offerHim();
};
