#include "hub/quest_board.h"

#include <algorithm>
#include <ranges>

#include "hub/quests.h"
#include "hub/renewals.h"
#include "hub/scene_b.h"
#include "platform/cue.h"
#include "platform/object.h"

void RenWuContrroller::HuoQuMeiRiRenWu() {
  quests::beginDay();
  RenWuGengXinXianShi();
}

void RenWuContrroller::RenWuGengXinXianShi() {
  for (int quest = 0; quest < quests::number; ++quest) draw(quest);
  warn();
  WenZiXinXiText[0]->set("这是今天新发布的任务,怎么样要试试吗?");
}

void RenWuContrroller::warn() { lost->show(std::ranges::any_of(std::views::iota(0, quests::number), quests::waits)); }

void RenWuContrroller::draw(int quest) {
  const auto k = static_cast<size_t>(quest);
  const bool done = quests::done(quest), waits = quests::waits(quest);
  RenWuMingChengXianShi[k]->set(quests::title(quest));
  RenWuWenZiXianShi[k]->set(quests::about(quest) + "\r\n目标进度:" + std::to_string(quests::progress(quest)) + "/" +
                            std::to_string(quests::target(quest)));
  progress[k]->value = static_cast<float>(quests::progress(quest)) / static_cast<float>(quests::target(quest));
  YiWanChengXianShi[k]->show(done);
  LingQuAnNiuText[k]->set(!done        ? "<color=white>进行中</color>"
                          : waits      ? "<color=green>可领取</color>"
                          : quest == 0 ? "<color=red>已领取</color>"
                                       : "<color=gray>已领取</color>");
  LingQuAnNiu[k]->get<Button>()->interactable = waits;
}

void RenWuContrroller::XuanZeLingQuAnNiu(int RenWuWeiZhi) {
  if (RenWuWeiZhi < 0 || RenWuWeiZhi >= quests::number) return;
  const std::string report = quests::claim(RenWuWeiZhi);
  if (report.empty()) return;
  draw(RenWuWeiZhi);
  RenWuWenZiXianShi[static_cast<size_t>(RenWuWeiZhi)]->set(quests::about(RenWuWeiZhi) + "\r\n目标进度:已完成");
  draw(quests::allDone);
  warn();
  WenZiXinXiText[0]->set(report);
  cue("money");
  _sceneB->WanJiaXinXiShow();
  _sceneB->GengXinShiJian();
}

void RenWuContrroller::GengXinAnNiu() {
  quests::renewable() = 0;
  Stamp(renewals::dailyQuests.stamp).set();
  HuoQuMeiRiRenWu();
  _sceneB->GengXinShiJian();
}

void RenWuContrroller::LiaoTian() { WenZiXinXiText[0]->set(""); }

COMPONENT(RenWuContrroller, RenWuMingChengXianShi, RenWuWenZiXianShi, LingQuAnNiuText, LingQuAnNiu, YiWanChengXianShi,
          progress, WenZiXinXiText, _sceneB, XiaFangTiShi, ShouDongGengXinAnNiu, lost, HuoQuMeiRiRenWu,
          RenWuGengXinXianShi, GengXinAnNiu, XuanZeLingQuAnNiu, LiaoTian)
