// How statuses take hold, act at a turn's start and end. What a row of statusTable can say is done for all alike; the
// switches hold the rest.
#include <algorithm>

#include "combat/grid.h"
#include "combat/unit/statuses.h"
#include "combat/verbs.h"
#include "store/saved.h"

using namespace verbs;

namespace {

Giver by(int status) { return {Giver::status, status}; }
int provisionsFor(const VariableController& unit) { return unit.LV * 50 + 500; }

}  // namespace

void VariableController::StateStartNow(int tag, int CengShu, int GaiLv) {
  if (roll() >= GaiLv - _ZhuangTaiDiKang / 10) return;
  _state[tag] = std::clamp(_state[tag] + CengShu, 0, 10);
  if (_state[tag] > 0) {
    applyStatus(tag);
  } else {
    endStatus(tag, false);
  }
  battlefield().unitChanged(*this);
}

// Gives the bonus of a status, unless it is given already.
bool VariableController::giveBonus(int status) {
  const Status& row = statusTable[status];
  if (row.flag < 0 || LinShiFuJiaZhuangTai[row.flag]) return false;
  LinShiFuJiaZhuangTai[row.flag] = true;
  bonuses.give(*this, by(status), row.bonus);
  return true;
}

bool VariableController::takeBonusBack(int status) {
  const Status& row = statusTable[status];
  if (row.flag < 0 || !LinShiFuJiaZhuangTai[row.flag]) return false;
  LinShiFuJiaZhuangTai[row.flag] = false;
  bonuses.takeBack(*this, by(status));
  return true;
}

// What holds as long as the status does, both when it begins and at each turn.
void VariableController::hinder(int status) {
  const Status& row = statusTable[status];
  showMarker(status, true);
  if (row.rooted) IsMove = false;
  if (row.helpless) IsFire = false;
  if (row.defenceless) FanJiNengLi = false;
  if (row.rooted) XingDongGengXinShow();
}

// What a status does when it begins and again at each turn.
void VariableController::renewStatus(int status, bool given) {
  PlayerHealth& body = health();
  switch (status) {
    case 9:
      HuWeiCiShu = 2;
      HuWei();
      break;
    case 20:
      _state[20] = 99;
      hurt(*this, partOf(body.MaxHp, 0.2f));
      mana(*this, -partOf(body.MaxMp, 0.2f));
      break;
    case 22: body.showShield(); break;
    case 27:
      if (given) ++Locomoyivity;
      break;
    case 29: shorten(); break;
    case 39: ++Locomoyivity; break;
    case 41:
      LinShiFuJiaZhuangTai[14] = true;
      cleanse(*this, 10);
      break;
    case 44: Locomoyivity = 1; break;
    case 47: LinShiFuJiaZhuangTai[22] = true; break;
    default: break;
  }
}

void VariableController::applyStatus(int status) {
  const Status& row = statusTable[status];
  PlayerHealth& body = health();
  _state[status] = std::min(_state[status], row.layers);
  hinder(status);
  const bool given = giveBonus(status);
  if (row.word > 0) word(*this, row.word);
  renewStatus(status, given);
  switch (status) {
    case 1:
    case 2: {  // ice and fire end each other
      const int other = 3 - status;
      if (!has(other)) break;
      _state[other] = 0;
      showMarker(other, false);
      break;
    }
    case 6:
      if (given) heal(*this, partOf(body.MaxHp, 0.2f));
      break;
    case 17: ready(*this); break;
    case 19:
      IsMove = false;
      XingDongGengXinShow();
      break;
    case 24:
      IsFire = IsMove = false;
      XingDongGengXinShow();
      body.StateUpdate();
      break;
    case 34: _state[0] = std::min(_state[0], 2); break;
    case 35:
      if (LinShiFuJiaZhuangTai[2]) break;
      LinShiFuJiaZhuangTai[2] = true;
      changeSide();
      break;
    case 48:
      if (_state[48] < 10) break;
      heal(*this, partOf(body.MaxHp, 0.5f));
      near(foes(*this), place(), 3 * grid::cell, [this](VariableController& foe) {
        hurt(foe, whole((1 - foe.WuShangJianMianLv) * static_cast<float>(int64_t{ATK} * 3)));
        word(foe, 229);
      });
      break;
    case 51: PoJiaZhuangTai(); break;
    case 55:
      if (!given) break;
      body.raiseMaxHp(LV + 100);
      heal(*this, partOf(body.MaxHp, 0.5f));
      word(*this, 243);
      ++Locomoyivity;
      break;
    default: break;
  }
}

void VariableController::endStatus(int status, bool byTick) {
  showMarker(status, false);
  switch (status) {
    case 20: _state[20] = 0; break;
    case 22: health().showShield(); break;
    case 24:
      if (byTick && LinShiFuJiaZhuangTai[18]) {  // the enemy's phase had turned it
        LinShiFuJiaZhuangTai[18] = false;
        changeSide();
      }
      health().StateUpdate();
      break;
    case 29:
      if (!LinShiFuJiaZhuangTai[24]) break;
      if (Locomoyivity > 1) --Locomoyivity;
      LinShiFuJiaZhuangTai[24] = false;
      break;
    case 35:
      if (!LinShiFuJiaZhuangTai[2]) break;
      LinShiFuJiaZhuangTai[2] = false;
      if (byTick) LinShiFuJiaZhuangTai[11] = false;
      changeSide();
      if (IfPlayerHero) {  // while it was controlled it counted as a summon
        ShiFouWeiZhaoHuanDanWei = false;
        ShengYuCunHuoShiJian = 0;
      }
      break;
    case 36:
      if (byTick && LinShiFuJiaZhuangTai[3]) {  // whoever held out keeps the strength, and more
        LinShiFuJiaZhuangTai[3] = false;
        bonuses.forget(by(36));
        changeDamage(*this, 0.1f);
        word(*this, 72);
      } else {
        takeBonusBack(36);
      }
      break;
    case 41: LinShiFuJiaZhuangTai[14] = false; break;
    case 47: LinShiFuJiaZhuangTai[22] = false; break;
    case 51: PoJiaZhuangTai(); break;
    case 55:  // taken away, it still lasts until the next turn
      if (byTick && takeBonusBack(55)) --Locomoyivity;
      break;
    default: takeBonusBack(status);
  }
}

