// The things that a unit can use in battle: potions for somebody near, bombs and darts for a cell.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "combat/unit/variable_controller.h"
#include "data/pool.h"
#include "platform/controls.h"

class DrugScript;
class MoveController;

class DaoJuLan : public Component {
 public:
  void onStart() override;
  void DaKai();
  void XianShiWuPin();
  void ConfirmationBox_Open(const std::string& CurrentDurgTag, int CangKuTag);
  void ShiYongFanWei();
  void ShengChengShiYongKuang();
  void UsePROP(PlayerHealth& MuBiaoHealth, const Ref<Object>& MuBiaoPoint);
  void ZhiXingCaoZuo();
  void GuanBi();
  void exit();  // the list is left without a choice
  bool throws() const;                               // the chosen thing is for foes
  bool strikes(Vec2 cell) const;                     // ... and hits one who can be seen
  bool helps(const VariableController& unit) const;  // the chosen potion does something for it

  inline static const TagPool DaoJuKu{"ZhanChang_DaoJuKu"};
  Ref<DrugScript> entry;
  Ref<ScrollView> DaoJuLanScrollRect;
  std::array<Ref<Object>, 2> FuWuTi;  // the columns, which stand side by side
  Ref<Object> DaoJuLanJieMian, DaoJuLanExitButton, DAoJuXinXiJieMian;
  Ref<Object> nothing;  // told where the list is empty
  struct Told { enum { name, effect, amounts }; };
  std::array<Ref<Text>, 3> DAoJuXinXiJieMianText;
  std::string _CurrentDurg;
  int DangQianCangKuGeZiTag = 0, HpHuiFuLiang = 0, MpHuiFuLiang = 0;
  Ref<Object> CurrentPlayer;
  Ref<PlayerHealth> mubiaoHealth;
  Vec2 mubiaoPoint;
  Ref<MoveController> moveController;

 private:
  void add(const std::string& tag, int cell);
  void useUp() const;
  void drink(VariableController& unit) const;
  std::vector<Ref<DrugScript>> entries_;
};

class DrugScript : public Component {
 public:
  void DaoJuXuanZe();
  void UpdateShow();
  int left() const;  // how many there are

  std::string WuPinTag;
  int CangKuTag = 0;
  Ref<Text> NameText, ShuLiangText;
  Ref<Image> sprite;
  Ref<Button> XuanZeButton;
  Ref<DaoJuLan> daoJuLan;
};
