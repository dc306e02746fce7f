#include "campaign/map/map_screen.h"

#include <array>

#include "campaign/battles/army.h"
#include "campaign/map/development_screen.h"
#include "campaign/map/news.h"
#include "campaign/map/place_advice.h"
#include "campaign/run/income.h"
#include "campaign/run/node_controller.h"
#include "campaign/run/settlement.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "campaign/shops/drill_ground.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/scene/layout.h"
#include "roster/portraits.h"
#include "store/arena.h"
#include "store/battle.h"
#include "store/legion.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/scene_change.h"

namespace {

constexpr const char* unknown = "??";
constexpr const char* friendsCapital = "友军的主城。拿下它，战役就输了！";

std::string nameOf(std::string_view unit) { return Record(unit).text("NAME"); }

// Own heroes by their places in the roster.
std::string heroAt(int place) { return roster::Member(place).tag(); }

std::string outOf(int value, int limit) { return value == 0 ? "--" : std::to_string(value) + "/" + std::to_string(limit); }

}  // namespace

void ChuangGuanController::describe(int line, const std::string& text) { NodeXinXiText[static_cast<size_t>(line)]->set(text); }

// Red only where something is to be feared.
void ChuangGuanController::tellGuard(const std::string& men, const std::string& danger) {
  guard->set(men + danger);
  guard->color = Game::current().theme.color(danger.empty() ? "text" : "bad");
}

void ChuangGuanController::portrait(size_t place, const std::string& unit) { TouXiang[place]->picture = portraitOf(unit); }

void ChuangGuanController::offer(const Ref<Button>& usable, bool now) {
  for (const Ref<Button>& button : {JinGongButton, JinRuButton, DouJiChangButton, ShiJianChuFaButton})
    button->interactable = now && button.get() == usable.get();
}

void ChuangGuanController::XuanZeNode(Vec2 nodePoit, int NodeTag, bool KeFouJinGong, Ref<NodeController> nodeController) {
  _nodeController = nodeController;
  CurrentNodeTag = NodeTag;
  CurrentNodeKeFouJinGong = KeFouJinGong;
  battle::place() = NodeTag;
  NodeXinXi->show();
  NodeXinXi->place = {nodePoit.x > 0 ? -160.0f : 160.0f, -10};
  XuanZeTuBiao->show();
  XuanZeTuBiao->setWorldPlace(nodePoit);

  const run::Node node(NodeTag);
  describe(Told::name, node.name());
  describe(Told::field, "战场:" + node.terrain().get());
  // Where one talks first, nothing is ever won by force: the port can be rented, the mine never.
  const bool theirs = nodeController->ShiJianJuDian && !node.ours();
  worth->set(theirs ? "这里没有收成" : worthOf(node));
  const bool ours = node.ours(), friends = !ours && node.allied();
  describe(Told::power, node.power().get() + (friends ? "(友军)" : ""));
  NodeXinXiText[Told::power]->color = Game::current().theme.color(ours || friends ? "good" : "bad");
  const bool neighbour = !ours && run::anyOurs(nodeController->QianZhiNodeTag);
  showGrade(ours || neighbour);
  if (ours) showOwn();
  else if (neighbour) showNeighbour();
  else showFarAway();
}

void ChuangGuanController::closePlace() {
  NodeXinXi->hide();
  XuanZeTuBiao->hide();
}

void ChuangGuanController::showGrade(bool limitKnown) {
  const run::Node node(CurrentNodeTag);
  const int limit = node.gradeLimit(), grade = node.grade();
  const int mark = limit >= 3 && limit <= 5 ? limit - 2 : 0;
  for (int k = 0; k < 4; ++k) ZuiDaDengJiXianShi[size_t(k)]->show(limitKnown && k == mark);
  for (int k = 0; k < 5; ++k) DangQianDengJiXianShi[size_t(k)]->show(k < grade);
}

