// The warehouse in the player's house: the account's gear, items, skill books and materials, and what can be done with
// them. warehouse.cpp has the lists, gear.cpp the smith's work on a piece.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "data/pool.h"
#include "hub/comparison.h"
#include "platform/controls.h"

class WanJiaCangKu;

// One thing of a list.
class WanJiaCangKu_DaoJuLan : public Component {
 public:
  void ShuaXinXianShi(const std::string& CangKuLeiXing);
  void XuanZe();

  int CangKuTag = 0;  // its number within what the list shows
  std::string WuPinTag;
  Ref<Image> DaoJuImage;
  Ref<Text> DaoJuName, DaoJuLeiXing, DaoJuShuLiang;
  Ref<WanJiaCangKu> wanJiaCangKu;
};

class WanJiaCangKu : public Component {
 public:
  void DaKaiCangKu();
  // The lists: gear of a type ("剑"), items, books of a kind ("被动", "魔法"), materials.
  void ZhuangBeiLanButton(const std::string& LeiXing);
  void DaoJuLanButton();
  void JiNengButton(const std::string& LeiXing);
  void CaiLiaoLanButton();
  void ChongZhiCangKuGunDongTiao() { GunDongCangKu->toTop(); }
  // One thing of the list, by its number.
  void XuanZhongXianShi(int CangKuTag);
  void backToDetails() { XuanZhongXianShi(DangQianCangKuTaag); }
  void DiuQiDaoJu();
  // The account's copy of a piece gets better numbers, or another trait.
  void JingLianXuanXiang();
  void QueRenJingLian();
  void XiLianXuanXiang();
  void XiLian_WeiZhiXuanZe(int WeiZhiTag);
  void XiLian_XiLianCaoZuo();
  void XiLian_XiLianQueRen();

  std::string DaoJuLeiXing;  // what the list shows: "装备", "道具", "技能" or "材料"
  std::string CurrentJiNengLeiXing;
  int DangQianCangKuTaag = 0;
  std::string DangQianDaoJuTag;
  int XiLianWeiZhiTag = 0, XiLianHouTag = 0;  // the chosen place, and the trait that waits for an answer

  std::array<Ref<Button>, 4> ShangFangButton;
  std::array<Ref<Object>, 2> CeFangXuanXiang;    // types of gear, kinds of books
  std::vector<Ref<Button>> gearTypes, bookKinds;  // each has its word on it
  Ref<WanJiaCangKu_DaoJuLan> DaoJuLan;
  Ref<Object> FuWuTi, XuanZhongKuang;
  Ref<ScrollView> GunDongCangKu;
  Ref<Text> CangKuRongLiang;
  Ref<Object> nothingHere;
  std::vector<Ref<WanJiaCangKu_DaoJuLan>> jnlist;

  Ref<Object> XinXiJieShaoJieMian;
  std::array<Ref<Text>, 4> XinXiJieShaoJieMianText;  // name, kind, description, what to do
  Ref<Image> picture;
  Ref<Object> DaoJuCaoZuoJieMian, DiuQiButton, ZhuangBeiCaoZuoJieMian;
  Ref<Object> TiShiKuang;
  Ref<Text> TiShiKuangText;

  Ref<Object> ZhuangBeiCaoZuo_JingLianJieMian;
  std::array<Ref<Text>, 5> JingLianJieMianText;  // message, ore, agent, gold, percent
  Ref<Slider> JingLianJieMianSlider;
  Ref<Comparison> gain;
  std::array<Ref<Object>, 3> ZhuangBeiCaoZuo_XiLianJieMian;  // all of it, before the payment, after it
  std::array<Ref<Text>, 7> XiLianJieMianText;                // message, four traits, the old one, the new one
  std::array<Ref<Button>, 4> traitPlaces;
  std::array<Ref<Text>, 2> anvil;                            // the name of the piece on both pages

 private:
  // Shows the things with these numbers.
  void list(const std::string& kind, const std::vector<int>& things);
  void listItems(const std::string& kind, const TagPool& all);
  void showOnAnvil(const Ref<Object>& page);
  void showRefining();
  void showTraits(const char* none);
  void showTraitPlace();
};
