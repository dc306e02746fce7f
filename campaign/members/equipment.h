// What a member of the run wears, the warehouse from which it comes, and the smith who betters it. It stands beside the
// character panel; upgrades.cpp and reforging.cpp have the smith's two panels.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "campaign/members/smith.h"
#include "hub/comparison.h"
#include "platform/controls.h"
#include "platform/object.h"

class EquipScript;
class RoleInformation;
class SuiJiFuBen;

// One piece in the warehouse.
class WareHouseGridScript : public Component {
 public:
  int GridTag = 0;
  std::string EquipTag;
  Ref<Image> Inmage;
  Ref<Frame> ZhuangBeiXiYouDuImage;
  Ref<Text> ZhuangBeiXinXiText;  // why the member cannot wear it
  std::array<Ref<Object>, 5> XingJi;
  Ref<EquipScript> equipScript;

  void DianJi();
};

class EquipScript : public Component {
 public:
  using Stars = std::array<Ref<Object>, 5>;

  void Show(int JueSeHaoMa);
  void ZhuangBeiLanTuPianShow(int ZhuangBeiLeiXing, const std::string& ZhuangBeiTag, int ZhuangBeiDengJi, int JingLian,
                              int WeiZhi);
  void WareHouse_Open();
  // A piece in detail: of the warehouse, or worn.
  void XuanZhongEquipShow();
  void XuanZhongYiZhuangBeiEquipShow(const std::string& _ZhuangBeiBuWei);
  void closeDetails();
  void ZhuangBeiShuXingDuiBi(const std::string& ZhuangBeiA, int QiangHuaA, float JingLianA, const std::string& ZhuangBeiB,
                             int QiangHuaB, float JingLianB);
  // What is done with it.
  void ZhuangBeiDaoJueSe(int tag);
  void XieXiaZhuangBei();
  void ChuShou(int tag);
  void YiJianChuShou();
  // The smith gives it stars or refines it. "仓库" is the piece of the chosen cell, "角色" the one that is worn.
  void ZhaungBeiQiangHua(const std::string& CangKuOrJueSe);
  void XuanZeQiangHua();
  void XuanZeJingLian();
  void QiangHuaJieMianQueRenCaoZuo();
  void ZhaungBeiQueRenQiangHua();
  void ZhaungBeiQueRenJingLian();
  void QuXiaoQiangHua() { ZhaungBeiQiangHua(_CangKuOrJueSe); }
  // He reforges one of its traits: by chance, or into one that the player names. The player keeps the old or the new one.
  void JinRuXiLianJieMian(const std::string& CangKuOrJueSe);
  void XuanZeTeXingButton(int Tag);
  void JingLianAnNiu();
  void HuoQuTeXing();
  void JinRuGaoJiXiLianJieMian();
  void JingLianAnNiu_GaoJi(int TeXingTag);
  void JingLianQuXiaoAnNiu_GaoJi();
  void leaveOwnChoice() { XuanZeTeXingButton(DangQianJingLian); }
  void QueRenXiLian_GaoJi();
  void QueRenGengHuanTeXingAnNiu();
  void QuXiaoXiLianAnNiu();
  void leaveSmith();  // back to the piece

  std::string WeaponTag, BodyTag, AccessoriesTag, WeaponName, BodyName, AccessoriesName;
  std::string RoleNameTag, ZhuangBeiBuWei, CurrentWareHouseEquipTag;
  int JueSeHaoMa = 0, CurrentJueSeHaoMa = 0, CurrentWareHouseGridTag = 0;
  float YouHuiJianGe = 1;  // what the smiths ask, as a part of the usual price
  std::array<int, 8> ShuZhi_CangKu{}, ShuZhi_YiZhuangBei{};
  std::vector<Ref<WareHouseGridScript>> jnlist;

