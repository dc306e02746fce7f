// What a member of the run wears, and the warehouse from which it comes. It stands beside the character panel.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "campaign/members/gear.h"
#include "platform/controls.h"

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
  std::array<Ref<Text>, 16> ZhuangBeiXinXiText;
  std::array<Ref<Text>, 10> ZhaungBeiShuXingBianHua;
  Ref<ScrollView> TeXingScrollRect;
  std::array<Ref<Object>, 8> ZhaungBeiCaoZuoAnNiu;
  Ref<Object> QueRenChuShouKuang, YiJianChuShouQueRenKuang, TiShiJieMian;
  Ref<RoleInformation> roleInformation;
  Ref<SuiJiFuBen> campaign;

 private:
  const Stars& starsOf(size_t part) const { return part == 0 ? WeaponXingJi : part == 1 ? BodyXingJi : AccessoriesXingJi; }
  std::array<int, 8> describe(const Piece& piece, bool worn);
  void offer(std::initializer_list<size_t> buttons);
  void done();
};
