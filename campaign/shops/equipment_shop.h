// The equipment shop of a stronghold: its shelves, and one piece in detail, with whom it would suit.
#pragma once

#include <array>
#include <vector>

#include "campaign/members/fitting.h"
#include "campaign/run/price.h"
#include "platform/controls.h"

class SuiJiFuBen;
class WuPinLan;
class ZhuangBeiDian;

// A member whom the chosen piece would suit.
class Wearer : public Component {
 public:
  int number = 0;  // among them
  Ref<Image> portrait;
  Ref<Text> gain;
  Ref<ZhuangBeiDian> shop;
  void choose();
};

class ZhuangBeiDian : public Component {
 public:
  void JinRuShuaXinXianShi();
  void XuanZeGouMaiXuanXiang();
  void XianShiShangPin();
  void ShuaChuShangPin();
  void XuanZhongWuPinLan(const WuPinLan& wuPinLan);
  void compareFor(int wearer);
  void GouMai();
  void JunZiUpdateShow();

  int CurrentWuPinLanTag = -1;  // -1: nothing is chosen
  std::string CurrentWuPinTag;
  int CurrentJiaGe = 0;
  std::vector<Ref<WuPinLan>> jnlist;
  std::vector<Fitting> wearers;  // of the chosen piece
  std::vector<Ref<Wearer>> wearerButtons;

  Ref<WuPinLan> DaoJuLanMuBan;
  Ref<Object> FuWuTi;
  std::array<Ref<Text>, 2> WuPinJieShaoText;  // title, details
  Ref<Text> LaoBanDuiHuaText, ShuaXinDian;
  Ref<Price> price;
  Ref<Object> QueRenGouMaiAnNiu, TiShiJieMian;
  Ref<Object> details;  // all that is said of the chosen piece
  Ref<Image> picture;
  Ref<ScrollView> detailsScroll;
  Ref<Wearer> wearer;
  Ref<Object> wearerRow;
  Ref<Text> wearerName;
  Ref<Comparison> comparison;
  Ref<SuiJiFuBen> suiJiFuBen;

 private:
  void choose(int line);  // marks it on the shelves
  void chooseNothing(const std::string& title, const std::string& keeperSays);
  void refuse(const std::string& keeperSays);
  void showWearers(const Piece& piece);
};
