// The list of a unit's skills or tactics, and the note on the one that is being aimed.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/controls.h"

class MoveController;
class SkillScript;
class VariableController;

class SkillMnager : public Component {
 public:
  void SkillShow(const std::string& LieBiaoTag);
  void XuanZeJiNeng(int WeiZhi);
  void SkillsIntroduceInterface_Open(const VariableController& unit, size_t slot);
  void SkillsIntroduceInterface_Exit();
  // The note lies where it hides fewer of these places.
  void giveWay(const std::vector<Vec2>& places);

  Ref<Object> CurrentRoal;
  Ref<SkillScript> entry;  // what entries are made from
  std::array<Ref<Object>, 2> FuWuTi;  // the columns, which stand side by side
  Ref<Text> LieBiaoMingCheng, ShengYuJiNengDian, nothing;
  Ref<ScrollView> JiNengLieBiaoScrollRect;
  Ref<Object> _skillsIntroduceInterface;  // the note
  struct Told { enum { name, effect, cost, wait, type, element }; };
  std::array<Ref<Text>, 6> _skillsIntroduceText;
  Ref<MoveController> moveController;

 private:
  std::vector<Ref<SkillScript>> entries_;
};

class SkillScript : public Component {
 public:
  void ShuaXinXianShi(const std::string& Name, int HaoLan, int WeiZhi);
  void XuanZe();
  void forbid();

  int JiNengTag = 0, JiNengWeiZhi = 0;
  Ref<Image> JiNengTuPian;
  Ref<Text> JiNengName, JiNengHaoLan;
  Ref<SkillMnager> skillMnager;
};
