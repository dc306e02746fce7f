#include "hub/sign_in_screen.h"

#include "hub/scene_b.h"
#include "hub/sign_in.h"
#include "inventory/looks.h"
#include "platform/cue.h"
#include "platform/game.h"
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

void QianDaoJieMian::LingQu(int Tag) {
  if (!signIn::claim(Tag)) return diary::note(signIn::closed() != 0 ? "C" : Tag != signIn::daysClaimed() ? "B" : "A");
  cue("money");
  _sceneB->GoldTextShow();
  TiShiKuang->show();
  TiShiText->set("领取成功!");
}

COMPONENT(QianDaoButton, button, TuPian, ShuLiang, TianShu, QianDao)
COMPONENT(QianDaoJieMian, TiShiKuang, TiShiText, DaoJuLan, FuWuTi, _sceneB, HuoQuDangYueJiangLi, ShuaXinXianShi, LingQu)
