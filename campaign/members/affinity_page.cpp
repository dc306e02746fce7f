// The page of a hero's affinity, a part of his character panel.
#include "campaign/members/character_panel.h"
#include "campaign/members/deals.h"
#include "data/talks.h"
#include "roster/affinity.h"
#include "roster/portraits.h"
#include "store/record.h"
#include "store/roster.h"

namespace {

// What his next dialogue may ask for, so that nobody spends the day's talk empty-handed.
std::string needs(const std::string& hero) {
  const auto scripts = talks().find(hero);
  const int step = affinity::of(hero);
  if (scripts == talks().end() || step >= affinity::most(hero)) return "";
  HaoGanDuDuiHuaJuBen script = scripts->second.at(static_cast<size_t>(step));
  std::string text;
  for (int answer = 0; answer < 3; ++answer)
    for (const deals::Term& term : deals::terms(script.deal(answer)))
      text += (text.empty() ? "可能用到：" : " / ") + deals::shown(term);
  if (affinity::brings(hero, step) == "英雄加入" && roster::findPlace() < 0)
    text += "\n<color=red>队伍已满，英雄来了也没有位置</color>";
  return text;
}

}  // namespace

void RoleInformation::DaKaiHaoGanDuJieMian() {
  const std::string& hero = CurrentNameTag;
  friendPicture->picture = portraitOf(hero);
  friendName->set(Record(hero).text("NAME"));
  friendHearts->set(affinity::hearts(hero));
  friendNeeds->set(needs(hero));
  const auto tell = [this](const std::string& level, const std::string& next, const std::string& won, bool canTalk) {
    HaoGanDuJieMianText[Affinity::level]->set(level);
    HaoGanDuJieMianText[Affinity::next]->set(next);
    HaoGanDuJieMianText[Affinity::won]->set(won);
    DuiHuaAnNiu->interactable = canTalk;
  };
  if (!affinity::possible(hero)) return tell("好感度0", "无对话", "无效果", false);

  const int level = affinity::of(hero);
  const bool more = level < affinity::most(hero);
  std::string won;
  for (int step = 0; step < level; ++step)
    won += "效果" + std::to_string(step + 1) + ":" + affinity::brings(hero, step).get() + "\r\n";
  std::string reason;
  if (affinity::talkedToday(hero) != 0)
    reason = "<color=red>本回合已对话! </color>\r\n";
  else if (!more)
    reason = "<color=green>好感度已达最大值!</color> \r\n";
  else if (affinity::talkedToday() == 1)
    reason = "<color=red>本回合已对话! </color>\r\n";
  tell("好感度" + std::to_string(level),
       more ? affinity::title(hero, level).get() + "\r\n" + affinity::brings(hero, level).get() : "无对话", won + reason,
       reason.empty());
}

void RoleInformation::PanDuanZhengQue(int tag) {
  deals::answer(CurrentNameTag, tag);
  DaKaiHaoGanDuJieMian();
  PropertyUpdate(CurrentJueSeHaoMa);
}
