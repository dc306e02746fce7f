// The altar: heirlooms and artifacts that the account has won appear for the rest of a run, each of them once.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "platform/controls.h"

namespace dungeon {

// What an altar offers, in no order. Harder dungeons show a part of it.
std::vector<std::string> drawRelics();
// Lays a copy into the bag; false when there is no room.
bool takeRelic(std::string_view tag);

}  // namespace dungeon

class DiLaoGuDingShiJian_5;

// One piece on the altar.
class DiLaoGuDingShiJian5_ZhuangBei : public Component {
 public:
  void ShuaXin();
  void XuanZe();

  std::string ZhuangBeiTag;
  Ref<Image> TuPian;
  Ref<Text> MingZi;
  Ref<Frame> XiYouDuTuPian;
  Ref<Button> XuanZeAnNiu;
  Ref<Object> useful;  // somebody of the party would gain by it
  Ref<DiLaoGuDingShiJian_5> diLaoGuDingShiJian_5;
};

class DiLaoGuDingShiJian_5 : public Component {
 public:
  void KaiShi();
  void goOn();  // if the game was closed between two pieces
  void ShuaXinXianShi();
  void XuanZeZhuangBei(const std::string& ZhuangBeitag);
  void XuanXiang1();  // takes what was chosen
  void XuanXiang2();  // wants nothing: the altar vanishes
  void XiaoHui();

  void onSaveChange() override;

  int KeXuanZe = 1;  // how many may be taken
  int YiXuanZe = 0;  // how many were
  std::string DangQianXuanZetag;
  std::vector<Ref<DiLaoGuDingShiJian5_ZhuangBei>> zblist;

  Ref<Text> ShiJianJieShaoText, XuanZeJieShaoText;
  struct Relic { enum { name, numbers, effect }; };
  std::array<Ref<Text>, 3> ZhuangBeiJieShaoText;
  Ref<Image> portrait;
  Ref<Text> ownTraits;  // of the account's copy
  Ref<Text> suits;      // whom
  Ref<Text> room;       // in the bag
  struct Way { enum { answers, leave, later }; };
  std::array<Ref<Object>, 3> XuanXiangAnNiu;  // leave: at the end
  Ref<Object> makeRoom;                       // opens the bag, for whoever can't come back
  Ref<Button> QueRenAnNiu;
  Ref<DiLaoGuDingShiJian5_ZhuangBei> original;
  Ref<Object> FuWuTi, xuanZhongKuang, nothingYet;

 private:
  void stayOpen();
  void end();
};
