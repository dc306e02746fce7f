#include "campaign/run/node_controller.h"

#include "campaign/map/map_screen.h"
#include "campaign/map/news.h"
#include "campaign/map/powers.h"
#include "campaign/run/settlement.h"
#include "platform/game.h"
#include "store/arena.h"

void NodeController::settle(const chapters::Spot& spot) {
  NodeTag = spot.node;
  QianZhiNodeTag = spot.roads;
  ShiJianJuDian = spot.event.has_value();
  ShiJianTag = spot.event.value_or(0);
  look_ = spot.look;
}

void NodeController::XuanZeNode() {
  chuangguanController->XuanZeNode(object().worldPlace(), NodeTag, attackable(), *this);
  chuangguanController->XuanZeTuBiao->setParent(object());
}

void NodeController::ShiLiTuBiaoUpDate() {
  const run::Node shown = node();
  const std::string& power = shown.power();
  const bool ours = shown.ours(), reached = !ours && attackable();
  ShiLiTuBiao->picture = powers::flagOf(power);
  house->picture = powers::placeOf(power, look_);
  name->set(shown.name());
  // Scouts see the neighbours' land and no further. Some of it is not to be attacked: there one talks first, or it is a
  // friend's capital, and whoever takes that loses the war.
  swords->object().show(reached && !ShiJianJuDian && !run::mustHold(NodeTag));
  if (goal) goal->show(run::isGoal(NodeTag));
  showForce();
  house->tint = ours || reached ? Color() : Game::current().theme.color("far");
}

void NodeController::showForce() {
  const run::Node shown = node();
  const bool reached = !shown.ours() && attackable();
  force->object().show(reached);
  if (!reached) return;
  if (shown.arena()) return force->set("对手Lv" + std::to_string(arena::level()));
  const auto [men, maybeMore] = shown.men();
  force->set("Lv" + std::to_string(shown.level()) + "  " + std::to_string(men) + (maybeMore ? "+人" : "人"));
}

void NodeController::onSaveChange() {
  if (!object().active()) return;
  if (news) news->show(node().ours() && newsOnMap(NodeTag));
  showForce();
}

COMPONENT(NodeController, NodeTag, QianZhiNodeTag, ShiJianJuDian, ShiJianTag, chuangguanController, ShiLiTuBiao, house,
          swords, goal, news, name, force, XuanZeNode, ShiLiTuBiaoUpDate)
