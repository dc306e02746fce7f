// Is the battle over, and what does that mean for the run?
#include <algorithm>

#include "battle/battle_music.h"
#include "battle/enemy_ai.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/supplies.h"
#include "platform/game.h"
#include "store/battle.h"
#include "store/legion.h"

void MoveController::IsWin() {
  if (deciding_ || !ZhanDouJinXing) return;
  const Battlefield& field = battlefield();
  if (kind::dungeon()) {
    const bool stands = !field.enemyHealths.empty() && field._bossCunHuo;
    const bool lost = field.playerHealths.empty() || battle::progress() == "失败";
    if (stands && !lost) return;
    return decide(!stands);
  }
  supplies->GoldShowUpdate();
  if (!field._bossCunHuo) {
    decide(true);
  } else if (!field._PlayerbossCunHuo || nobodyLeft()) {
    decide(false);
  }
}

// A leader who fell on the enemy's side, or outside the formation, leaves nobody to lead on.
bool MoveController::nobodyLeft() const {
  return std::ranges::none_of(findTagged("Player"), [](const Ref<Object>& object) {
    const Ref<VariableController> unit = object->get<VariableController>();
    return unit && !unit->ShiFouWeiZhongLiDanWei && !unit->ShiFouWeiJianZhu;
  });
}

void MoveController::decide(bool won) {
  deciding_ = true;  // what falls now decides nothing more
  isKongZhi = JueSeKongZhi = false;
  IfWin = won;
  ZhanDouJinXing = false;
  if (won || kind::dungeon()) looks::hide(MinCamera);
  if (won) DeleteEnemy();
  looks::hide(ShowImage);
  looks::hide(HuiHeAnNiu);
  looks::hide(JiNengLieBiaoShow);
  looks::hide(DaoJuLanJieMian);
  CheTuiButton->interactable = false;
  after(2, "ZhanDouJieShuChuXian");
  sibling<EnemyAI>()->AIZhiXingKaiGuan = false;
  battle::End end = outcomeSoFar();
  battle::decide(end);
  keep(end);
  outcome->text = battle::result();
  outcome->color = Game::current().theme.color(won ? "gold" : "bad");
  if (won && !kind::dungeon()) {
    JueSeKongZhi = true;
    ResetKongZhi();
  }
  if (const Ref<BatterSound> music = CameraPoint->get<BatterSound>()) music->WinSound(won);
  deciding_ = false;
}

battle::End MoveController::outcomeSoFar() const {
  const Battlefield& field = battlefield();
  return {.won = IfWin,
          .soldiers = field.Sodierdead,
          .heroes = field.Herodead,
          .enemyFunds = supplies->DiRenJunZi,
          .enemyGrain = field.DiRenJunLiang,
          .ownGrain = field.WanJiaJunLiang,
          .funds = eWaiJunZiJiangLi,
          .grain = JunLiangJiaoHuo,
          .coupons = eWaiDianQuanJiangLi,
          .tickets = douJiChangTianZhanQuan,
          .trophies = douJiChangJiangPai,
          .finds = HuoDeWuPinZongHe};
}

void MoveController::keep(const battle::End& end) {
  eWaiJunZiJiangLi = end.funds;
  JunLiangJiaoHuo = end.grain;
  eWaiDianQuanJiangLi = end.coupons;
  douJiChangTianZhanQuan = end.tickets;
  douJiChangJiangPai = end.trophies;
  HuoDeWuPinZongHe = end.finds;
}

void MoveController::DeleteEnemy() {
  const auto strike = [](const char* tag, auto&& meant) {
    for (const Ref<Object>& object : findTagged(tag)) {
      const Ref<VariableController> unit = object->destroyed() ? nullptr : object->get<VariableController>();
      if (unit && !unit->fallen() && meant(*unit)) unit->health().Damage(PlayerHealth::rout, false, true, 8);
    }
  };
  strike("Enemy", [](const VariableController& unit) { return !unit.ShiFouWeiZhongLiDanWei && !unit.ShiFouWeiQiXie; });
  strike("SceneObject", [](const VariableController& unit) { return unit.ShiFouWeiBaoXiang; });
}

void MoveController::ResetKongZhi() {
  for (const Ref<Object>& object : findTagged("Player")) {
    const Ref<VariableController> unit = object->get<VariableController>();
    if (!unit) continue;
    unit->IsFire = false;
    unit->IsMove = true;
    unit->_state.fill(0);
    unit->XingDongGengXinShow();
  }
}

void MoveController::ZhanDouJieShuChuXian() { looks::show(GameOver); }

// The player walks on over the field, but the fight is over.
void MoveController::_KaiQiKongZhi() {
  looks::hide(GameOver);
  ResetKongZhi();
  isKongZhi = JueSeKongZhi = battlefield().DangQianXingDongFang = true;
}

void MoveController::JunTuanJingYanPanDing() {
  int& gained = battlefield().JunTuanExp;
  const int ahead = legion::level() - battle::level();
  if (ahead > 3) gained = whole(0.3 * gained);
  if (ahead < -3) gained = whole(1.5 * gained);
  legion::gain(gained);
}
