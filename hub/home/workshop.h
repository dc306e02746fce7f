// The workshop in the player's house: materials and money become items. Its recipes stand in scenes/senceB/workshop.xml.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "inventory/home_works.h"
#include "platform/controls.h"

class ZhuYeZhiZuo;

// One recipe.
class ZhiZuoDaoJu : public Component {
 public:
  void XuanZeDangQianDaoJu();
  home::Recipe recipe() const;

  std::string DaoJuTag;
  int DuiHuanShuLiang = 1;  // how many are suggested
  std::string HeChengCaiLiaoTag_1, HeChengCaiLiaoTag_2, HeChengCaiLiaoTag_3,
      HeChengCaiLiaoTag_4;  // the last one is money
  int SuCaiShuLiang_1 = 0, SuCaiShuLiang_2 = 0, SuCaiShuLiang_3 = 0, SuCaiShuLiang_4 = 0;
  Ref<Text> name;  // golden when one can be made now
  Ref<ZhuYeZhiZuo> zhuYeZhiZuo;
};

class ZhuYeZhiZuo : public Component {
 public:
  void DaKaiZhiZuoJieMian();
  void XuanZeDaoJu(const home::Recipe& recipe, int quantity);
  void SliderShuLiang();
  // More about a picture: 0 the item, 1 to 3 the materials, 4 the money.
  void XuanZeCaiLiao(int tag);
  void ZhiZuo();

  home::Recipe recipe;  // the chosen one
  int ZhuZuoShuLiang = 0;
  std::vector<Ref<ZhiZuoDaoJu>> zhiZuoDaoJus;
  Ref<Object> ZhiZuoXinXi;
  Ref<Text> DaoJuXinXiText, about;  // what it is, and what it does
  std::array<Ref<Image>, 5> TuPian;
  std::array<Ref<Text>, 4> SuCai;
  Ref<Object> XinXiTiShiKuang;
  Ref<Text> XinXiTiShiText;
  Ref<Slider> ShuLiangSlider;
  Ref<Text> ShuLiangText;
  Ref<Button> HeChengButton;
  Ref<Text> HeChengText, TiShiText;
  Ref<Object> TiShiKuang;
  Ref<Text> TiShiKuangText;

 private:
  void showNames();
  void answer(bool canMake, const char* label, const char* status);
};
