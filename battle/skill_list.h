// The list of a unit's skills or tactics.
#pragma once

#include <string>
#include <vector>

#include "platform/controls.h"

class MoveController;
class SkillScript;

class SkillMnager : public Component {
 public:
  void SkillShow(const std::string& LieBiaoTag);
  void XuanZeJiNeng(int WeiZhi);

  Ref<Object> CurrentRoal;
  Ref<SkillScript> entry;  // what entries are made from
  Ref<Object> FuWuTi;
  Ref<Text> LieBiaoMingCheng, ShengYuJiNengDian;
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