void VariableController::StateStart() {
  FanJiNengLi = true;
  const bool boss = health()._ifBoss;
  for (int status = 0; status < statuses && !health().ShiFouYiZhenWang; ++status) {
    showMarker(status, false);
    int& layers = _state[status];
    if (boss && status != 14 && status != 30) {
      layers = std::clamp(layers - 2, 0, 2);
    } else {
      layers = std::max(layers - 1, 0);
    }
    if (layers > 0) {
      tickStatus(status);
    } else {
      endStatus(status, true);
    }
  }
}

void VariableController::tickStatus(int status) {
  PlayerHealth& body = health();
  const int layers = _state[status];
  const int wound = LV * layers / 2 + 30;
  const bool raging = LinShiFuJiaZhuangTai[8];
  hinder(status);
  const bool given = giveBonus(status);
  renewStatus(status, given);
  switch (status) {
    case 1:
      hurt(*this, whole(static_cast<float>(LV * layers) / 2.5f + 15));
      _state[2] = 0;
      showMarker(2, false);
      break;
    case 2:
      hurt(*this, wound);
      _state[1] = 0;
      showMarker(1, false);
      break;
    case 3: hurt(*this, wound); break;
    case 5: hurt(*this, has(3) ? whole(LV * layers / 1.5 + 50) : wound); break;
    case 6:
      if (raging) heal(*this, partOf(body.MaxHp, 0.2f));
      break;
    case 11: BenCiHpHuiFuLiang = saturatingAdd(BenCiHpHuiFuLiang, LV * 5 + 50); break;
    case 15:
      BenCiHpHuiFuLiang = saturatingAdd(BenCiHpHuiFuLiang, LV * 5 + 50);
      BenCiMpHuiFuLiang += 30;
      break;
    case 19:
      IsFire = false;
      XingDongGengXinShow();
      break;
    case 24:
      body.StateUpdate();
      if (battlefield().DangQianXingDongFang) break;
      IsMove = IsFire = false;
      XingDongGengXinShow();
      break;
    case 32:
      if (roll() >= 71) IsFire = false;
      break;
    case 34: body.DamageA(partOf(body.MaxHp, 0.1f), false, true, false, object()); break;
    case 41: word(*this, 141); break;
    case 44: word(*this, 119); break;
    case 46:
      mana(*this, partOf(body.CurrentMp, 0.1f));
      word(*this, 225);
      break;
    case 50: word(*this, 234); break;
    case 51: PoJiaZhuangTai(); break;
    case 55: {
      int& provisions = battlefield().WanJiaJunLiang;
      if (!given && provisions < provisionsFor(*this)) {
        StateStartNow(55, -99, certain);
        break;
      }
      ++Locomoyivity;
      body.raiseMaxHp(LV + 100);
      if (given) break;
      provisions -= provisionsFor(*this);
      battlefield().fundsChanged();
      break;
    }
    default: break;
  }
}

// Status 29 costs one step, both when it begins and when it ends.
void VariableController::shorten() {
  if (LinShiFuJiaZhuangTai[24]) return;
  LinShiFuJiaZhuangTai[24] = true;
  if (Locomoyivity > 1) --Locomoyivity;
}

void VariableController::YiChangZhuangTaiJieChu(int JieChuCengShu) {
  KeZaiXingDong = has(0) || has(1) || has(4) || has(24) || has(32);
  for (const int harmful : {0, 1, 2, 3, 4, 5, 24, 19, 21, 32, 28, 35, 36, 40, 42, 44, 47})
    StateStartNow(harmful, -JieChuCengShu, certain);
}

// Each layer of broken armour takes a tenth of the defence, measured without what is taken already.
void VariableController::PoJiaZhuangTai() {
  bonuses.takeBack(*this, by(51));
  PoJiaShuZhi = whole(static_cast<float>(_state[51]) * 0.1f * static_cast<float>(DEF));
  if (PoJiaShuZhi != 0) bonuses.give(*this, by(51), {.DEF = -PoJiaShuZhi});
}

// A guard protects all friends within two cells, and lets go of the others.
void VariableController::HuWei() {
  if (!has(9)) return;
  CurrentHuWei = {};
  each(friends(*this), [this](VariableController& unit) {
    if (&unit == this || unit.fallen()) return;
    if (distance(unit.place(), place()) > 2 * grid::cell) {
      if (unit.CurrentHuWei) word(unit, 236);
      unit.CurrentHuWei = {};
    } else if (!unit.ShiFouWeiJianZhu && !unit.ShiFouWeiQiXie) {
      if (!unit.CurrentHuWei) word(*this, 16);
      unit.CurrentHuWei = object();
    }
  });
}

void VariableController::changeSide() {
  if (fallen() || health().ShiFouYiZhenWang) return;
  IFF = players() ? 2 : 1;
  object().setTag(players() ? "Enemy" : "Player");
  health().StateUpdate();
}
