// The panels over the map of a campaign: what is known of a place, and what an own stronghold offers. From here every
// battle of the campaign begins.
#pragma once

#include <array>
#include <string>

#include "platform/controls.h"

class JuDianKaiFa;
class NodeController;
class SuiJiFuBen;
class YuJiaZaiController;

class ChuangGuanController : public Component {
 public:
  // A place was pressed; it stands there in the world.
  void XuanZeNode(Vec2 nodePoit, int NodeTag, bool KeFouJinGong, Ref<NodeController> nodeController);
  // Into an own stronghold: that of CurrentNodeTag.
  void JinRuJuDian();
  // Whatever else the player turns to may change the place, or which one is chosen.
  void closePlace();
  void ChuFaJuDianShiJian();
  // The formation stands: drums, and into battle, unless the player turns back before they end.
  void QueRenButton();
  void QueRenZhanDou();
  void onSaveChange() override;

  int CurrentNodeTag = 0;

  // What is known of a place.
  Ref<Object> NodeXinXi;
  struct Told { enum { name, power, field, funds, grain, leaders, soldiers = 10 }; };
  std::array<Ref<Text>, 11> NodeXinXiText;  // there are five leaders
  std::array<Ref<Image>, 5> TouXiang;
  std::array<Ref<Object>, 4> ZuiDaDengJiXianShi;    // how far it can be built up: up to 2, 3, 4, 5
  std::array<Ref<Object>, 5> DangQianDengJiXianShi;  // how far it is
  Ref<Text> worth;  // what it brings its owner
  Ref<Text> guard;  // what else defends it
  Ref<Button> JinGongButton, JinRuButton, DouJiChangButton, ShiJianChuFaButton;
  Ref<Object> XuanZeTuBiao;  // marks the place on the map
  // The stronghold.
  std::array<Ref<Object>, 2> JuDianCaoZuo;
  struct Stronghold { enum { name, legion, experience, trade, farming, funds, grain }; };
  std::array<Ref<Text>, 7> JuDianCaoZuoText;
  std::array<Ref<Object>, 9> JuDianJianZhu;
  Ref<Object> doors;  // where these stand
  Ref<Object> developmentWaits, drillWaits, lessonsWait, recruitsWait;  // marks on these doors: there is something to gain today
  Ref<Image> JuDianBeiJingTu;
  // Messages.
  Ref<Object> TiShi;
  Ref<Text> TiShitext;
  // Of the formation.
  Ref<Text> orders;
  Ref<Object> wayBack;

  Ref<SuiJiFuBen> _suiJiFuBen;
  Ref<JuDianKaiFa> judiankaifa;
  Ref<YuJiaZaiController> yuJiaZaiController;

 private:
  void showNeighbour();
  void showArena();
  bool warnOfAttack();  // which has to be met first
  void showFarAway();
  void showOwn();
  void showGrade(bool limitKnown);
  void offer(const Ref<Button>& usable, bool now = true);
  void describe(int line, const std::string& text);
  void tellGuard(const std::string& men, const std::string& danger = "");
  void portrait(size_t place, const std::string& unit);

  Ref<NodeController> _nodeController;
  bool CurrentNodeKeFouJinGong = false;
};
