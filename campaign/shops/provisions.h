// The market of a stronghold, where war funds become grain and grain becomes war funds.
#pragma once

#include <array>

#include "hub/comparison.h"
#include "store/saved.h"

class SuiJiFuBen;

// What 1000 grain cost today, and what they bring.
namespace grainPrice {
inline SavedInt buying() { return SavedInt("JunLiangGouMaiJiaGe"); }
inline SavedInt selling() { return SavedInt("JunLiangMaiChuJiaGe"); }
// New ones, once a day.
void renew();
}  // namespace grainPrice

class JunLiangDian : public Component {
 public:
  void JinRuJunLiangDian();
  void MaiRuMaiChuButton();
  void MaiRuSliderUpDate();
  void MaiChuSliderUpDate();
  void QueRenGouMaiJunLiang();
  void QueRenMaiChuJunLiang();
  void GengXinXianShi();

  Ref<Text> GongGaoText, XuanZeText;
  Ref<Slider> MaiRuSlider, MaiChuSlider;  // funds to spend, grain to sell
  std::array<Ref<Button>, 2> deals;  // the one that buys and the one that sells
  int GouMaiJiaGe = 150, MaiChuJiaGe = 100;
  int JunLiangBianHua = 0, JunZiBianHua = 0;  // what changes hands
  Ref<Comparison> change;
  Ref<SuiJiFuBen> suiJiFuBen;

 private:
  void showChange(int funds, int grain);
  void trade(int funds, int grain);
};