// A neighbour's strength is known, and he can be attacked.
void ChuangGuanController::showNeighbour() {
  const run::Node node(CurrentNodeTag);
  if (node.arena()) return showArena();
  const Garrison garrison = garrisonOf(node);
  if (run::mustHold(CurrentNodeTag)) tellGuard("", friendsCapital);
  else if (_nodeController->ShiJianJuDian) tellGuard("先去谈谈。真要打，" + garrison.men, garrison.danger);
  else tellGuard(garrison.men, garrison.danger);
  describe(Told::funds, std::to_string(node.funds()));
  describe(Told::grain, std::to_string(node.grain()));
  const auto leader = [&](int k) -> const std::string& { return k == 0 ? node.commander() : node.officer(k); };
  describe(Told::leaders, nameOf(leader(0)) + " Lv:" + std::to_string(node.level()));
  for (int k = 1; k <= 4; ++k) describe(Told::leaders + k, nameOf(leader(k)));
  for (int k = 0; k <= 4; ++k) portrait(static_cast<size_t>(k), leader(k));
  describe(Told::soldiers, "士兵:" + std::to_string(node.soldiers()));

  if (warnOfAttack()) return;
  offer(_nodeController->ShiJianJuDian ? ShiJianChuFaButton : JinGongButton, CurrentNodeKeFouJinGong);
}

// Its garrison fights nobody: whoever comes meets the opponent of the day, who carries its funds.
void ChuangGuanController::showArena() {
  const run::Node node(CurrentNodeTag);
  tellGuard("一个人上场，赢奖牌和一半军资。");
  for (int line = Told::funds; line <= Told::soldiers; ++line) describe(line, "--");
  describe(Told::funds, std::to_string(army::fundsOf(node.level(), node.soldiers())));
  describe(Told::leaders, "今天的对手 Lv:" + std::to_string(arena::level()));
  for (size_t k = 0; k <= 4; ++k) portrait(k, "");
  if (!warnOfAttack()) offer(DouJiChangButton, CurrentNodeKeFouJinGong);
}

bool ChuangGuanController::warnOfAttack() {
  if (!kind::is(kinds::defence)) return false;
  TiShitext->set("敌人正在对我军发起进攻,请您首先迎战敌军!(我军已占领的地区可以操作)");
  TiShi->show();
  NodeXinXi->hide();
  offer({});
  return true;
}

void ChuangGuanController::showFarAway() {
  if (run::mustHold(CurrentNodeTag)) tellGuard("", friendsCapital);
  else tellGuard("先拿下旁边的据点，才看得清、打得到。");
  for (int line = Told::funds; line < Told::soldiers; ++line) describe(line, unknown);
  describe(Told::soldiers, std::string("士兵:") + unknown);
  for (size_t k = 0; k <= 4; ++k) portrait(k, "");
  offer({});
}

void ChuangGuanController::showOwn() {
  const run::Node node(CurrentNodeTag);
  tellGuard("");
  describe(Told::funds, std::to_string(run::funds()));
  describe(Told::grain, std::to_string(run::grain()));
  describe(Told::leaders, nameOf(heroAt(0)) + " Lv:" + std::to_string(roster::Member(0).level()));
  for (int k = 1; k <= 4; ++k) describe(Told::leaders + k, nameOf(heroAt(k)));
  for (int k = 0; k <= 4; ++k) portrait(static_cast<size_t>(k), heroAt(k));
  describe(Told::soldiers, "士兵:...");
  offer(node.arena() ? DouJiChangButton : node.ship() ? ShiJianChuFaButton : JinRuButton);
  if (node.ship()) JinRuButton->interactable = true;  // whoever pays the rent can develop its trade
}

void ChuangGuanController::ChuFaJuDianShiJian() {
  if (!_nodeController->ShiJianJuDian) return;
  const int today = run::eventToday();
  _suiJiFuBen->ChuFaJuDianShiJian(_nodeController->ShiJianTag);
  run::eventToday() = today;  // whoever only visits a place keeps nobody else from coming
}

