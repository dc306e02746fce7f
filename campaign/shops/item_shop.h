// The item shop of a stronghold, which sells potions, bombs and materials and takes some of them back.
#pragma once

#include <string>
#include <vector>

#include "hub/price.h"
#include "platform/controls.h"

class SuiJiFuBen;
class WuPinLan;

class DaoJuDian : public Component {
 public:
  void JinRuShuaXinXianShi();
  void ShuaChuShangPin();
  // Buying.
  void XuanZeGouMai();
  void XianShiShangPin();
  void XuanZhongWuPinLan(int tag);
  void GouMai();
  // Selling.
  void XianShiChuShouDaoJu();
  void XuanZhongChuShou(int tag);
  void QueRenChuShou();

  void FanHuiButton();
  void JunZiUpdateShow();

  int CurrentWuPinLanTag = -1;  // -1: nothing is chosen
  std::string CurrentWuPinTag;
  int JiaGe = 1000, HpHuiFuLiang = 0, MpHuiFuLiang = 0;
  std::vector<Ref<WuPinLan>> jnlist;

  Ref<WuPinLan> DaoJuLanMuBan;
  Ref<Object> FuWuTi;
  std::vector<Ref<WuPinLan>> _ChuHouJieMianLans;  // what can be sold
  Ref<Text> WuPinJieShaoText, ShuaXinDian;
  Ref<Price> price;
  Ref<Text> worth;  // of what is sold
  Ref<Object> QueRenGouMaiAnNiu, QueRenChuShouAnNiu, TiShiJieMian;
  Ref<SuiJiFuBen> suiJiFuBen;

 private:
  void choose(int line, const std::string& item);  // marks what is chosen, for buying or selling
  void chooseNothing(const std::string& keeperSays);
  void showForSale();
};
