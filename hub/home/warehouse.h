// The warehouse in the player's house: the account's gear, items, skill books and materials, and what can be done with
// them. warehouse.cpp has the lists, gear.cpp the smith's work on a piece, items.cpp and books.cpp the use of the rest.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "data/pool.h"
#include "hub/comparison.h"
#include "platform/controls.h"

class JiNengXuanZeJieMian;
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
  // Items and books are used; books can also become skill points.
  void XuanZeShiYongDaoJu();
  void JiNengShuZhiHuanJiNengDian();
  void TiaoZhengShiYongShuLiang();
  void ShiYongDaoJu();
  void XiaoHaoPinShiYong();
  // A book teaches the chosen character, in one of his places, or raises what he knows already.
  void JiNengShuShiYong();
  void QueRenTiHuanJiNeng(int tag);
  void QueRenShengJiJiNeng();
  // The account's copy of a piece gets better numbers, or another trait.
  void JingLianXuanXiang();
  void QueRenJingLian();
  void XiLianXuanXiang();
  void XiLian_WeiZhiXuanZe(int WeiZhiTag);
  void XiLian_XiLianCaoZuo();
  void XiLian_XiLianQueRen();
  void keepOldTrait();
  // Says what came of something.
  void tell(const std::vector<std::string>& lines);

  std::string CurrentNameTag = "PLAYEY";  // the character of the account that learns and grows
  std::string DaoJuLeiXing;  // what the list shows: "装备", "道具", "技能" or "材料"
  std::string CurrentJiNengLeiXing;
  int DangQianCangKuTaag = 0;
  std::string DangQianDaoJuTag;
  int XiLianWeiZhiTag = 0;  // the trait that is reforged

  std::array<Ref<Button>, 4> ShangFangButton;
  struct Aside { enum { gearTypes, bookKinds }; };
  std::array<Ref<Object>, 2> CeFangXuanXiang;
  std::vector<Ref<Button>> gearTypes, bookKinds;  // each has its word on it
  Ref<WanJiaCangKu_DaoJuLan> DaoJuLan;
  Ref<Object> FuWuTi, XuanZhongKuang;
  Ref<ScrollView> GunDongCangKu;
  Ref<Text> CangKuRongLiang, user;  // `user`: whom items and books work on
  Ref<Object> nothingHere, hint;  // beside lists without kinds
  std::vector<Ref<WanJiaCangKu_DaoJuLan>> jnlist;

  Ref<Object> XinXiJieShaoJieMian;
  struct Told { enum { name, kind, about, question }; };
  std::array<Ref<Text>, 4> XinXiJieShaoJieMianText;
  Ref<ScrollView> aboutView;
  Ref<Image> picture;
  // What can be done with it: with an item, with a book, with gear.
  Ref<Object> JieMian1, DiuQiButton, JiNengShuZhuHuanButton, ZhuangBeiCaoZuoJieMian;

  Ref<Object> DaoJuShuLiangJieMian;
  Ref<Slider> DaoJuShiYongSlider;
  Ref<Text> DaoJuShiYongText;
  int ShiYongShuLiang = 0, MaxShuLiang = 0;
  std::string ShiYongDaoJuLeiXing;  // "道具", "技能" or "置换技能书"
  Ref<Object> results, paper;
  Ref<ScrollView> GunDongKuang;
  Ref<Text> resultLine;
  Ref<Object> resultList;
  std::vector<Ref<Text>> resultLines;

  Ref<Object> JiNengXueXiJieMian;
  struct Lesson { enum { learner, taught, answer }; };
  std::array<Ref<Text>, 3> lesson;
  Ref<Button> raise;  // red when the book can raise the skill
  std::array<Ref<Button>, 12> JiNengButtons;
  std::array<Ref<Text>, 12> JiNengText;
  std::string ZhuDongOrBeiDong;
  Ref<JiNengXuanZeJieMian> _jiNengXuanZeJieMian;

  Ref<Object> ZhuangBeiCaoZuo_JingLianJieMian;
  struct Refining { enum { answer, ore, agent, gold, percent }; };
  std::array<Ref<Text>, 5> JingLianJieMianText;
  Ref<Slider> JingLianJieMianSlider;
  Ref<Comparison> gain;
  Ref<Button> refineNow, reforgeNow;
  struct Page { enum { all, unpaid, paid }; };
  std::array<Ref<Object>, 3> ZhuangBeiCaoZuo_XiLianJieMian;  // all of it, and its parts before and after the payment
  struct Reforging { enum { answer, traits, before = 5, after }; };
  std::array<Ref<Text>, 7> XiLianJieMianText;  // there are four traits
  std::array<Ref<Button>, 4> traitPlaces;
  std::array<Ref<Text>, 2> anvil;  // the name of the piece on both pages

 private:
  // Shows the things with these numbers.
  void list(const std::string& kind, const std::vector<int>& things);
  void listItems(const std::string& kind, const TagPool& all);
  // Shows one of the pages below the description.
  void showPage(const Ref<Object>& page);
  void askForNumber(const std::string& question, int held, int most, const char* what);
  void showOnAnvil(const Ref<Object>& page);
  void showRefining();
  void showTraits(const char* none);
  void showTraitPlace();
  void markTraitPlace();
  bool traitWaits() const;  // it is paid for, and the player has not answered
  void askAboutTrait();
};