  std::array<Ref<Image>, 3> ZhuangBeiImage;
  std::array<Ref<Frame>, 3> ZhuangBeiXiYouDuImage;
  Stars WeaponXingJi, BodyXingJi, AccessoriesXingJi, ZhuangBeiXingJi;
  // The warehouse.
  Ref<Object> WareHouseInterface, FuWuTi;
  Ref<Button> WareHouseExitButton;
  Ref<Bar> CangKuRongLiangSlider;
  Ref<Text> CangKuRongLiangText;
  Ref<WareHouseGridScript> MuTi;
  // The piece in detail.
  Ref<Object> ZhuangBeiXinXiJieMian;
  struct Told { enum { name, kind, grade, numbers, price = 11, answer, level, refined, traits }; };
  std::array<Ref<Text>, 16> ZhuangBeiXinXiText;  // there are eight numbers
  std::array<Ref<Text>, 10> ZhaungBeiShuXingBianHua;
  Ref<ScrollView> TeXingScrollRect;
  struct Do { enum { putOn, takeOff, sell, enhance, enhanceWorn, reforge, reforgeWorn, putOnSecond }; };
  std::array<Ref<Object>, 8> ZhaungBeiCaoZuoAnNiu;
  Ref<Object> QueRenChuShouKuang, YiJianChuShouQueRenKuang, TiShiJieMian;
  Ref<Object> emptyWarehouse;  // says so
  std::array<Ref<Object>, 3> starMarks;  // on what is worn: the next star can be had now

  // The piece on the anvil, on both panels of the smith.
  std::array<Ref<Image>, 2> anvilPictures;
  std::array<Ref<Text>, 2> anvilNames;

  // Stars and refinement.
  std::string _CangKuOrJueSe, DangQianQiangHuaLeiXing;
  int DanJia = 0;
  Ref<Object> QiangHuaJieMian, CaoZuoXuanZeJieMian, QueRenCaoZuoJieMin;
  Ref<Text> QueRenCoZuoButonText;
  Ref<Button> upgradeNow;
  struct Upgrade { enum { now, numbersNow, answer, then, numbersThen }; };
  std::array<Ref<Text>, 5> QiangHuaJieMianText;  // names and numbers, and what the smith says
  std::array<Ref<Text>, 2> upgradeFees;
  Ref<Text> gainTitle;
  Ref<Comparison> gain;

  // Traits.
  std::string DangQianJingLianWei;
  std::array<int, 4> XiLianQianTeXing{}, XiLianHouTeXing{};  // as they are, and what would replace them
  int DangQianJingLian = 0, XiLianHuaFei = 0, DangQianXuanZeTeXingTag = 0;
  bool ShiFouYiXuanZeTeXing = false;
  Ref<Object> XiLianJieMian, XiLianJieMian_GaoJi;
  Ref<Text> XiLianJieMianText, XiLianJieMianText_GaoJi;
  std::array<Ref<Text>, 4> XiLianQianTeXingText, XiLianHouTeXingText;
  std::array<Ref<Text>, 3> GeJiXiLianHuaFei;
  std::array<Ref<Text>, 2> ownChoiceFees;
  Ref<Text> outcomes;
  struct Gain { enum { offered, ownChoice }; };
  std::array<Ref<Comparison>, 2> traitGains;  // of the new trait, and of the one that the player has in mind
  Ref<Object> leaveReforging, traitGainBox;
  Ref<Object> chooseTrait;  // says so, where the ways to reforge it will be
  std::array<Ref<Button>, 4> TeXingAnNiu;
  std::array<Ref<Object>, 4> closedTraits;  // how far the piece has to be refined for this one
  struct Reforge { enum { roll, choose, leave, replace, keep, confirmChoice, dropChoice }; };
  std::array<Ref<Object>, 7> TeXingJieMianAnNiu;

  Ref<RoleInformation> roleInformation;
  Ref<SuiJiFuBen> campaign;

 private:
  const Stars& starsOf(size_t part) const { return part == 0 ? WeaponXingJi : part == 1 ? BodyXingJi : AccessoriesXingJi; }
  template <size_t count>
  static void showOnly(const std::array<Ref<Object>, count>& controls, std::initializer_list<size_t> shown) {
    for (const Ref<Object>& control : controls) control->hide();
    for (const size_t control : shown) controls[control]->show();
  }
  std::array<int, 8> describe(const Piece& piece, bool worn);
  void done();
  void closeSmith();
  // Where the piece lies that the smith works on.
  Place anvil(const std::string& source) const;
  void showOnAnvil(const Piece& piece);
  void showUpgrade();
  void upgrade();
  void showTraits();
  void offerWays(std::initializer_list<size_t> ways);  // each a Reforge; none before a trait is chosen
  bool undecided() const;  // a new trait is paid for: the player keeps it or the old one
  bool payForTrait(smith::Choice choice);
  void propose();
  std::vector<Change> gainOf(int trait) const;
};
