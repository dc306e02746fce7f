// How statuses take hold, act at a turn's start and end. What a row of statusTable can say is done for all alike; the
// switches hold the rest.
#include <algorithm>
#include <optional>
#include <utility>

#include "combat/grid.h"
#include "combat/unit/statuses.h"
#include "combat/verbs.h"

using namespace verbs;

namespace {

Giver by(int status) { return {Giver::status, status}; }
int provisionsFor(const VariableController& unit) { return unit.LV * 50 + 500; }

}  // namespace

void VariableController::StateStartNow(int tag, int CengShu, int GaiLv) {
  if (roll() >= GaiLv - _ZhuangTaiDiKang / 10) return;
  _state[tag] = std::clamp(_state[tag] + CengShu, 0, 10);
  if (_state[tag] == 0) {
    endStatus(tag, false);
  } else if (CengShu >= 0) {  // what a cure leaves takes hold of nobody anew
    applyStatus(tag);
  }
  battlefield().unitChanged(*this);
}

// Gives the bonus of a status, unless it has none or gave it already.
bool VariableController::giveBonus(int status) {
  const std::optional<Bonus>& bonus = statusTable[status].bonus;
  if (!bonus || bonuses.has(by(status))) return false;
  bonuses.give(*this, by(status), *bonus);
  return true;
}

// What holds as long as the status does, both when it begins and at each turn.
void VariableController::hinder(int status) {
  const StatusRow& row = statusTable[status];
  if (row.rooted) IsMove = false;
  if (row.helpless) IsFire = false;
  if (row.defenceless) FanJiNengLi = false;
}

// What a status does when it begins and again at each turn.
void VariableController::renewStatus(int status) {
  PlayerHealth& body = health();
  switch (status) {
    case Status::frozen: _state[Status::burning] = 0; break;  // ice and fire end each other
    case Status::burning: _state[Status::frozen] = 0; break;
    case Status::guarding:
      HuWeiCiShu = 2;
      HuWei();
      break;
    case Status::exhausted:
      _state[Status::exhausted] = 99;
      hurt(*this, partOf(body.MaxHp, 0.2f));
      mana(*this, -partOf(body.MaxMp, 0.2f));
      break;
    case Status::slowed:  // costs a step now, and another one when it ends
      if (!std::exchange(LinShiFuJiaZhuangTai[Flag::slowed], true) && Locomoyivity > 1) --Locomoyivity;
      break;
    case Status::bloodthirsty: ++Locomoyivity; break;
    case Status::unstoppable: cleanse(*this, 10); break;
    case Status::entangled: Locomoyivity = 1; break;
    case Status::armourBroken: PoJiaZhuangTai(); break;
    default: break;
  }
}

void VariableController::applyStatus(int status) {
  const StatusRow& row = statusTable[status];
  PlayerHealth& body = health();
  _state[status] = std::min(_state[status], row.layers);
  hinder(status);
  const bool given = giveBonus(status);
  if (row.word != Word::none) word(*this, row.word);
  renewStatus(status);
  switch (status) {
    case Status::raging:
      if (given) heal(*this, partOf(body.MaxHp, 0.2f));
      break;
    case Status::parrying: ready(*this); break;
    case Status::afraid: IsMove = false; break;
    case Status::charmed: IsFire = IsMove = false; break;
    case Status::inspired:
      if (given && !waking) ++Locomoyivity;  // each turn's start lends it, too
      break;
    case Status::undying: _state[Status::stunned] = std::min(_state[Status::stunned], 2); break;
    case Status::controlled:
      if (std::exchange(LinShiFuJiaZhuangTai[Flag::sideChanged], true)) break;
      LinShiFuJiaZhuangTai[Flag::tamed] = std::exchange(ShiFouWeiZhongLiDanWei, false);
      changeSide();
      break;
    case Status::gathering:
      if (_state[Status::gathering] < 10) break;
      heal(*this, partOf(body.MaxHp, 0.5f));
      near(foes(*this), place(), 3 * grid::cell, [this](VariableController& foe) {
        hurt(foe, whole(pastArmour(foe, static_cast<float>(int64_t{ATK} * 3))));
        word(foe, Word::charmReleased);
      });
      break;
    case Status::gorging:
      if (!given) break;
      gain(*this, {.MaxHp = LV + 100});
      heal(*this, partOf(body.MaxHp, 0.5f));
      word(*this, Word::gorging);
      ++Locomoyivity;
      break;
    default: break;
  }
}

// Each turn, this happens for all statuses that the unit does not have: only what one of them gave may be undone here.
void VariableController::endStatus(int status, bool byTick) {
  switch (status) {
    case Status::charmed:
      if (byTick && std::exchange(LinShiFuJiaZhuangTai[Flag::charmedAway], false))
        changeSide();  // the enemy's phase had turned it
      break;
    case Status::guarding: HuWeiCiShu = 0; break;
    case Status::slowed:
      if (std::exchange(LinShiFuJiaZhuangTai[Flag::slowed], false) && Locomoyivity > 1) --Locomoyivity;
      break;
    case Status::controlled:
      if (!std::exchange(LinShiFuJiaZhuangTai[Flag::sideChanged], false)) break;
      ShiFouWeiZhongLiDanWei = std::exchange(LinShiFuJiaZhuangTai[Flag::tamed], false);
      freeMind();
      changeSide();
      ShiFouWeiZhaoHuanDanWei = false;  // as which it counted while it was controlled
      ShengYuCunHuoShiJian = 0;
      break;
    case Status::bracing:
      if (byTick && bonuses.has(by(Status::bracing))) {  // whoever held out keeps the strength, and more
        bonuses.keep(by(Status::bracing));
        changeDamage(*this, 0.1f);
        word(*this, Word::damageUp);
      } else {
        bonuses.takeBack(*this, by(Status::bracing));
      }
      break;
    case Status::armourBroken: PoJiaZhuangTai(); break;
    case Status::gorging:  // taken away, it still lasts until the next turn
      if (!byTick || !bonuses.has(by(Status::gorging))) break;
      bonuses.takeBack(*this, by(Status::gorging));
      --Locomoyivity;
      break;
    default: bonuses.takeBack(*this, by(status));
  }
}

