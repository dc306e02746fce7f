// What happens to a unit at the start and end of its turns, and when units change places.
#include <algorithm>
#include <utility>

#include "combat/grid.h"
#include "combat/triggers/triggers.h"
#include "combat/verbs.h"
#include "store/run.h"

using namespace verbs;

void VariableController::StateUpdate() {
  BenCiHpHuiFuLiang = HpHuiFuLiang;
  BenCiMpHuiFuLiang = MpHuiFuLiang;
  Triggers::runAll(Occasion::turnStart, *this, {});
  if (!fallen()) useGear();
  StateStart();
  if (fallen()) return;  // what it suffered at the start was the end
  TeShuZhuangTai();
  health().MeiHuiHeZhuangTaiHuiFu(BenCiHpHuiFuLiang, BenCiMpHuiFuLiang, ZhanShuDianHuiFuLiang);
  ageSummon();
}

// Liquor lends speed, a shield protects, and a cloak heartens the friends beside its wearer.
void VariableController::useGear() {
  if (LinShiFuJiaZhuangTai[Flag::drunk]) {
    ++Locomoyivity;
    word(*this, Word::moveUp);
  }
  if (_DunPai && !numb()) setStatus(*this, Status::behindShield, 2);
  if (!_PiFeng) return;
  near(friendsNow(*this), place(), grid::cell, [this](VariableController& unit) {
    if (&unit != this && !has(Status::inspired)) inspire(unit);
  });
}

// A summon's days are counted.
void VariableController::ageSummon() {
  if (!ShiFouWeiZhaoHuanDanWei || --ShengYuCunHuoShiJian > 0) return;
  health().CurrentHp = health().HuDun = 0;
  hurt(*this, 1);
}

void VariableController::HuiHeJieShuDiaoYong() {
  Triggers::runAll(Occasion::turnEnd, *this, {});
  if (fallen() || health().CurrentHp >= 1) return;
  object().setTag("Untagged");
  if (health().XueTiaoLanTiao) health().XueTiaoLanTiao->hide();
}

void VariableController::TeShuZhuangTai() {
  each(findAll<VariableController>(), [](VariableController& unit) {
    Triggers::runAll(Occasion::placed, unit, {});
    unit.HuWei();
  });
  LinShiFuJiaZhuangTai[Flag::inPlace] = false;
  Triggers::runAll(Occasion::arrived, *this, {});
  widenBombardment();
  SouSuo();
}

// 火炮支援 in able hands covers more ground.
void VariableController::widenBombardment() {
  const int slot = slotOf(*this, 323);
  if (slot < 0 || std::exchange(HuoPaoZhiYuanXiaoGuoChuFa, true) || ATK <= 599) return;
  Bonus wider;
  wider.area[size_t(slot)] = 1;
  gain(*this, wider);
}

void VariableController::YiDongDiaoYong() { Triggers::runAll(Occasion::setOut, *this, {}); }

void VariableController::QuanJuXiaoGuo(const std::string& PlayerOrEnemyTag, const std::string& ZhuangTai, int) {
  if (ZhuangTai != "阵亡") return;
  CombatEvent event{.attacker = nullptr, .target = this};
  event.fallenSide = PlayerOrEnemyTag;
  Triggers::runAll(Occasion::anyFall, *this, event);
}

void VariableController::JINengCDBianHua(int tag, int cd) { SkillCD[tag] = std::max(0, SkillCD[tag] - cd); }

namespace {

void reveal(const VariableController& finder, VariableController& foe) {
  foe.showWhole();
  word(foe, Word::enemySighted);
  if (finder.players()) battlefield().forgetUndo();
}

}  // namespace

// Whoever comes near finds hidden foes, and may be startled.
void VariableController::SouSuo() {
  if (fallen()) return;
  near(foes(*this), place(), grid::cell, [this](VariableController& foe) {
    if (!foe.ShiFouYinShen) return;
    foe.ShiFouYinShen = false;
    reveal(*this, foe);
    if (roll() <= 50) return;
    IsFire = false;
    word(*this, Word::terrified);
  });
  comeToLight();
}

// By night one is seen only from nearby.
void VariableController::comeToLight() {
  if (run::daylight() != run::moon || kind::dungeon()) {
    ShiYeBaoLu = true;
  } else if (!fallen()) {
    near(foes(*this), place(), static_cast<float>(ShiYe) * grid::cell, [this](VariableController& foe) {
      ShiYeBaoLu = true;
      if (foe.ShiFouYinShen || foe.ShiYeBaoLu) return;
      foe.ShiYeBaoLu = true;
      reveal(*this, foe);
    });
  }
  showSeen();
}

void VariableController::hide() {
  ShiFouZaiCaoCong = ShiFouYinShen = true;
  showSeen();
}

void VariableController::showSeen() {
  if (!players() && side() != "Enemy") return;  // it has fallen, or is on no side
  const bool ours = players() && !ShiFouWeiZhongLiDanWei, seen = ours || exposed();
  if (health().XueTiaoLanTiao) health().XueTiaoLanTiao->show(seen);
  if (Roal) Roal->show(ours ? !ShiFouYinShen : seen);
  if (ZaiJu) ZaiJu->show(seen);
}

void VariableController::showWhole() {
  for (const Ref<Object>& part : {health().XueTiaoLanTiao, Roal, ZaiJu})
    if (part) part->show();
}
