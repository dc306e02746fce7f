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
  Ref<Image> Inmage;
  Ref<Frame> ZhuangBeiXiYouDuImage;
  Ref<Text> ZhuangBeiXinXiText;  // why the member cannot wear it
  Ref<Text> helps;  // he would be stronger with it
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
  void JinRuGaoJiXiLianJieMian() { JingLianQuXiaoAnNiu_GaoJi(); }
  void JingLianAnNiu_GaoJi(int TeXingTag);
  void JingLianQuXiaoAnNiu_GaoJi();
  void leaveOwnChoice() { XuanZeTeXingButton(DangQianJingLian); }
  void QueRenXiLian_GaoJi();
  void QueRenGengHuanTeXingAnNiu();
  void QuXiaoXiLianAnNiu();
  void leaveSmith();  // back to the piece

  int JueSeHaoMa = 0;  // the member on show
  // The chosen piece: one that he wears ("角色"), by its slot, or one of the warehouse ("仓库"), by its cell.
  std::string _CangKuOrJueSe, ZhuangBeiBuWei;
  int CurrentWareHouseGridTag = 0;
  std::array<int, 8> ShuZhi_CangKu{};  // its numbers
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
  Ref<Image> detailsPicture;
  struct Told { enum { name, kind, grade, numbers, price = 11, answer, level, refined, traits }; };
  std::array<Ref<Text>, 16> ZhuangBeiXinXiText;  // there are eight numbers
  std::array<Ref<Text>, 10> ZhaungBeiShuXingBianHua;
  Ref<Text> wearerThen;  // what putting it on changes in the member's own numbers, or whether he could do so again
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
  struct Work;  // one of them
  std::string DangQianQiangHuaLeiXing;
  Ref<Object> QiangHuaJieMian, CaoZuoXuanZeJieMian, QueRenCaoZuoJieMin;
  Ref<Text> QueRenCoZuoButonText;
  Ref<Button> upgradeNow;
  struct Upgrade { enum { now, numbersNow, answer, then, numbersThen }; };
  std::array<Ref<Text>, 5> QiangHuaJieMianText;  // names and numbers, and what the smith says
  std::array<Ref<Text>, 2> upgradeFees;
  Ref<Text> gainTitle;
  Ref<Comparison> gain;

  // Traits.
  int DangQianJingLian = -1;        // the one to reforge, from 0 on; -1 = none is chosen
  int DangQianXuanZeTeXingTag = 0;  // what the player would make of it; 0 = he has not said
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
  Place chosen() const;
  bool isWorn() const { return _CangKuOrJueSe == "角色"; }
  void describe(const Piece& piece);
  void changed();  // what he wears
  void closeSmith();
  void showOnAnvil(const Piece& piece);
  void showUpgrade(const Work& work);
  void upgrade(const Work& work);
  void showTraits(const Piece& piece);
  // Each way a Reforge; none before a trait is chosen.
  void offerWays(std::initializer_list<size_t> ways, bool ownChoice = false);
  bool payForTrait(smith::Choice choice);
  void offerTrait(int trait);
  void askAboutTrait();
  std::vector<Change> gainOf(int trait) const;
};