int VariableController::layersNextTurn(int status) const {
  const int layers = _state[size_t(status)];
  const bool shakesOff = health()._ifBoss && status != Status::watching && status != Status::immune;
  return shakesOff ? std::clamp(layers - 2, 0, 2) : std::max(layers - 1, 0);
}

void VariableController::StateStart() {
  FanJiNengLi = true;
  for (int status = 0; status < Status::count && !health().ShiFouYiZhenWang; ++status) {
    _state[status] = layersNextTurn(status);
    if (_state[status] > 0) {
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
  hinder(status);
  const bool given = giveBonus(status);
  renewStatus(status);
  switch (status) {
    case Status::frozen: hurt(*this, whole(static_cast<float>(LV * layers) / 2.5f + 15)); break;
    case Status::burning:
    case Status::poisoned: hurt(*this, wound); break;
    case Status::bleeding: hurt(*this, has(Status::poisoned) ? whole(LV * layers / 1.5 + 50) : wound); break;
    case Status::raging:
      if (!given) heal(*this, partOf(body.MaxHp, 0.2f));
      break;
    case Status::recovering: BenCiHpHuiFuLiang = saturatingAdd(BenCiHpHuiFuLiang, LV * 5 + 50); break;
    case Status::refreshing:
      BenCiHpHuiFuLiang = saturatingAdd(BenCiHpHuiFuLiang, LV * 5 + 50);
      BenCiMpHuiFuLiang += 30;
      break;
    case Status::afraid: IsFire = false; break;
    case Status::charmed:
      if (!battlefield().DangQianXingDongFang) IsMove = IsFire = false;
      break;
    case Status::shocked:
      if (roll() >= 71) IsFire = false;
      break;
    case Status::inspired: ++Locomoyivity; break;
    case Status::undying: body.DamageA(partOf(body.MaxHp, 0.1f), false, true, false, object()); break;
    case Status::unstoppable:
      word(*this, Word::unstoppable);
      IsFire = FanJiNengLi = true;  // what held it is gone
      IsMove = !has(Status::watching);
      break;
    case Status::entangled: word(*this, Word::entangled); break;
    case Status::loaded:
      mana(*this, partOf(body.CurrentMp, 0.1f));
      word(*this, Word::reloaded);
      break;
    case Status::marked: word(*this, Word::marked); break;
    case Status::gorging: {
      int& provisions = battlefield().grain(players());
      if (!given && provisions < provisionsFor(*this)) {
        StateStartNow(Status::gorging, -99, certain);
        break;
      }
      ++Locomoyivity;
      gain(*this, {.MaxHp = LV + 100});
      if (!given) provisions -= provisionsFor(*this);
      break;
    }
    default: break;
  }
}

void VariableController::YiChangZhuangTaiJieChu(int JieChuCengShu) {
  for (int status = 0; status < Status::count; ++status) {
    if (!statusTable[status].harmful) continue;
    if (status == Status::controlled && players()) continue;  // a friend's cure keeps whom the player won
    StateStartNow(status, -JieChuCengShu, certain);
  }
}

// Each layer of broken armour takes a tenth of the defence, measured without what is taken already.
void VariableController::PoJiaZhuangTai() {
  bonuses.takeBack(*this, by(Status::armourBroken));
  PoJiaShuZhi = whole(static_cast<float>(_state[Status::armourBroken]) * 0.1f * static_cast<float>(DEF));
  if (PoJiaShuZhi != 0) bonuses.give(*this, by(Status::armourBroken), {.DEF = -PoJiaShuZhi});
}

void VariableController::freeMind() {
  if (!std::exchange(LinShiFuJiaZhuangTai[Flag::mindControlled], false) || !ZhaoHuanDanWeiZhaoHuanZhe) return;
  if (setCooldown(*ZhaoHuanDanWeiZhaoHuanZhe, 294, 3)) word(*ZhaoHuanDanWeiZhaoHuanZhe, Word::skillReady);
}

// A guard protects all friends within two cells, and lets go of the others.
void VariableController::HuWei() {
  if (!has(Status::guarding) || built()) return;
  CurrentHuWei = {};
  each(friends(*this), [this](VariableController& unit) {
    if (&unit == this) return;
    if (distance(unit.place(), place()) > 2 * grid::cell) {
      if (unit.CurrentHuWei != object()) return;  // another one guards him
      word(unit, Word::guardGone);
      unit.CurrentHuWei = {};
    } else if (!unit.built() && !unit.ShiFouWeiZhongLiDanWei) {
      if (!unit.CurrentHuWei) word(*this, Word::guarded);
      unit.CurrentHuWei = object();
    }
  });
}

void VariableController::changeSide() {
  if (fallen() || health().ShiFouYiZhenWang) return;
  IFF = players() ? 2 : 1;
  object().setTag(players() ? "Enemy" : "Player");
  if (players()) showSeen();  // he may have stood in the dark
  battlefield().JunLiGengXin(0, nullptr);
}
