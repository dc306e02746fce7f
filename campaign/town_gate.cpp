// The campaign's part of the town's controller: chapters, their stories, difficulties, the way into a run and back, the
// formation, and the enemies that attack.
#include <algorithm>
#include <string>
#include <string_view>

#include "campaign/chapters/chapter.h"
#include "campaign/map/formation_screen.h"
#include "campaign/run/run.h"
#include "campaign/run/settlement.h"
#include "campaign/run/sui_ji_fu_ben.h"
#include "campaign/setup/companion.h"
#include "campaign/setup/opening.h"
#include "campaign/setup/own_character.h"
#include "campaign/setup/run_rules.h"
#include "data/tables.h"
#include "hub/achievements.h"
#include "hub/scene_b.h"
#include "platform/animation.h"
#include "platform/object.h"
#include "store/account.h"
#include "store/battle_kind.h"
#include "store/dungeon.h"
#include "store/node.h"
#include "store/record.h"
#include "store/roster.h"

namespace {

// A story's lines as paragraphs: where one breaks off within a sentence, it goes on. "羽田." is half a name.
std::string paragraphs(std::string_view lines) {
  std::string text;
  for (bool ended = true; !lines.empty();) {
    const size_t end = std::min(lines.find("\r\n"), lines.size());
    const std::string_view line = lines.substr(0, end);
    lines.remove_prefix(std::min(end + 2, lines.size()));
    if (line.empty()) continue;
    if (ended) text += text.empty() ? "　　" : "\n　　";
    text += line;
    ended = line.ends_with("。") || line.ends_with('!') || (line.ends_with('.') && !line.ends_with("羽田."));
  }
  return text;
}

}  // namespace

// --- The chapters -------------------------------------------------------------------------------------------------

void sceneB::BatterInterface_Open() {
  BatterIntrfacce->show();
  cue("open");
  GuanQianButton[0]->show();
  // The first clear of each chapter opens the next one.
  for (size_t next = 1; next < GuanQianButton.size(); ++next) {
    const bool open = achievements::clear(achievements::firstClear[next - 1]) != achievements::open;
    GuanQianButton[next]->get<Button>()->interactable = open;
    if (chapterLocks[next]) chapterLocks[next]->show(!open);
  }
  if (beginHere) beginHere->show(achievements::clear(0) == achievements::open);
  BatterIntrfacce->get<Animator>()->set("Batter", 1);
}

void sceneB::BatterInterface_Exit() {
  cue("close");
  BatterIntrfacce->get<Animator>()->set("Batter", 2);
}

void sceneB::FuBenXuanZeButton(int ZhangJieTag) {
  CurrentXuanZeZhangJieTag = ZhangJieTag;
  ZhangJieBeiJingJieShaoJieMian->show();
  const Record told(ZhangJieTag, records("chapters"));
  if (!told.has("story")) return;
  const std::string& story = told.text("story");
  const size_t title = story.find("\r\n");
  chapterTitle->set(story.substr(0, title));
  ZhangJieBeiJingJieShaoJieMianText[Chapter::story]->set(paragraphs(std::string_view(story).substr(title)));
  ZhangJieBeiJingJieShaoJieMianText[Chapter::hint]->set(told.text("hint"));
  for (const auto& part : GuanQianButton[static_cast<size_t>(ZhangJieTag)]->children())
    if (const Ref<Image> scene = part->get<Image>()) chapterScene->picture = scene->picture;
}

void sceneB::NanDuXuanZe(int ndtag) {
  Record difficulty(ndtag, records("difficulties"));
  if (!difficulty.has("text")) difficulty = Record("other", records("difficulties"));
  NanDuXuanZeIntrfacceText->set("请选择模式!(当前选择了第" + std::to_string(CurrentXuanZeZhangJieTag + 1) +
                                difficulty.text("text"));
  for (size_t k = 0; k < difficulties.size(); ++k)
    difficulties[k]->look = k == static_cast<size_t>(ndtag) ? "tab-on" : "tab";
}

void sceneB::XinYouXiButton() {
  const bool goesOn = roster::onCampaign() && run::chapter() == CurrentXuanZeZhangJieTag && dungeon::open() != 1;
  for (const Ref<Object>& button : JiXuMaoXianButton) button->show(goesOn);
  beginRun->show(!goesOn);
}

// --- Into a run and back ------------------------------------------------------------------------------------------

bool sceneB::resumeCampaign() {
  const bool alone = run::lacksCompanion();
  if ((alone || run::prepared()) && opening) {
    _SuiJiFuBen->get<SuiJiFuBen>()->music(true);
    if (!alone) return opening->get<XinYouXiLiuCheng>()->DuiHuaKuangShow(), true;
    const auto page = findOne<YingXiongXuanZe>();
    page->ShuaXinXianShi();
    page->object().show();
    return true;
  }
  if (run::active() != 1 || account::screen() != account::screens::campaign) return false;
  if (roster::onCampaign() && SuiJiFuBenInterFace[Campaign::run]) {
    BatterInterface_Open();
    continueCampaign();
    return true;
  }
  if (run::leaderless()) {  // nobody leads the run any more
    run::active() = 0;
    XinXiTiShi->set("你在战场上倒下了，这场战役到此为止。\r\n杀敌的奖励会在下一次出征时结算。");
    XinXiTiShiKuang->show();
  }
  return false;
}

