#include "campaign/members/talk.h"

#include <algorithm>

#include "campaign/members/character_panel.h"
#include "campaign/members/deals.h"
#include "platform/cue.h"
#include "platform/game.h"
#include "platform/object.h"
#include "roster/affinity.h"
#include "roster/portraits.h"
#include "store/roster.h"
#include "store/trial.h"

void HaoGanDuJuBen::HuoQuDangQianXuYaoDeDuiHuaJuBen() {
  if (!affinity::possible(NameTag)) return;
  HaoGanDuTag = affinity::of(NameTag);
  static_cast<HaoGanDuDuiHuaJuBen&>(*this) = haoGanDuDuiHuaJuBens.at(static_cast<size_t>(HaoGanDuTag));
}

void HaoGanDuDuiHuaKongZhiQi::onCreate() {
  for (const auto& [hero, scripts] : talks()) {
    HaoGanDuJuBen& book = haoGanDuJuBens.emplace_back();
    book.NameTag = hero;
    book.haoGanDuDuiHuaJuBens = scripts;
  }
}

void HaoGanDuDuiHuaKongZhiQi::DuiHuaKaiShi() {
  NameTag = roleInformation->CurrentNameTag;
  const auto book = std::ranges::find(haoGanDuJuBens, NameTag, &HaoGanDuJuBen::NameTag);
  DangQianJuBen = book == haoGanDuJuBens.end() ? nullptr : &*book;
  if (!DangQianJuBen) return;
  DangQianJuBen->HuoQuDangQianXuYaoDeDuiHuaJuBen();
  MingZi = DangQianJuBen->MingZi;
  DuiHuaNeiRong = DangQianJuBen->DuiHuaNeiRong;
  YiXuanZe = false;
  XuanXiangJieMian->hide();
  JieShuAnNiu->hide();
  result->hide();
  scenery->picture = Game::current().pictures.find("paint:scene/" + DangQianJuBen->place);
  self->picture = fullFigureOf(roster::protagonist);
  other->picture = fullFigureOf(NameTag);
  closeness->set(affinity::hearts(NameTag));
  DuiHuaKuang->show();
  JiXuAnNiu->show();
  show(0);
}

void HaoGanDuDuiHuaKongZhiQi::show(size_t line) {
  const std::string& speaker = MingZi.at(line);
  TouXiangDuQu(speaker);
  MingZiXianShi->set(Record(speaker).text("NAME"));
  WenZi->set(DuiHuaNeiRong.at(line));
  DangQianWeiZhi = static_cast<int>(line) + 1;
  const bool own = speaker == roster::protagonist;
  if (!own) other->picture = fullFigureOf(speaker);
  constexpr Color lit{255, 255, 255, 255}, silent{165, 158, 178, 255};
  self->tint = own ? lit : silent;
  other->tint = own ? silent : lit;
}

void HaoGanDuDuiHuaKongZhiQi::JiXu() {
  const auto line = static_cast<size_t>(DangQianWeiZhi);
  if (line < DuiHuaNeiRong.size()) return show(line);
  JiXuAnNiu->hide();
  if (YiXuanZe) return end();
  for (int answer = 0; answer < 3; ++answer) offer(answer);
  XuanXiangJieMian->show();
}

namespace {

// What the player would have of a deal. A chance that is drawn in it falls the same way when it is really made.
std::string gains(int deal, int place) {
  const Trial trial;
  const Outcome before(place);
  std::string text;
  if (deals::strike(deal))
    for (const std::string& line : Outcome(place).since(before, false)) text += "  " + line;
  return text.empty() ? text : "  →" + text;
}

}  // namespace

// A price stands beside what it buys; what a free answer leads to, the player finds out.
void HaoGanDuDuiHuaKongZhiQi::offer(int answer) {
  const auto k = static_cast<size_t>(answer);
  const std::string& caption = DangQianJuBen->XuanXiang[k];
  XuanXiangAnNiu[k]->show(!caption.empty());
  XuanXiang[k]->set(caption);
  const int deal = DangQianJuBen->deal(answer);
  std::string text;
  for (const deals::Term& term : deals::terms(deal)) text += (text.empty() ? "" : "  ") + deals::shown(term);
  if (deals::hasPrice(deal)) text += gains(deal, roleInformation->CurrentJueSeHaoMa);
  terms[k]->set(text);
  XuanXiang[k]->object().place.y = text.empty() ? 0 : 26;
}

void HaoGanDuDuiHuaKongZhiQi::XuanZeXuanXiang(int tag) {
  if (YiXuanZe) return;
  affinity::talkedToday() = affinity::talkedToday(NameTag) = 1;  // whoever leaves without an answer can come back
  before_.emplace(roleInformation->CurrentJueSeHaoMa);
  TiaoJianTag = 0;
  ShiFouManZuTiaoJian = true;
  if (tag >= 0 && tag < 3) {
    MingZi = DangQianJuBen->speakers(tag);
    DuiHuaNeiRong = DangQianJuBen->lines(tag);
    TiaoJianTag = DangQianJuBen->deal(tag);
    // At once: the game may end before the dialogue does.
    ShiFouManZuTiaoJian = sibling<HaoGanDuJiangLiDuiHuan>()->DuiHuan(TiaoJianTag);
    if (TiaoJianTag == 0) roleInformation->PanDuanZhengQue(tag);
  }
  YiXuanZe = true;
  XuanXiangJieMian->hide();
  if (ShiFouManZuTiaoJian) {
    JiXuAnNiu->show();
    DangQianWeiZhi = 0;
    return JiXu();
  }
  JiXuAnNiu->hide();
  JieShuAnNiu->show();
  TouXiangDuQu("Null");
  MingZiXianShi->set("提示");
  WenZi->set("条件不足,对话结束!");
}

// The last line has been said: what came of it.
void HaoGanDuDuiHuaKongZhiQi::end() {
  JieShuAnNiu->show();
  const bool closer = affinity::of(NameTag) > DangQianJuBen->HaoGanDuTag;
  std::string text = closer ? "" : "好感没有变化，改天再聊。\n";
  for (const std::string& line : Outcome(roleInformation->CurrentJueSeHaoMa).since(*before_)) text += line + "\n";
  text.pop_back();
  changes->set(text);
  if (closer) cue("levelup");
  closeness->set(affinity::hearts(NameTag));
  result->show();
}

void HaoGanDuDuiHuaKongZhiQi::JieShu() {
  if (!DuiHuaKuang->shown()) return;
  DuiHuaKuang->hide();
  roleInformation->DaKaiHaoGanDuJieMian();
  roleInformation->PropertyUpdate(roleInformation->CurrentJueSeHaoMa);
}

void HaoGanDuDuiHuaKongZhiQi::TouXiangDuQu(const std::string& Name) { TouXiang->picture = portraitOf(Name); }

COMPONENT(HaoGanDuDuiHuaKongZhiQi, DuiHuaKuang, TouXiang, MingZiXianShi, WenZi, JiXuAnNiu, XuanXiangJieMian,
          JieShuAnNiu, XuanXiangAnNiu, XuanXiang, terms, roleInformation, scenery, self, other, closeness, result,
          changes, DuiHuaKaiShi, JiXu, XuanZeXuanXiang, JieShu)
