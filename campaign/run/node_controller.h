// A place on the map of a campaign: a castle, a camp, a forest. It shows who holds it and whether the player can strike
// there; a press opens what is known of it.
#pragma once

#include <vector>

#include "campaign/chapters/country.h"
#include "platform/controls.h"
#include "store/node.h"

class ChuangGuanController;

class NodeController : public Component {
 public:
  int NodeTag = 0;
  std::vector<int> QianZhiNodeTag;  // its neighbours
  bool ShiJianJuDian = false;       // a story event opens here, of this number
  int ShiJianTag = 0;
  Ref<ChuangGuanController> chuangguanController;
  Ref<Image> ShiLiTuBiao;  // the flag
  Ref<Image> house, swords;
  Ref<Object> goal;  // a crown on what has to be taken
  Ref<Object> news;  // something waits in this stronghold
  Ref<Text> name, force;

  run::Node node() const { return run::Node(NodeTag); }
  // Takes its place on the map.
  void settle(const chapters::Spot& spot);
  // A press: opens its panel on the map's screen.
  void XuanZeNode();
  // Shows who holds it, with what, and whether it can be attacked.
  void ShiLiTuBiaoUpDate();
  void onSaveChange() override;

  bool attackable() const { return QianZhiNodeTag.empty() || run::anyOurs(QianZhiNodeTag); }

 private:
  void showForce();

  std::string look_;
};
