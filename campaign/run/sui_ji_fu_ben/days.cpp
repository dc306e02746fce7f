// The days of a run: income, attacks and events.
#include <algorithm>
#include <iterator>
#include <string>

#include "campaign/chapters/chapter.h"
#include "campaign/chapters/schedule.h"
#include "campaign/map/attack_marker.h"
#include "campaign/map/formation.h"
#include "campaign/run/income.h"
#include "campaign/run/node_controller.h"
#include "campaign/run/run.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "hub/price.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/object.h"
#include "store/battle_kind.h"
#include "store/node.h"
#include "store/roster.h"
#include "store/trial.h"

void SuiJiFuBen::XiaHuiHe() {
  if (attacked() && attacks::today() != kinds::defence) DiJunJinGong();  // whoever could have met him has left
  if (kind::is(kinds::defence)) return say("请先处理敌军的进攻部队！");
  // Some events end in a battle: when nobody is left to lead it, they wait for the next day.
  const bool important = ShiJianTag != schedule::anyEvent && ShiJianTag != schedule::nothing;
  if (important && formation::anyLeaderLeft()) return say("有重要事件需要处理！");
  run::nextDay();
  XinHuiHeShouRu();
  SheZhiJieMian->hide();
}

void SuiJiFuBen::XinHuiHeShouRu() {
  run::bookIncome();
  XinHuiHeXianShi();
  JunZiBuDuiText();
}

void SuiJiFuBen::XinHuiHeXianShi() {
  struct Line {
    const char* text;
    const char* amount = nullptr;
  };
  static constexpr Line lines[] = {{"各据点军资收入:", "JunZiShouRu"},
                                   {"各据点军粮收入:", "JunLiangShouRu"},
                                   {"强化焦炭产出:", "QiangHuaJiaoTanShouRu"},
                                   {"精炼水晶产出:", "JingLianShuiJingShouRu"},
                                   {"装备店已刷新"},
                                   {"道具店已刷新"},
                                   {"粮店价格已刷新"},
                                   {"酒馆已刷新"},
                                   {"军团经验获取:", "JunTuanJingYanShouRu"}};
  for (size_t k = 0; k < std::size(lines); ++k) {
    const auto [text, amount] = lines[k];
    XinHuiHeTiShiXinXi[k]->set(amount ? text + std::to_string(SavedInt(amount)) : text);
    // What brought nothing steps back.
    if (amount) XinHuiHeTiShiXinXi[k]->object().parent()->opacity = SavedInt(amount) == 0 ? 0.45f : 1;
  }
  const std::string attack = attackToday();
  todaysAttack->set(attack);
  todaysAttack->object().parent()->show(!attack.empty());
  XinHuiHeTiShiKuang->show();
  cue("money");
}

// The enemy sets out when the report is closed; who looks ahead knows where he goes.
std::string SuiJiFuBen::attackToday() {
  const Trial trial;
  chapter().DiRenJinGongFangFa();
  std::string news;
  for (const int enemy : {0, 1}) {
    const auto threat = attacks::coming(enemy);
    if (!threat) continue;
    news += (news.empty() ? "" : "，") + attacks::power(enemy).get() + "今天进攻" + run::Node(threat->target).name().get();
  }
  return news;
}

void SuiJiFuBen::XingDongPanDing() {
  XingDongWanBi = run::active() == 1 && run::opened() == 1 &&
                  std::ranges::none_of(roster::members(), [](auto member) { return member.action() == roster::rested; });
  HuiHeJieShuTiShi->show(XingDongWanBi);
}

// --- The map, and who attacks -------------------------------------------------------------------------------------

void SuiJiFuBen::DuQuJieDian() {
  ZhanYiJieDianGuanLi& shown = chapter();
  for (const Ref<Object>& each : zhanYiJieDianGuanLis)
    if (each) each->show(each.get() == &shown.object());
  land->picture = Game::current().pictures.find("paint:scene/country-" + std::to_string(run::chapter() + 1));
  shown.layOut();
  run::surveyMap();
  for (const Ref<NodeController>& node : shown.nodeControllers) node->ShiLiTuBiaoUpDate();
  if (attacked()) DiJunJinGong();  // his target may be gone; others set out with a new day
}

void SuiJiFuBen::DiJunJinGong() {
  chapter().DiRenJinGongFangFa();
  kind::word() = attacks::today();
  hideAttacks();
  for (const int enemy : {0, 1}) {
    const auto threat = attacks::threat(enemy);
    attacks::target(enemy) = threat ? threat->target : 0;
  }
  // Reported first is what would end the campaign: nobody fights twice a day.
  const int first = attacks::target(1) == run::capital() ? 1 : 0;
  for (const int enemy : {first, 1 - first})
    if (attacks::coming(enemy)) showAttack(enemy);
}

bool SuiJiFuBen::attacked() const { return DiJunJinGongJieMian.at(0)->shown(); }

void SuiJiFuBen::hideAttacks() {
  DiJunJinGongJieMian.at(0)->hide();
  destroy(rongqi1);
  destroy(rongqi2);
}

void SuiJiFuBen::showAttack(int enemy) {
  DiJunJinGongJieMian.at(0)->show();
  const auto& nodes = chapter().nodeControllers;
  const auto target = std::ranges::find(nodes, int{attacks::target(enemy)}, [](const auto& node) { return node->NodeTag; });
  if (target == nodes.end()) return;
  const Ref<Object> marker = createAt(DiRenJinGongTuBiao, (*target)->object().worldPlace(), DiTuImage);
  const auto attack = marker->get<ZhanYiBeiGongJiDongHua>();
  attack->ZhanDouTag = enemy;
  attack->_sceneB = _sceneB;
  (enemy == 0 ? rongqi1 : rongqi2) = marker;
}

// --- Events -------------------------------------------------------------------------------------------------------

void SuiJiFuBen::MeiHuiHeShiJianDiaoYong() {
  if (run::opened() == 1) ShiJianTag = chapter().GuDingShiJian();
  const auto remind = [this](bool shown, const char* text) {
    ShiJianChuFaTiXing->show(shown);
    shine(*ShiJianChuFaTiXing->get<Button>(), ShiJianTag != schedule::anyEvent);
    ShiJianChuFaTiXingText->set(text);
  };
  if (ShiJianTag == schedule::nothing) {
    remind(false, "<color=green>无事件处理!</color>");
  } else if (ShiJianTag == schedule::theSide || ShiJianTag == schedule::theEnd) {
    // Once: the close of the last event ends the run and pays the reward. Who still marches comes too late, and who has
    // handed over his own capital meanwhile has lost.
    if (run::opened() == 1 && run::active() == 1 && !run::protectedNodeLost()) {
      hideAttacks();
      chapter().ShengChengShiJianChuFa(ShiJianTag);
    }
  } else if (ShiJianTag == schedule::anyEvent) {
    remind(true, "<color=white>普通事件待处理!</color>");
  } else {
    remind(true, "<color=yellow>重要事件待处理!</color>");
  }
}

void SuiJiFuBen::DianJiShiJianChuFa() { ChuFaJuDianShiJian(ShiJianTag); }

void SuiJiFuBen::ChuFaJuDianShiJian(int tag) {
  if (run::opened() == 1) chapter().ShengChengShiJianChuFa(tag);
  MeiHuiHeShiJianDiaoYong();
}