void sceneB::resumeQuestions() {
  if (ownCharacter::unfinished()) ChuangJianJueSeShiJian();
}

// The map and its edge; not the pages on which a run is set up, nor the chapters, which lie below.
void sceneB::showCampaign() {
  BatterIntrfacce->hide();
  for (size_t i = 0; i < SuiJiFuBenInterFace.size(); ++i) SuiJiFuBenInterFace[i]->show(i < 2);
}

void sceneB::continueCampaign() {
  showCampaign();
  SuiJiFuBenInterFace[Campaign::run]->get<SuiJiFuBen>()->JiXuMaoXian();
}

void sceneB::leaveCampaign() {
  for (const Ref<Object>& screen : SuiJiFuBenInterFace)
    if (screen) screen->hide();
  BatterIntrfacce->hide();
  BoFangBeiJingYinYue("主界面");
  ZhuJieMianShiJianDiaoYong();  // the run may have opened the way to the dungeon
}

void sceneB::QueRenKaiShiXinYouXi() {
  run::chapter() = CurrentXuanZeZhangJieTag;
  roster::Member(0).tag() = "";  // the protagonist will be made for the new run
}

void sceneB::askForCampaign() {
  const bool lost = roster::onCampaign() || dungeon::open() == 1;
  if (lost && newRunWarning) return newRunWarning->show();
  beginCampaign();
}

void sceneB::beginCampaign() {
  QueRenKaiShiXinYouXi();
  ZhangJieBeiJingJieShaoJieMian->hide();
  SuiJiFuBenInterFace[Campaign::rules]->get<XuanXiangSheZhi>()->ChuShiHua();
  SuiJiFuBenInterFace[Campaign::rules]->show();
}

void sceneB::DiJunJinGongImage_YingJi(const std::string& ZhanDouLeiXing) { openFormation("军团战斗", ZhanDouLeiXing); }

void sceneB::openFormation(const char* use, const std::string& battle) {
  SavedText("XuanZeLeiXing") = use;
  kind::word() = battle;
  BoFangBeiJingYinYue("角色选择界面");
  BatterIntrfacce->hide();
  ArmyShow->show();
  const Ref<ArmyScript> army = ArmyShow->get<ArmyScript>();
  army->Show();
  army->JinRuDongHua();
}

// --- Enemies that attack ------------------------------------------------------------------------------------------

void sceneB::DiJunJinGongImage() {
  cue("open");
  for (const int enemy : {0, 1}) {
    const auto k = static_cast<size_t>(enemy);
    const bool comes = attacks::coming(enemy).has_value();
    YingJiDiJunButton[k]->object().show(comes);
    if (comes) YingJiDiJunText[k]->set("迎击" + attacks::power(enemy).get() + "!");
  }
  DiJunJinGongDuiHuaKuangText->set("侦察兵报告!发现敌人的部队在朝我方行动,请您尽快做出应对决策!");
  atStake->set("");
}

void sceneB::meetTheOnlyOne() {
  const bool first = attacks::coming(0).has_value();
  if (first != attacks::coming(1).has_value()) YingJiDiJunButton[first ? 0 : 1]->press();
}

void sceneB::XuanZeYingZhanDiRen(int tag) {
  _SuiJiFuBen->get<SuiJiFuBen>()->chapter().HuoQuDiRenJonGongBuDui(tag);
  attacks::met() = tag;
  run::armyTarget() = ZhanDouJieDian = attacks::target(tag == 1 ? 1 : 0);
  const run::Node army = run::enemyArmy();
  DiJunJinGongDuiHuaKuangText->set("报!!敌人进攻部队对我军的<color=green>" + run::Node(ZhanDouJieDian).name().get() +
                                   "</color>发起了攻击,是否需要进行迎击!\r\n敌人主将是" +
                                   Record(army.commander().get()).text("NAME") + "\r\n敌军人数在" +
                                   std::to_string(army.soldiers()) + "人以上,其部队等级为:LV" +
                                   std::to_string(army.level()));
  const bool all = run::mustHold(ZhanDouJieDian);
  atStake->set(all ? "主城失守，战役就结束了。" : "放弃，据点归敌人；迎击若败，还丢三到五成军粮。");
  giveUp[0]->show(!all);
  giveUp[1]->show(all);
  ZhanYiDiRenJinGongJieMian->show();
}

void sceneB::DiJunJinGongImage_FangQi() {
  cue("open");
  DangQianFangQiJieDian = attacks::giveUp();
  XinXiTiShi->set("我军放弃迎击,我军<color=green>" + run::Node(DangQianFangQiJieDian).name().get() +
                  "</color>已被敌人占领!\r\n(当前据点开发度有所降低)");
  XinXiTiShiKuang->show(DangQianFangQiJieDian != run::capital());  // the run's last paper tells that one
  SuiJiFuBenInterFace[Campaign::run]->get<SuiJiFuBen>()->JiXuMaoXian();
}
