// The arena's shop: heirlooms and materials for trophies. Its stock is drawn in arena_stock.h.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"
#include "store/arena.h"

class JingJiChangShangDian;
class sceneB;

namespace arenaShop {

using arena::trophies;
int mostTrophies();
void holdTrophies();  // within what an account can keep
std::string standing();  // tickets, waves and trophies, as the arena tells them

}  // namespace arenaShop

// One place of the shelf.
class JingJiChangShangPin : public Component {
 public:
  void ShuaXinXianShi();
  void XuanZe();

  int ShangPinBianHao = 0;
  std::string ShangPinTag, WuPinLeiXing;  // "装备" or "物资"
  int JiaGe = 0, ShuLiang = 0;
  Ref<Image> TuPian;
  struct Line { enum { name, price, stock }; };
  std::array<Ref<Text>, 3> XinXi;
  Ref<JingJiChangShangDian> jingJiChangShangDian;
};

class JingJiChangShangDian : public Component {
 public:
  void ShuaXinXianShi();
  void ShuaXinHuoQuXinDeZhaungBeiDuiHuan();
  void ShengChengShangPin();
  void XuanZe(int BianHao, const std::string& tag, int jiage, const std::string& WuPinLeiXing);
  void SliderUpDate();
  void QueRenDuiHuan();

  Ref<JingJiChangShangPin> YuZHiTi;
  Ref<Object> FuWuTi;
  std::vector<Ref<JingJiChangShangPin>> jnlist;
  struct Trophies { enum { owned, most }; };
  std::array<Ref<Text>, 2> ShengYuJiangPai;
  Ref<Text> ShengYuShuaXinShiJian;  // when new goods come; the town's clock writes it
  std::string CurrentTag, _WuPinLeiXing;
  int CurrentJiaGe = 0, _ShangPinBianHao = 0, DangQianHuanShuLiang = 0, maxJiangPai = 1000000;
  Ref<Text> CurrentXuanZeText, about;  // the question, and what the chosen thing does
  Ref<Object> XuanXiangButton, QueRenKuang;
  Ref<Slider> DuiHuanShuLiangSlider;
  Ref<Button> confirm;
  Ref<sceneB> _sceneB;

 private:
  bool heirloom() const { return _WuPinLeiXing == "装备"; }
  void ask();
  void showTrophies();
};
