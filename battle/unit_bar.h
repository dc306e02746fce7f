// The bar that describes a unit: the one that was touched last, or that something happened to. And the label over it.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "combat/unit/variable_controller.h"
#include "platform/controls.h"

class MoveController;
class ZhuangTaiTuBiao;

class UnitBar : public Component {
 public:
  void onFrame() override;  // the bar follows its unit
  void InformationShowUpdate(const Ref<Object>& CurrentShow);
  void RoleImageShowUpdate(const Ref<Object>& CurrentShow, bool Show);
  void showStamina(const VariableController& unit);
  void BeiDongButton(int tag);  // explains a passive; once more, and it is closed
  void closePassive();
  void hide();
  // Lies along the upper edge if it would hide these places at the lower one; says whether it does.
  bool giveWay(const std::vector<Vec2>& places);
  // The status whose name stands at this point. Names let presses through, since somebody may stand behind them.
  Ref<ZhuangTaiTuBiao> statusNamedAt(Vec2 point) const;
  const Ref<VariableController>& described() const { return described_; }

  Ref<Object> ShowImage;  // the bar
  Ref<Image> XiaFangTouXiang;
  Ref<Text> _name;
  struct About {
    enum { attack, magic, defence, warding, critical, moves, experience = 7, health, mana, profession };
    enum { level = 12, shield, stamina, gear, way = 18 };
  };
  std::array<Ref<Text>, 19> _property;
  struct Part { enum { health, mana, experience }; };
  std::array<Ref<Bar>, 3> XiaFangHPMPSlider;
  Ref<Object> ShouShangDongHua, HuDunShow, TiLiXianShi;
  std::array<Ref<Object>, 3> JueSeBiaoZhi;
  std::array<Ref<Object>, 11> WuQiTuBiao;

  struct Passive { enum { told = 6 }; };
  std::array<Ref<Text>, 7> BeiDongJieShaoText;  // the passives, and the explanation of one
  Ref<Object> BeiDongJieShaoKuang, passives;  // ... and their row

  Ref<ZhuangTaiTuBiao> _ZhuangTaiTuBiao;  // what the icons of statuses are made from
  Ref<Object> FuWuTi;
  std::vector<Ref<ZhuangTaiTuBiao>> jnlist;

  Ref<Object> RoleImage;  // the label
  Ref<Text> _RoleImageName, _RoleImageLv, _RoleImageHp, _RoleImageMp;

  Ref<MoveController> moveController;

 private:
  void StateUpdateShow(const VariableController& unit);
  static std::vector<int> changing(const VariableController& unit);
  static void GenJuZhuangBeiXiYouDuXianShiYanSe(const std::string& ZhuangBeiTag, Text& WenZi, int QiangHua,
                                                int JingLian);

  Ref<VariableController> described_;
  std::vector<int> told_;  // what could change since, as it stands there
  int DangQianXuanZeDeBeiDong = 99;  // the passive that is explained; 99: none
};
