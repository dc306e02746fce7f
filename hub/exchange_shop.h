// The exchange of the town: goods for gold, coupons and medals. Its rules are in exchange_stock.h.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "hub/exchange_stock.h"
#include "platform/controls.h"

class sceneB;
class ShangChengController;

// One item on a page.
class ShangChengShangPin : public Component {
 public:
  void GengXinXianShi(int ShangDianTag);
  void XuanZe();

  std::string ShangPinTag;
  Ref<Image> ShangPinTuPian;
  Ref<Text> name, JiaGe, ShuLiang;
  int DangQianJiaGe = 0;
  Ref<ShangChengController> shangChengController;
};

class ShangChengController : public Component {
 public:
  void DaKaiShangCheng();
  void JinBiShangDian() { showPage(0); }
  void DianQuanShangDian() { showPage(1); }
  void MaoXianXunZhangShangDian() { showPage(2); }
  void GengXinShangPin();
  void XuanZeShangPin(const std::string& ShangPinTag);
  void XuanZeJiaoYi(const std::string& FangShi);  // "购买" or "出售"
  void TiaoZhengJiaoYiShuLiang();
  void QueRenJiaoYi();
  void QueRenGouMai();
  void QueRenChuShou();
  void ExitButton();
  void showQuota();  // how much the player may still sell

  std::vector<Ref<ShangChengShangPin>> ShangChengShangPin_JinBiShangDian, ShangChengShangPin_DianQuanShangDian,
      ShangChengShangPin_MaoXianXunZhangShangDian;
  std::array<Ref<Button>, 3> tabs;
  struct Page { enum { gold, coupons, medals, chosen = 4 }; };
  std::array<Ref<Object>, 5> ShangDianYeMian;  // chosen: what is known of the chosen item
  int DangQianXuanZeDeShangDian = 0;
  Ref<Image> ShangPinTuPians;
  struct Told { enum { name, about, answer }; };
  std::array<Ref<Text>, 3> ShangPinMingChengs;  // answer: its price, too
  Ref<Object> QueRenKuangInterface;
  std::string _ShangPinTag;
  int JinBiJiaGe = 0, DianQuanJiaGe = 0, MaoXianXunZhangJiaGe = 0;  // of one unit of the chosen item
  Ref<Object> XuanXiangBuFenImage, ChengJiaoBuFenImage;             // buy or sell; how many
  Ref<Button> buyButton, sellButton, dealButton;
  Ref<Slider> JiaoYiShuLiangSlider;
  Ref<Text> DanJiaText, ChengJiaoAnNiuText;
  int JiaoYiShuLiang = 0, DangQianJiaGe = 0;  // of the deal: how many, and for how much in all
  Ref<::sceneB> sceneB;
  Ref<Text> GengXinShiJian;  // when new goods come; the town's clock writes it
  Ref<Text> ShengYuJiaoYiLiang;
  std::string DangQianJiaoYiFangShi;
  Ref<ShangChengShangPin> original;  // the entry that is copied

 private:
  std::vector<Ref<ShangChengShangPin>>& entries(int page);
  const exchange::Page& page() const;
  int price() const;
  void showPage(int number);
  void fillPages();
  void showOwned();
  void offer(const char* prompt, int most, const std::string& price);
  void refuse(const char* answer);
  void finish(exchange::Answer answer);
};
