// One member of the run: numbers, skills, story, stamina. EquipScript stands beside it and shows the gear.
#pragma once

#include <array>
#include <string>

#include "combat/attributes/calculator.h"
#include "platform/controls.h"

class BondsPage;
class JiNengXueXi;
class ZhuanZhiJieMian;

class RoleInformation : public Component {
 public:
  void PropertyUpdate(int JueSeHaoMa);
  void PropertyUpdate_1();
  void TouXiangShow(const std::string& RoleTag);
  // The one before, or after, in the roster.
  void ShangYiWei() { step(-1); }
  void XiaYiWei() { step(1); }
  void ZhuDongXianShi(int zdTag);
  void BeiDongXianShi(int bdTag);
  void DaKaiJiNengXueXiJieMian();
  void JueSeJieShaoJieMian();
  void JueSeJiBanJieMian();
  void DaKaiTiLiHuiFuJieMian();
  void ShiYongTiLiHuiFuDaoJuButton(int tag);
  // The page of a hero's affinity, and the verdict on an answer in his dialogue (affinity_page.cpp).
  void DaKaiHaoGanDuJieMian();
  void PanDuanZhengQue(int tag);

  std::string CurrentNameTag;
  int CurrentJueSeHaoMa = 0;
  Ref<JueSeShuXingGuanLi> jueSeShuXingGuanLi;  // describes the member that is shown

  struct About { enum { stamina = 10 }; };
  std::array<Ref<Text>, 16> InformationText;
  Ref<Bar> ExpSlider;
  Ref<Image> TouXiang;
  std::array<Ref<Object>, 3> JueSeBiaoZhi;  // soldier, hero, animal
  std::array<Ref<Text>, 6> BeiDongTextXianShi;  // five that he can learn, and one more that a friend gives
  std::array<Ref<Text>, 12> ZhuDongTextXianShi;
  Ref<Object> JiNengXinXiTiShiKuang;
  Ref<Image> skillPicture;
  std::array<Ref<Text>, 6> JiNengXinXiText;
  Ref<Button> JiNengXueXiButton, ZhuanZhiButton;  // for heroes only
  Ref<JiNengXueXi> jiNengXueXi;
  Ref<::ZhuanZhiJieMian> ZhuanZhiJieMian;
  std::array<Ref<Text>, 9> JueSeJieShaoJieMianText;
  Ref<BondsPage> bonds;
  Ref<Object> TiLiXianShi, TiLiHuiFuJieMian;
  std::array<Ref<Text>, 2> TiLiYaoShuiShengYuText;
  Ref<Text> TiLiHuiFuTiShiText;
  Ref<Button> DuiHuaButton, DuiHuaAnNiu;  // opens the page of affinity; on it, begins to talk
  Ref<Object> noAffinity;  // why that page stays closed
  struct Affinity { enum { level, next, won }; };
  std::array<Ref<Text>, 3> HaoGanDuJieMianText;
  Ref<Image> friendPicture;
  Ref<Text> friendName, friendHearts, friendNeeds;

 private:
  void step(int way);
  void explain(const std::array<std::string, 6>& lines);
};
