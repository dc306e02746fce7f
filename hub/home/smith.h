// The smith in the player's house. He forges heirlooms and artifacts for the account, each of them once.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"

class ZhuYeTieJinagPu;

// One piece on his wall.
class TieJiangPuZhuangBei : public Component {
 public:
  void GengXinShow();
  void choose();

  std::string ZhaungBeiTag;
  Ref<Object> ShouFouYiYongYou;  // the mark of what the account has
  Ref<Image> TuPian;
  Ref<Text> name;  // golden when it can be forged now
  Ref<ZhuYeTieJinagPu> smith;
};

class ZhuYeTieJinagPu : public Component {
 public:
  void GengXinXianShi();
  void XuanZeZhuangBei(const std::string& ZhuangBeiTag);
  // More about a part of the recipe: 0 the piece, 1 to 3 the materials, 4 the money.
  void XianShiXuanZeTiShiKuang(int Tag);
  void QueRenDaZao();

  std::string CurrentZhuangBeiTag;
  Ref<TieJiangPuZhuangBei> icon;  // that is copied
  Ref<Object> wall;
  std::vector<Ref<TieJiangPuZhuangBei>> ZhaugBeis;
  Ref<Object> DaZaoBuFen;
  std::array<Ref<Image>, 4> CaiLiaoXianShiImage;  // the piece and its materials
  struct Recipe { enum { piece, materials, gold = 4, owned }; };
  std::array<Ref<Text>, 6> CaiLiaoXianShi;  // there are three materials
  Ref<Text> about;                                // what the piece can do
  Ref<Object> XuanZeTiShiKuang;
  Ref<Text> XuanZeTiShiKuang_Text;
  Ref<Button> DaZaoButton;
  Ref<Text> DaZaoButtonText, XinXiTiShi;

 private:
  void label(bool canForge, const char* text);
};