// --- The stronghold -----------------------------------------------------------------------------------------------

void ChuangGuanController::JinRuJuDian() {
  battle::place() = CurrentNodeTag;  // its buildings work here, whatever was pressed on the map before
  if (judiankaifa) judiankaifa->DangQianJuDian = CurrentNodeTag;
  NodeXinXi->hide();
  for (const Ref<Object>& part : JuDianCaoZuo)
    if (part) part->show();
  onSaveChange();
}

// What is done behind one door may change all that is shown before it, and what waits behind the others.
void ChuangGuanController::onSaveChange() {
  if (!JuDianCaoZuo[0] || !JuDianCaoZuo[0]->shown()) return;
  const run::Node node(CurrentNodeTag);
  const auto line = [this](size_t k, const std::string& text) { JuDianCaoZuoText[k]->set(text); };
  line(Stronghold::name, node.name().get() + "(" + node.power().get() + ")");
  line(Stronghold::legion, std::to_string(legion::level()));
  line(Stronghold::experience, legion::progress());

  const run::Yield yield = run::incomeOf(node);
  line(Stronghold::trade, outOf(node.trade(), node.tradeLimit()));
  line(Stronghold::farming, outOf(node.farming(), node.farmingLimit()));
  line(Stronghold::funds, node.trade() == 0 ? "--" : std::to_string(yield.funds));
  line(Stronghold::grain, node.farming() == 0 ? "--" : std::to_string(yield.grain));
  JuDianBeiJingTu->picture = Game::current().pictures.find("JuDianBeiJing/" + node.terrain().get(), "JuDianBeiJing/null");

  const std::string& terrain = node.terrain();
  const bool capital = CurrentNodeTag == run::capital();  // whatever stands there
  const bool city = capital || terrain == "城" || terrain == "吸血鬼城", camp = terrain == "军营";
  const bool shown[] = {true, city, city, city, city, node.tradeLimit() > 0 || node.farmingLimit() > 0, city,
                        drill::standsAt(CurrentNodeTag), city || camp};
  for (size_t k = 0; k < JuDianJianZhu.size(); ++k)
    if (JuDianJianZhu[k]) JuDianJianZhu[k]->show(shown[k]);
  arrange(*doors, 3, {50, 8});
  layOut(*doors->parent());

  const News news = newsAt(CurrentNodeTag);
  developmentWaits->show(news.development);
  drillWaits->show(news.drill);
  lessonsWait->show(news.lessons);
  recruitsWait->show(news.recruits);
}

// --- Into battle --------------------------------------------------------------------------------------------------

void ChuangGuanController::QueRenButton() {
  cue("wardrum");
  orders->set("现在还能返回。");
  setOut(1.2f, "QueRenZhanDou", wayBack);
}

void ChuangGuanController::QueRenZhanDou() {
  if (!battle::ask(CurrentNodeTag)) return;
  describe(Told::funds,
           "部队军资:" + std::to_string(battle::funds()) + "\r\n部队军粮:" + std::to_string(battle::grain()));
  yuJiaZaiController->ZhuanChangKaiShiA("scene2");
}

COMPONENT(ChuangGuanController, CurrentNodeTag, NodeXinXi, NodeXinXiText, worth, guard, TouXiang, ZuiDaDengJiXianShi,
          DangQianDengJiXianShi, JinGongButton, JinRuButton, DouJiChangButton, ShiJianChuFaButton, XuanZeTuBiao,
          JuDianCaoZuo, JuDianCaoZuoText, JuDianJianZhu, doors, developmentWaits, drillWaits, lessonsWait, recruitsWait,
          JuDianBeiJingTu, TiShi, TiShitext, orders, wayBack, _suiJiFuBen, judiankaifa, yuJiaZaiController, JinRuJuDian,
          closePlace, ChuFaJuDianShiJian, QueRenButton, QueRenZhanDou)
