// The codex: every hero, enemy, heirloom, artifact, skill, passive and trait of the game. It only reads the save.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"

class WanJiaTuJian;

// One entry of the grid.
class WanJiaTuJianLan : public Component {
 public:
  void ShuaXin(const std::string& LeiXing);
  void XuanZeDangQian();

  std::string TuJianTag, TuJianLeiXing;  // what it is: "英雄", "敌人", "装备", "主动", "被动" or "词条"
  Ref<Image> TuJianImage;
  Ref<Text> TuJianName;
  Ref<Frame> XiYouDuTuPian;
  Ref<WanJiaTuJian> wanJiaTuJian;
};

class WanJiaTuJian : public Component {
 public:
  void YingXiongShuaXin();
  void DiRenShuaXin();
  void ZhuangBeiShuaXin();
  void ZhuDongShuaXin();
  void BeiDongShuaXin();
  void CiTiaoShuaXin();
  void XuanZhongTuJian(const std::string& Tag, const std::string& LeiXing);
  // Opens the first entry of the tab with this in its name. Until it is empty again, other tabs open there too, and
  // turning the pages stops only at such entries.
  void find(const std::string& name);
  void turn(int way);  // 1 to the next page that is written, -1 back

  Ref<WanJiaTuJianLan> MuTi;
  Ref<Object> FuWuTi, XuanZhongKuang;
  std::vector<Ref<WanJiaTuJianLan>> jnlist;
  Ref<ScrollView> scroll;
  std::array<Ref<Button>, 6> tabs;
  Ref<Text> collected;
  Ref<Object> TiShiKuang;  // there is no such page
  // The page of an entry: for units, for equipment, and for skills, passives and traits.
  Ref<Object> YingXiongJieShaoJieMian, ZhuangBeiJieShaoJieMian, JiNengXinXiImage;
  std::array<Ref<Text>, 11> YingXiongJieShaoText, ZhuangBeiJieShaoText;
  std::array<Ref<Text>, 5> JiNengXinXiText;
  Ref<Image> unitPicture, gearPicture, skillPicture;

 private:
  void list(const std::string& kind, const std::vector<std::string>& tags);
  void showUnit(const std::string& tag, bool hero);
  void showGear(const std::string& tag);
  void showSkill(const std::string& tag, const std::string& kind);
  std::string wanted_;
  int chosen_ = -1;  // its place in the list; -1 for none
};
