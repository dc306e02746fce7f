#include "dungeon/manage.h"

#include "dungeon/events/manager.h"
#include "dungeon/floors/builder.h"
#include "dungeon/floors/foes.h"
#include "hub/scene_b.h"
#include "platform/cue.h"
#include "store/account.h"
#include "store/battle.h"
#include "store/dungeon.h"
#include "store/settings.h"

void DiLaoManage::onStart() { unmark(); }

// --- Its course ---------------------------------------------------------------------------------------------------

void DiLaoManage::KaiShiXinYouXi() { diLaoShiJianGuanLi->XinJuKaiShi(); }

void DiLaoManage::KaiQiXinDiLao() {
  dungeon::begin(dungeon::chosenMode());
  tell(dungeon::nextFloor(dungeon::chosenMode()));
  UpdateXianShi();
  enter();
  BGMSheZhi();
  if (_sceneB) _sceneB->DaKaiDongHu();
}

void DiLaoManage::goDown() {
  tell(dungeon::nextFloor(dungeon::chosenMode()));
  JiXuDiLaoMaoXian();
}

void DiLaoManage::JiXuDiLaoMaoXian() {
  if (WanJiaShiFouShiBai()) {
    showFloor();
    QiangZhiJieShu(0.5f);
  } else {
    UpdateXianShi();
    enter();
    if (dungeon::open() == 1 && diLaoShiJianGuanLi) diLaoShiJianGuanLi->goOn();
  }
  BGMSheZhi();
}

// If a boss of the last floor has just fallen, the run is over, and the town is what comes next.
void DiLaoManage::enter() {
  for (size_t k = 0; k < DiLaoMoShiJieMian.size(); ++k)
    if (DiLaoMoShiJieMian[k]) DiLaoMoShiJieMian[k]->show(k < 2);
  if (dungeon::open() != 1) return;
  settled_ = false;
  account::screen() = account::screens::dungeon;
}

bool DiLaoManage::WanJiaShiFouShiBai() {
  for (int place = 0; place < dungeon::partyPlaces; ++place) {
    const dungeon::Member member{place};
    if (member.state() == fates::wounded || member.state() == fates::fallen) member.tag() = "";
  }
  return !dungeon::Member{0}.here();
}

void DiLaoManage::BossJiBai() {
  if (dungeon::floor() == dungeon::lastFloor()) return QiangZhiJieShu(2);
  dungeon::Cell{battle::dungeonCell()}.type() = dungeon::types::wayDown;
}

// Nothing comes of the way that the party was on.
void DiLaoManage::halt() {
  for (const char* arrival : {"ZhanDouJieDian", "UpdateXianShi"}) cancel(arrival);
  if (WanJiaXianShi) WanJiaXianShi->stopMoving();
}

void DiLaoManage::leave() {
  halt();
  cue("close");
  account::screen() = account::screens::town;
  for (const Ref<Object>& screen : DiLaoMoShiJieMian)
    if (screen) screen->hide();
  _sceneB->BoFangBeiJingYinYue("主界面");
}

void DiLaoManage::QiangZhiJieShu(float GameOverTag) {
  if (settled_) return;  // nothing is paid twice
  settled_ = true;
  halt();
  using dungeon::Ending;
  const Ending how = GameOverTag == 2   ? Ending::cleared
                     : GameOverTag == 3 ? Ending::starved
                     : GameOverTag == 1 ? Ending::givenUp
                                        : Ending::wiped;
  const dungeon::Settlement settlement = dungeon::settle(how);
  cue(how == Ending::cleared ? "victory" : "defeat");
  for (size_t line = 0; line < JieSuanText.size(); ++line) JieSuanText[line]->set(settlement.lines[line]);
  if (JieSuanJieMian) JieSuanJieMian->show();
  if (!settlement.prizes.empty()) tell(settlement.prizes);
  account::screen() = account::screens::town;
}

void DiLaoManage::closeSettlement() {
  JieSuanJieMian->hide();
  leave();
}

void DiLaoManage::tell(const std::string& text) {
  TiShiKuangText->set(text);
  if (TiShiKuang) TiShiKuang->show();
}

// --- Sounds -------------------------------------------------------------------------------------------------------

void DiLaoManage::BGMSheZhi() {
  SoundsButtonText[Sounds::music]->set(settings::musicOff() != 0 ? "背景音乐已关闭" : "背景音乐已打开");
  SoundsButtonText[Sounds::effects]->set(settings::effectsOff() != 0 ? "音效已关闭" : "音效已打开");
  if (_sceneB && diLaoGuanQiaShuJu) _sceneB->BoFangBeiJingYinYue(diLaoGuanQiaShuJu->HuoQuBGM());
}

void DiLaoManage::BGMSoundButton() {
  settings::turn(settings::musicOff());
  BGMSheZhi();
}

void DiLaoManage::EffectSoundButton() {
  settings::turn(settings::effectsOff());
  BGMSheZhi();
}

COMPONENT(DiLaoManage, search, token, stepPaid, diLaoGeZis, WanJiaXianShi, DangQianJieDianTag, ShangCeXuanZeTag,
          KeCaoZuoKaiGuan, RenShu, QueRenYiDongXianShi, QueRenYiDongTextXianShi, QueRenWaJueAnNiu,
          QueRenWanJueJieMianText, ShangDianAnNiu, WanJiaTouXiang, WanJiaXinXiText, BuJiShuSlider, NanDuXinXi, stepCost,
          SoundsButtonText, DiLaoMoShiJieMian, JieSuanJieMian, JieSuanText, TiShiKuang, TiShiJieMian, TiShiKuangText,
          diLaoShiJianGuanLi, diLaoGuanQiaShuJu, _sceneB, KaiShiXinYouXi, KaiQiXinDiLao, JiXuDiLaoMaoXian,
          QiangZhiJieShu, WanJiaShiFouShiBai, BossJiBai, leave, closeSettlement, BGMSheZhi, BGMSoundButton,
          EffectSoundButton, XuanZeJieDian, UpdateXianShi, welcome, DuQuDangQianJieDianShuJu, WanJiaXinXiShuaXinXianShi,
          ZhanDouJieDian, ShiJianChuFa, ShangDianJieDian_DaoJu, ShangDianJieDian_ZhuangBei, XuanZeWaJue, WaJue)
