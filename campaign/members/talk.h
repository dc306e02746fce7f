// The dialogue with a hero in which affinity grows.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "campaign/members/outcome.h"
#include "data/talks.h"
#include "platform/controls.h"

class RoleInformation;

// A hero's dialogues, and above them the one that comes next.
struct HaoGanDuJuBen : HaoGanDuDuiHuaJuBen {
  std::string NameTag;
  int HaoGanDuTag = 0;  // the affinity to which it belongs
  std::vector<HaoGanDuDuiHuaJuBen> haoGanDuDuiHuaJuBens;

  void HuoQuDangQianXuYaoDeDuiHuaJuBen();
};

class HaoGanDuDuiHuaKongZhiQi : public Component {
 public:
  void onCreate() override;
  // With the hero whom the character panel shows.
  void DuiHuaKaiShi();
  void JiXu();
  void XuanZeXuanXiang(int tag);
  void JieShu();  // at any time: before an answer, nothing has been said; after it, it counts
  void TouXiangDuQu(const std::string& Name);

  Ref<Object> DuiHuaKuang;
  Ref<Image> TouXiang;
  Ref<Text> MingZiXianShi, WenZi;
  Ref<Object> JiXuAnNiu, XuanXiangJieMian, JieShuAnNiu;
  std::array<Ref<Object>, 3> XuanXiangAnNiu;
  std::array<Ref<Text>, 3> XuanXiang;  // the answers
  std::array<Ref<Text>, 3> terms;      // what each costs or needs, and what a paid one brings
  std::vector<HaoGanDuJuBen> haoGanDuJuBens;
  Ref<RoleInformation> roleInformation;

  Ref<Image> scenery;      // where they talk
  Ref<Image> self, other;  // the two who talk; who is silent stands back
  Ref<Text> closeness;
  Ref<Object> result;
  Ref<Text> changes;

  std::string NameTag;
  HaoGanDuJuBen* DangQianJuBen = nullptr;
  std::vector<std::string> MingZi, DuiHuaNeiRong;  // what is being said
  int DangQianWeiZhi = 0;                          // the next line
  bool YiXuanZe = false;
  int TiaoJianTag = 0;  // the deal of the answer
  bool ShiFouManZuTiaoJian = true;

 private:
  void show(size_t line);
  void offer(int answer);
  void end();

  std::optional<Outcome> before_;  // the run before the answer
};
