// A chest of books: the player takes any one of them.
#pragma once

#include <string>
#include <vector>

#include "platform/controls.h"

class JiNengXuanZeJieMian;
class WanJiaCangKu;

// One book.
class JiNengXuanZeButton : public Component {
 public:
  void ShuaXinXianShi(const std::string& Tag);
  void XuanZeGeZi();

  int WuPinTag = 0;  // its skill
  std::string ZhuDongOrBeiDong;
  Ref<Text> JiNengName;
  Ref<JiNengXuanZeJieMian> jiNengXuanZeJieMian;
};

class JiNengXuanZeJieMian : public Component {
 public:
  void ShengCheng(const std::string& WuPinTag, const std::string& ZhuDongOrBeiDong);
  void choose(const JiNengXuanZeButton& book);
  void QueRenXuanZe();

  std::string DangQianWuPinTag;  // the chest
  int DangQianXuanZeJiNengTag = 0;
  std::string DangQianXuanZeJiNengLeiXing;
  Ref<JiNengXuanZeButton> DaoJuLan;
  Ref<Object> FuWuTi, XuanZeKuang;
  Ref<ScrollView> view;
  std::vector<Ref<JiNengXuanZeButton>> jnlist;
  Ref<Text> name, about;  // of the chosen one
  Ref<Button> take;
  Ref<WanJiaCangKu> _wanJiaCangKu;
};
