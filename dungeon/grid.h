// One cell of the floor, as the player sees it.
#pragma once

#include <array>
#include <string>

#include "platform/controls.h"

class DiLaoManage;

class DiLaoGeZi : public Component {
 public:
  void JieDianShuJuDuQu();      // what the save says of it; nobody knows it yet
  void XianShiJieDianTuPian();  // shows what it is
  void XuanZeDangQianJieDian();

  int GeZiTag = 0;
  std::string JieDianLeiXing;
  std::array<int, 4> DaoDaJieDianTag{};      // up, down, left, right
  std::array<Ref<Object>, 4> DuiYingLuJing;  // the ways there
  Ref<Image> GeZiTuBiao;
  Ref<Object> near;  // around the cells to which the party can go
  Ref<Text> danger;  // the level of whoever waits there
  Ref<DiLaoManage> diLaoManage;

 private:
  Picture icon(const std::string& type) const;
};
