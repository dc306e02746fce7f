#include "hub/quest_board.h"

#include "hub/renewals.h"
#include "hub/scene_b.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/object.h"
#include "roster/portraits.h"

void QuestCard::onSaveChange() {
  const int done = quests::progress(quest), all = quests::target(quest);
  count->set(std::to_string(done) + "/" + std::to_string(all));
  progress->value = static_cast<float>(done) / static_cast<float>(all);
  ready->show(quests::waits(quest));
  wanted->picture = portraitOf(quests::bounty());
  const auto rewards = quests::rewards(quest);
  for (size_t k = 0; k < things.size(); ++k) {
    things[k]->object().show(k < rewards.size());
    amounts[k]->set(k < rewards.size() ? rewards[k].amount : "");
    if (k < rewards.size()) things[k]->picture = thingPicture(rewards[k].thing);
  }
}

void RenWuContrroller::HuoQuMeiRiRenWu() {
  quests::beginDay();
  RenWuGengXinXianShi();
}

void RenWuContrroller::RenWuGengXinXianShi() {
  for (int quest = 0; quest < quests::number; ++quest) draw(quest);
  warn();
  letter->hide();
  WenZiXinXiText[0]->set("这是今天新发布的任务,怎么样要试试吗?");
}

void RenWuContrroller::read(int quest) {
  letter->show();
  letterTitle->set(quests::title(quest));
  for (int k = 0; const Ref<Text>& words : RenWuWenZiXianShi) words->object().show(k++ == quest);
}

void RenWuContrroller::warn() {
  bool waits = false;
  for (int quest = 0; quest < quests::number; ++quest) waits = waits || quests::waits(quest);
  lost->show(waits);
}

void RenWuContrroller::draw(int quest) {
  const auto k = static_cast<size_t>(quest);
  const bool done = quests::done(quest), waits = quests::waits(quest);
  RenWuMingChengXianShi[k]->set(quests::title(quest));
  RenWuWenZiXianShi[k]->set(quests::about(quest) + "\r\n目标进度:" + std::to_string(quests::progress(quest)) + "/" +
                            std::to_string(quests::target(quest)));
  YiWanChengXianShi[k]->show(done);
  LingQuAnNiuText[k]->set(!done        ? "<color=white>进行中</color>"
                          : waits      ? "<color=green>可领取</color>"
                          : quest == 0 ? "<color=red>已领取</color>"
                                       : "<color=gray>已领取</color>");
  const Ref<Button> claim = LingQuAnNiu[k]->get<Button>();
  claim->interactable = claim->enabled = waits;  // else the card is pressed there, too
}

void RenWuContrroller::XuanZeLingQuAnNiu(int RenWuWeiZhi) {
  if (RenWuWeiZhi < 0 || RenWuWeiZhi >= quests::number) return;
  const std::string report = quests::claim(RenWuWeiZhi);
  if (report.empty()) return;
  draw(RenWuWeiZhi);
  RenWuWenZiXianShi[static_cast<size_t>(RenWuWeiZhi)]->set(quests::about(RenWuWeiZhi) + "\r\n目标进度:已完成");
  draw(quests::allDone);
  read(RenWuWeiZhi);
  warn();
  WenZiXinXiText[0]->set(report);
  cue("money");
  _sceneB->GengXinShiJian();
}

void RenWuContrroller::GengXinAnNiu() {
  quests::renewable() = 0;
  Stamp(renewals::dailyQuests.stamp).set();
  HuoQuMeiRiRenWu();
  _sceneB->GengXinShiJian();
}

void RenWuContrroller::LiaoTian() { WenZiXinXiText[0]->set(""); }

COMPONENT(QuestCard, quest, wanted, count, progress, ready, things, amounts)
COMPONENT(RenWuContrroller, RenWuMingChengXianShi, RenWuWenZiXianShi, LingQuAnNiuText, LingQuAnNiu, YiWanChengXianShi,
          letter, letterTitle, WenZiXinXiText, _sceneB, XiaFangTiShi, ShouDongGengXinAnNiu, lost, HuoQuMeiRiRenWu,
          RenWuGengXinXianShi, GengXinAnNiu, XuanZeLingQuAnNiu, read, LiaoTian)
