// Everything about one unit: the detail panel, the card of a piece of its gear, and the box that explains its skills.
#pragma once

#include <array>
#include <string>

#include "platform/controls.h"

class MoveController;
class VariableController;

class UnitDetails : public Component {
 public:
  void ParticularInterFaceShow();  // about whomever the bar shows
  void ParticularInterFaceShow_Exit();
  void CurrentEquipment(const std::string& EquipmentType);
  // What the text area tells: attributes, the person or the profession.
  void XuanZeShuXingJieShao();
  void XuanZeJueSeJieShao();
  void XuanZeZhiYeJieShao();
  void XuanZeJiNengJieShao(int tag);                        // explains a skill, from 12 on a passive
  void XuanZeZhuangTaiJieShao(const std::string& JieShao);  // explains anything

  Ref<Object> detailPanel;
  Ref<Image> TouXiangImage;
  struct About { enum { name, values, moves = 6, health, mana, profession, vitality, text, count }; };
  std::array<Ref<Text>, 13> Property;
  std::array<Ref<Bar>, 9> PropertySlider;
  std::array<Ref<Text>, 18> _RoleImageSkill;
  Ref<Object> DiRenShengYuDaoJuXianShi, DiRenJiBaiShuLiangXianShi;
  std::array<Ref<Image>, 3> EquipmentPicture, EquipRarity;

  struct Tab { enum { attributes, person, profession }; };
  std::array<Ref<Button>, 3> tabs;  // of the text area

  Ref<Object> EquipInformationImage;  // the card
  struct Gear { enum { name, kind, grade, numbers, price = 11, effects }; };
  std::array<Ref<Text>, 13> EquipmentIntroductionText;  // there are eight numbers

  Ref<Object> TiShiKuang;  // the explanation
  Ref<Text> TiShiKuangText;

  Ref<MoveController> moveController;

 private:
  void UpdateRoleParticular();
  void tell(size_t tab, const std::string& text);
  void WareHouse_Open();

  Ref<VariableController> unit_;
};
