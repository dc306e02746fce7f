// Where a hero changes his class: the classes of his line, and what each would make of him.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "hub/comparison.h"
#include "platform/controls.h"

class RoleInformation;
class ZhuanZhiJieMian;

// One class of the line.
class ZhuanZhiJieMianZhiYe : public Component {
 public:
  std::string ZhiYeTag;
  Vec2 before;  // where the class before it stands, seen from here; nowhere else: none
  Ref<Text> ZhiYeMingCheng;
  Ref<Image> picture;
  Ref<::ZhuanZhiJieMian> zhuanZhiJieMian;

  void XuanZe();
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;  // the path that leads to it
};

class ZhuanZhiJieMian : public Component {
 public:
  void ShuaXinXianShi();
  void XuanZeZhiYe(const std::string& ZhiYeTag);
  void ShiFouKeZhuan(const std::string& ZhuanZhiQian);
  void JiNengJieShao(int tag);
  void QueRenZhuanZhi();

  int CurrentRoleTag = 0;
  std::string CurrentZhiYe;  // the one that is shown

  Ref<Object> ZhiYeLeis, noClasses;  // the classes of the line, or the notice that there are none for him
  std::vector<Ref<ZhuanZhiJieMianZhiYe>> ZhiYeLeiButtons;
  Ref<ZhuanZhiJieMianZhiYe> entry;
  Ref<Object> chosen;
  struct Who { enum { name, profession, heroProofs, masterProofs }; };
  std::array<Ref<Text>, 4> JueSeXinXi;
  Ref<Image> TouXiang;
  Ref<Object> ZhiYeJieShaoJieMian;
  struct Told { enum { name, about, weapon = 4, armour, verdict }; };
  std::array<Ref<Text>, 7> ZhiYeJieShao;
  std::array<Ref<Text>, 6> ZhuDongTextXianShi;
  std::array<Ref<Text>, 3> BeiDongTextXianShi;
  Ref<Comparison> numbers;
  Ref<Text> effect;  // what he cannot wear or learn any more
  Ref<Text> price;
  Ref<Button> QueRenAnNiu;
  Ref<Object> TiShiuang;
  Ref<Text> TiShiuang_Text;
  Ref<RoleInformation> roleinformation;
};
