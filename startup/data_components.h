// The components of the title's data object, which write the tables into the save. The order of it all stands in
// startup/table_order.h.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/component.h"

// Fills the save at every start of the title and at a new game. Each of its other operations does a part of that.
class DataManagement : public Component {
 public:
  std::vector<std::string> jueses;  // the heroes that were brought up to date last

  void JinRuDuQu();  // a start of the title
  void NewGames();   // a new game; the units of the chapters and the gear have components of their own
  void PlayerData();
  void DrugData();
  void ChuShiHuaDate();

  void SkillDate();
  void BuDuiXunLianData();
  void ZhiYeChengZhang();
  void TianFuShuXingJiaCheng();
  void PLAYEYZhungBeiCaiLiao();
  void BeiDongJieShaoDate();
  void DATA();
  void ChongWuData();
  void ZhaoHuanHu();
  void JianZhuWu();
  void KePoHuaiWu();
  void DrugData_JiBen();
  void ZhuangBeiCiTiao();
};

// Each writes the units of one chapter, as soon as the title is created.
class ChapterUnits : public Component {
 public:
  void onCreate() override { ShuJuHuoQu(); }
  void ShuJuHuoQu();

 protected:
  explicit ChapterUnits(std::string_view table) : table_(table) {}

 private:
  std::string_view table_;
};
class ROLEDATA_1 : public ChapterUnits {
 public:
  ROLEDATA_1() : ChapterUnits("chapter1_units") {}
};
class ROLEDATA_2 : public ChapterUnits {
 public:
  ROLEDATA_2() : ChapterUnits("chapter2_units") {}
};
class ROLEDATA_3 : public ChapterUnits {
 public:
  ROLEDATA_3() : ChapterUnits("chapter3_units") {}
};
class ROLEDATA_4 : public ChapterUnits {
 public:
  ROLEDATA_4() : ChapterUnits("chapter4_units") {}
};
class ROLEDATA_5 : public ChapterUnits {
 public:
  ROLEDATA_5() : ChapterUnits("chapter5_units") {}
};

// Writes the equipment when the title starts, and looks after the account's own pieces.
class ZhaungBeiShuJu : public Component {
 public:
  void onStart() override { ChuShiHua(); }
  void ChuShiHua();
  void EquipDate();   // special weapons
  void WuQi();        // basic weapons
  void HuJiaDate();   // armour
  void ShiPinDaTe();  // accessories
  void PinZhiFuZhi();
};
