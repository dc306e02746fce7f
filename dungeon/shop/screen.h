// The two shops of a dungeon floor: what lies on their shelves, one thing in detail, and whom of the party it would
// suit.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "dungeon/shop/stock.h"
#include "hub/price.h"
#include "hub/wearers.h"

class DiLaoShangDian;

// One line of the shelves.
class DiLaoShangDian_ShangPin : public Component {
 public:
  void ShuaXinXianShi();
  void XuanZeShangDian();

  dungeon::Offer offer() const { return {TouTag, ShangPinTag}; }

  int ShangPinTag = 0;  // its place in the stock
  std::string_view TouTag;
  Ref<Image> TuPian;
  struct Line { enum { kind, name, left, price }; };
  std::array<Ref<Text>, 4> XinXi;
  Ref<Object> useful;  // somebody would gain by wearing it
  Ref<DiLaoShangDian> diLaoShangDian;
};

class DiLaoShangDian : public Component {
 public:
  void ShengChengShangPin(const std::string& shangdianTag);  // opens "道具店" or "装备店"
  void ShangPinXuanZe(int tag);
  void QueRenGouMai();

  std::vector<Ref<DiLaoShangDian_ShangPin>> splist;
  std::string_view TouTag = dungeon::shops::items;
  int DangQianXuanZeTag = -1;  // -1: nothing is chosen

  struct Keeper { enum { ofItems, ofGear }; };
  std::array<Ref<Object>, 2> LaoBanTouX;
  Ref<DiLaoShangDian_ShangPin> line;
  Ref<Object> FuWuTi;  // the shelves
  Ref<ScrollView> shelves;
  Ref<Text> shopName;
  struct Told { enum { name, about, answer }; };
  std::array<Ref<Text>, 3> ShangPinXinXiText;  // of the chosen thing, and by the keeper
  Ref<Object> chosen;
  Ref<Image> picture;
  Ref<Object> ZhuangBeiBuChongXinXiJieMian;  // more about a piece of gear
  struct More { enum { type, grade, numbers, effects = 10 }; };
  std::array<Ref<Text>, 11> ZhuangBeiBuChongXinXiText;  // there are eight numbers
  Ref<ScrollView> effects;
  Ref<Wearers> wearers;
  Ref<Object> DaoJuYongYo;  // how many of an item are owned
  Ref<Text> DaoJuYongYoText;
  Ref<Price> price;
  Ref<Object> QueRenGouMaiButton;

 private:
  dungeon::Offer offer() const { return {TouTag, DangQianXuanZeTag}; }
  void choose(int line);  // marks it on the shelves
  void ask();  // its price
  void tellItem();
  void tellGear();
  void answer(const std::string& text, std::string_view sound);
};
