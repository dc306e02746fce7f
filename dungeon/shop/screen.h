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
  std::array<Ref<Text>, 4> XinXi;  // kind, name, how many are left, price
  Ref<Object> useful;              // somebody would gain by wearing it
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

  std::array<Ref<Object>, 2> LaoBanTouX;  // the keepers: of items, of gear
  Ref<DiLaoShangDian_ShangPin> line;
  Ref<Object> FuWuTi;  // the shelves
  Ref<ScrollView> shelves;
  Ref<Text> shopName;
  std::array<Ref<Text>, 3> ShangPinXinXiText;  // the chosen thing's name, what it is, what the keeper says
  Ref<Object> chosen;
  Ref<Image> picture;
  Ref<Object> ZhuangBeiBuChongXinXiJieMian;             // more about a piece of gear
  std::array<Ref<Text>, 11> ZhuangBeiBuChongXinXiText;  // its type and grade, eight numbers, its effects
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
