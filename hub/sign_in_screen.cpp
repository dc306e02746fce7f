#include "hub/sign_in_screen.h"

#include <algorithm>
#include <cmath>

#include "hub/renewals.h"
#include "hub/sign_in.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/log.h"
#include "store/cells.h"
#include "store/record.h"

void QianDaoButton::QianDao() { qianDaoJieMian->LingQu(Tag); }

void QianDaoJieMian::HuoQuDangYueJiangLi() { signIn::drawMonth(); }

// A new day, or a new month, may begin while the page is open.
void QianDaoJieMian::onSaveChange() {
  if (object().active() && shown_ != std::pair<int, int>(signIn::daysClaimed(), signIn::closed())) ShuaXinXianShi();
}

void QianDaoJieMian::ShuaXinXianShi() {
  const int next = signIn::daysClaimed();
  const bool open = signIn::closed() == 0;
  shown_ = {next, signIn::closed()};
  tellWhen();
  rebuild(jnlist, DaoJuLan, FuWuTi, signIn::days, Cells{8, {-179.8f, 75}, {50, -50}}, [&](QianDaoButton& cell, int day) {
    cell.Tag = day;
    cell.qianDaoJieMian = *this;
    cell.TuPian->picture = thingPicture(ItemRecord(signIn::reward(day).get()).name());
    // Green is what can be taken now, or was taken today.
    const std::string label = "第" + std::to_string(day + 1) + "天";
    cell.TianShu->set(day == (open ? next : next - 1) ? "<color=green>" + label + "</color>" : label);
    cell.ShuLiang->set("×" + std::to_string(signIn::amount(day)));
    if (signIn::claimed(day) == 0) return;
    cell.button->interactable = false;
    cell.TuPian->tint = {128, 128, 128};
  });
}

// A day counts from when the last gift could first be taken, not from midnight.
void QianDaoJieMian::tellWhen() {
  if (signIn::closed() == 0) {
    return news->set("今天的礼物还没有拿，点第" + std::to_string(signIn::daysClaimed() + 1) + "天");
  }
  const double left = renewals::signInDay.minutes - Stamp(renewals::signInDay.stamp).minutes();
  const int minutes = std::max(1, static_cast<int>(std::ceil(left)));
  const std::string hours = minutes < 60 ? "" : std::to_string(minutes / 60) + "小时";
  news->set("下一份已经包好了，还要等" + hours + std::to_string(minutes % 60) + "分钟");
}

void QianDaoJieMian::LingQu(int Tag) {
  if (!signIn::claim(Tag)) return diary::note(signIn::closed() != 0 ? "C" : Tag != signIn::daysClaimed() ? "B" : "A");
  cue("money");
  TiShiKuang->show();
  // On the page it is only a picture.
  TiShiText->set("领取成功!\r\n" + ItemRecord(signIn::reward(Tag).get()).name() + "×" +
                 std::to_string(signIn::amount(Tag)));
}

COMPONENT(QianDaoButton, button, TuPian, ShuLiang, TianShu, QianDao)
COMPONENT(QianDaoJieMian, TiShiKuang, TiShiText, news, DaoJuLan, FuWuTi, HuoQuDangYueJiangLi, ShuaXinXianShi, LingQu)
