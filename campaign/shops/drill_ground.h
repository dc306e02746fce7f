// The drill ground of a stronghold: it raises everybody to the legion's level, and the legion by its experience. After
// either it rests for some days.
#pragma once

#include <array>
#include <initializer_list>
#include <string>
#include <vector>

#include "hub/comparison.h"
#include "platform/controls.h"

class SuiJiFuBen;

namespace drill {

struct Fee {
  int funds = 0, grain = 0;
};
// For all members who are below the legion's level; nothing when there are none.
Fee feeForArmy();
Fee feeForLegion();

enum class Answer { done, noFunds, noGrain, impossible };
Answer trainArmy(int node);
bool armyCanTrain(int node);
// Only outposts and camps have one.
bool standsAt(int node);
// `experience` is what the legion has gained.
Answer trainLegion(int node, int& experience);

}  // namespace drill

class XunLianChangController : public Component {
 public:
  void JinRuXunLianChang();
  void QuanJunXunLian();
  void QueRenXunLian();
  void JunTuanXunLian();
  void QueRenJunTuanXunLian();

  int SuoYouJunZiXiaoHao = 1, SuoYouJunLianXiaoHao = 1;  // what he has asked for
  bool KeFouXunLian = false;

  Ref<Text> DuiHuaKuangWenZi;  // what the drill master says
  struct Option { enum { army, legion, leave, trainArmy, trainLegion, back }; };
  std::array<Ref<Button>, 6> XuanXiangButton;  // the scene always shows the one to leave
  Ref<Object> options;  // where these stand
  struct Owned { enum { funds, grain }; };
  std::array<Ref<Text>, 2> ZiYuanText;
  Ref<Text> progress;  // of the legion
  Ref<Comparison> gain;
  Ref<SuiJiFuBen> suiJiFuBen;

 private:
  void offer(std::initializer_list<size_t> offered);
  void quote(const drill::Fee& fee, size_t yes, const std::string& line, const std::vector<Change>& changes);
  void report(drill::Answer answer, const std::string& success);
  void showBalance();
  std::string price(const char* between, const char* end) const;
};
