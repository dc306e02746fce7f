// Before a battle of the campaign: who goes, and who stands where.
#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "platform/controls.h"

class ArmyScript;
class SuiJiFuBen;
class sceneB;

// One member of the roster in the list.
class HeroButton : public Component {
 public:
  std::string NameTag;
  int JueSeHaoMa = 0;
  Ref<Image> TouXiang;
  Ref<Text> Nametext, ChuZhanWeiZhi, DengJiText, TongShuaiText;
  Ref<Object> JueSeTiLi;  // stamina, where the run counts it
  Ref<Text> JueSeTiLiText;
  Ref<ArmyScript> armyScript;

  void XuanZhongJueSeButton();
  void tap();  // chooses him; once more, and he joins
  void introduce(int place);  // who he is
  void fill(int place);       // ... and whether he can fight
};

class ArmyScript : public Component {
 public:
  void onStart() override;
  void JinRuDongHua();
  void Show();
  // Shows the chosen member.
  void RoleButton();
  void RenMingButton(int WeiZhiNumber);
  void XiaZhenButton();
  bool join();  // the chosen member takes the first free position, or the arena's; false when there is none
  void ChaXunZhuJiangNengLi();
  void Exit();

  struct Positions { enum { army, one }; };
  std::array<Ref<Object>, 2> RenMingBuFen;  // the whole formation, or the one position of the arena and of a duel
  std::string CurrentRole;
  int CurrentJueSeHaoMa = 0;
  Ref<Object> XuanZhongKuang;
  Ref<Text> WenXunText;  // what is to be done, or why not
  Ref<Text> leaderBonus;
  Ref<Text> JunLiangXinXi, TongShuaiXinXi;
  Ref<Text> leftBehind;  // how many more could come along
  // The chosen member.
  Ref<Image> TouXiang;
  Ref<Text> NameText, JueSeHaoMaText, ZhiYeText;
  std::array<Ref<Object>, 3> JueSeBiaoZhi;  // soldier, hero, pet
  std::array<Ref<Text>, 12> ShuXingText;
  std::array<Ref<Bar>, 7> ShuXingSlider;
  Ref<Image> weapon;
  Ref<Button> XiaZhenAnNiu;
  // The roster.
  Ref<HeroButton> MuTi;
  Ref<Object> FuWuTi;
  Ref<Object> XuanZhongKuangYuZhiTi;
  // The positions.
  std::array<Ref<Text>, 11> WeiZhiText;
  std::array<Ref<Image>, 11> JueSeTuXiangs;
  Ref<Text> DouJiChangWeiZhiText;
  Ref<Image> DouJiChangTuXinag;
  Ref<Object> TongShuaiDianXianShi;
  Ref<Object> KaiZhanAnNiu;
  Ref<Text> whyNot;  // stands in its place
  bool BeiBaoKongJianBuZuTiShi = false;
  Ref<Object> TiShiJieMian;  // shown at the first visit
  Ref<sceneB> _sceneB;
  Ref<SuiJiFuBen> _suiJiFuBen;

 private:
  void choose(int place);
  void markChosen();
  void tellMember();  // with what the leader gives him
  void showPosition(const Ref<Text>& label, const Ref<Image>& picture, int position);
  void tidy();

  std::vector<Ref<HeroButton>> js;
  std::map<int, int> resting_;  // by position: who had to leave it for now, also for a duel
};
