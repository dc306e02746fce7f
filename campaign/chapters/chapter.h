// The chapters of the campaign, one object each: its map, the armies that march from it, and the events of its story.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "campaign/chapters/attacks.h"
#include "platform/controls.h"

class NodeController;

class ZhanYiJieDianGuanLi : public Component {
 public:
  ZhanYiJieDianGuanLi() = default;
  explicit ZhanYiJieDianGuanLi(int number) : number_(number) {}

  std::vector<Ref<NodeController>> nodeControllers;  // made from `node` when the map is first shown
  Ref<Object> node;
  std::vector<Ref<Object>> ShiJianJuDianXianShi;  // the hidden places, by their marks
  Ref<Object> TiShiKuang;  // messages
  Ref<Text> TiShitext;
  attacks::Generals generals;

  void HuoQuDiTuShuJu();
  // Makes the nodes, if that has not happened yet.
  void layOut();

  void DiRenJinGongFangFa() { attacks::tick(); }
  void HuoQuDiRenJonGongBuDui(int ShiLiTag) { attacks::lead(number_, ShiLiTag, generals); }
  std::string HuoQuSuiJiJiangLing() { return generals.next(); }
  void RenShuXianZhi(int NodeTag) { attacks::setGarrison(NodeTag); }

  // Looks what the story has for the player now; on the way it settles the battles that events have begun. Events
  // without a script are passed over.
  int GuDingShiJian();
  void ShengChengShiJianChuFa(int ShiJianTag);
  // A visit to the place that is chosen on the map, where it has an event of its own. It does not count as the day's event.
  void ChuFaShiJian();

  void tell(const std::string& message);
  // Shows a place that the story has kept hidden; its row in the map's file has this mark.
  void reveal(int mark);

 private:
  std::string_view eventOf(int tag) const;

  int number_ = 0;
};

class ZhanYiJieDianGuanLi1 : public ZhanYiJieDianGuanLi {
 public:
  ZhanYiJieDianGuanLi1() : ZhanYiJieDianGuanLi(1) {}
};
class ZhanYiJieDianGuanLi2 : public ZhanYiJieDianGuanLi {
 public:
  ZhanYiJieDianGuanLi2() : ZhanYiJieDianGuanLi(2) {}
};
class ZhanYiJieDianGuanLi3 : public ZhanYiJieDianGuanLi {
 public:
  ZhanYiJieDianGuanLi3() : ZhanYiJieDianGuanLi(3) {}
};
class ZhanYiJieDianGuanLi4 : public ZhanYiJieDianGuanLi {
 public:
  ZhanYiJieDianGuanLi4() : ZhanYiJieDianGuanLi(4) {}
};

// The chapter on an object of the scene, whichever it is; or none.
ZhanYiJieDianGuanLi* chapterOn(const Ref<Object>& object);
