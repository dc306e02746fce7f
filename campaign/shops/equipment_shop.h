// The equipment shop of a stronghold: its shelves, and one piece in detail, with whom it would suit.
#pragma once

#include <array>
#include <vector>

#include "hub/price.h"
#include "hub/wearers.h"
#include "platform/controls.h"

class SuiJiFuBen;
class WuPinLan;

class ZhuangBeiDian : public Component {
 public:
  void JinRuShuaXinXianShi();
  void XuanZeGouMaiXuanXiang();
  void XianShiShangPin();
  void ShuaChuShangPin();
  void XuanZhongWuPinLan(const WuPinLan& wuPinLan);
  void GouMai();
  void JunZiUpdateShow();

  int CurrentWuPinLanTag = -1;  // -1: nothing is chosen
  std::string CurrentWuPinTag;
  int CurrentJiaGe = 0;
  std::vector<Ref<WuPinLan>> jnlist;

  Ref<WuPinLan> DaoJuLanMuBan;
  Ref<Object> FuWuTi;
  struct Told { enum { title, about }; };
  std::array<Ref<Text>, 2> WuPinJieShaoText;
  Ref<Text> LaoBanDuiHuaText, ShuaXinDian;
  Ref<Price> price;
  Ref<Object> QueRenGouMaiAnNiu, TiShiJieMian;
  Ref<Object> details;  // all that is said of the chosen piece
  Ref<Image> picture;
  Ref<ScrollView> detailsScroll;
  Ref<Wearers> wearers;
  Ref<SuiJiFuBen> suiJiFuBen;

 private:
  void choose(int line);  // marks it on the shelves
  void chooseNothing(const std::string& title, const std::string& keeperSays);
  void refuse(const std::string& keeperSays);
};
