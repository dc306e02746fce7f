// The two teams of the town that work while time passes: one looks for adventure, the other makes materials.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "hub/idle_team.h"
#include "platform/controls.h"

class MaoXianDui_ZhuJian;
class sceneB;

// One hero who could go along.
class MaoXianDuiJueSeAnNiu : public Component {
 public:
  void ShuaXin();
  void RenMing();

  std::string NameTag;
  Ref<Text> NameText, WuLiText, ZhiLiText;
  Ref<MaoXianDui_ZhuJian> maoXianDui_ZhuJian;
};

class MaoXianDui_ZhuJian : public Component {
 public:
  void JuSeShuaXinXianShi(int WeiZhi);  // whom to put into this place
  void RenMingJueSe(const std::string& nameTag);
  void MaoXianDuiKaiShiMaoXian();
  void ShuaXinXianShi();
  void DaKaiLingQuJieMian();
  void LingQu();
  void LingQu_MianGuangGao();  // twelve hours' work at once, three times
  void ZiYuanLingQu();

  std::array<Ref<Text>, 2> MaoXianDuiJieMianText;
  Ref<Object> LingQuJieMian;
  std::array<Ref<Text>, 2> LingQuJieMianText;
  struct Orders { enum { claim, boost }; };
  std::array<Ref<Button>, 2> LingQuAnNiu;
  Ref<Object> ChuFaAnNiu;
  Ref<Object> TiShiKuang;
  Ref<Text> TiShiKuangText;
  Ref<Animator> anim;
  Ref<sceneB> _sceneB;
  Ref<Object> JueSeXuanZeJieMian;
  std::array<Ref<Button>, 5> WeiZhiButton;
  std::array<Ref<Image>, 5> WeiZhiImages;
  std::array<Ref<Text>, 5> WeiZhiTexts;
  Ref<MaoXianDuiJueSeAnNiu> original;  // the button that is copied
  Ref<Object> FuWuTi;
  Ref<Text> NengLiTiShiText, nobodyLeft;
  std::array<Ref<Text>, 4> brings;  // a round, as a rule: gold, coupons, medals, experience
  std::vector<Ref<MaoXianDuiJueSeAnNiu>> btList;
  int DangQianXuanZeWeiZhi = 0;
  int WuLiZongHe = 0, ZhiLiZongHe = 0;  // of all members
  int JLCS = 0;                         // rounds that are paid next
  int DangQianMaoXianShiJian = 0;       // minutes on the way

 private:
  void markChosen();  // the place for which somebody is wanted
  bool anybody() const;  // who could set out
};

// Stands on the team's sign: an arrow, while it waits at home or has earned for half a day.
class AdventureNews : public Component {
 public:
  Ref<Object> arrow;
  void onSaveChange() override;
};

class HouQinDui_ZhuJieMian : public Component {
 public:
  void HouQinDuiKaiShiMaoXian();
  void ShuaXinXianShi();
  void DaKaiLingQuJieMian();
  void LingQu();
  void LingQu_MianGuangGao();
  void ZiYuanLingQu();

  std::array<Ref<Text>, 2> HouQinDuiJieMianText;
  bool ZhiZuoWanBi = false;  // a round is complete
  int JLCS = 0;
  int DangQianMaoXianShiJian = 0;
  Ref<Object> LingQuJieMian;
  std::array<Ref<Text>, 2> LingQuJieMianText;
  struct Orders { enum { claim, boost }; };
  std::array<Ref<Button>, 2> LingQuAnNiu;
  Ref<Object> TiShiKuang;
  Ref<Text> TiShiKuangText;
  Ref<sceneB> _sceneB;
};
