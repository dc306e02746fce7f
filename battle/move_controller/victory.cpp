// Is the battle over? Then the hand is empty, and the player may look at what it brought or walk on.
#include <algorithm>

#include "battle/battle_music.h"
#include "battle/deeds.h"
#include "battle/enemy_ai.h"
#include "battle/item_bar.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/orders.h"
#include "battle/settlement.h"
#include "battle/skill_list.h"
#include "battle/unit_bar.h"
#include "battle/unit_details.h"
#include "combat/verbs.h"
#include "store/battle.h"
#include "store/dungeon.h"

namespace {

constexpr int mostSuppliesLost = 20;  // by a retreat from a dungeon battle

// Nobody leads on, and no hero who was turned against his friends for a time will come back to them.
bool nobodyLeft() {
  return !battlefield().defended("Player") && std::ranges::none_of(unitsOf("Enemy"), [](const auto& unit) {
    return unit->IfPlayerHero &&
           (unit->LinShiFuJiaZhuangTai[Flag::charmedAway] || unit->LinShiFuJiaZhuangTai[Flag::sideChanged]);
  });
}

// In a few words.
std::string lostBecause(const Deeds& deeds, bool retreat) {
  if (retreat) return "你下令撤退了";
  if (!battlefield()._PlayerbossCunHuo) return "主将" + deeds.lastFall();
  if (!nobodyLeft()) return std::to_string(battlefield().BoutNumber - 1) + "回合到了，敌人还站着";
  return deeds.lastFall().empty() ? "没有人能再战" : "没有人能再战，" + deeds.lastFall();
}

// Heroes, and those who came over, may stand with the enemy: turned against their friends for a time.
bool turned(const VariableController& unit) { return unit.IfPlayerHero || unit._QuanXiang; }

// They are themselves again.
void freeFriends() {
  for (const Ref<VariableController>& unit : unitsOf("Enemy")) {
    if (!turned(*unit)) continue;
    unit->StateStartNow(Status::controlled, -10, 1000);
    if (!unit->players()) unit->changeSide();  // a charmed one
  }
}

// Whoever still stands for the enemy falls, and chests break open. Some come back to life a few times.
void DeleteEnemy() {
  const auto strike = [](VariableController& unit, bool meant) {
    for (int blow = 0; meant && blow < 10 && !unit.fallen(); ++blow)
      unit.health().Damage(PlayerHealth::rout, false, true, 8);
  };
  verbs::each(unitsOf("Enemy"), [&](auto& unit) { strike(unit, !unit.ShiFouWeiZhongLiDanWei && !unit.ShiFouWeiQiXie); });
  verbs::each(unitsOf("SceneObject"), [&](auto& unit) { strike(unit, unit.ShiFouWeiBaoXiang); });
}

// The player's units may walk, and nothing ails them.
void ResetKongZhi() {
  for (const Ref<VariableController>& unit : unitsOf("Player")) {
    unit->IsFire = false;
    unit->IsMove = true;
    unit->_state.fill(0);
  }
}

}  // namespace

void MoveController::IsWin() {
  if (!ZhanDouJinXing) return;
  const Battlefield& field = battlefield();
  if (kind::dungeon()) {
    const bool foes = std::ranges::any_of(unitsOf("Enemy"), [](const auto& unit) { return !turned(*unit); });
    const bool stands = foes && field._bossCunHuo;
    const bool lost = nobodyLeft() || battle::progress() == battle::failed;
    if (stands && !lost) return;
    return decide(!stands);
  }
  if (!field._bossCunHuo) {
    decide(true);
  } else if (!field._PlayerbossCunHuo || nobodyLeft()) {
    decide(false);
  }
}

void MoveController::decide(bool won) {
  ZhanDouJinXing = false;  // what falls now decides nothing more
  IfWin = battlefield().peace = won;
  if (won || kind::dungeon()) looks::hide(MinCamera);
  if (won) {
    freeFriends();
    DeleteEnemy();
  }
  looks::hide(bar->ShowImage);
  orders->hide();
  looks::hide(orders->CancelButton);
  looks::hide(skillMnager->object());
  looks::hide(daoJuLan->DaoJuLanJieMian);
  CheTuiButton->interactable = false;
  after(2, "ZhanDouJieShuChuXian");
  sibling<EnemyAI>()->AIZhiXingKaiGuan = false;
  std::string lost = won ? "" : lostBecause(*manager().deeds, retreats_);
  if (!won && kind::is(kinds::defence)) lost += "，" + battle::placeName().get() + "失守";
  settlement->decide(won, lost);
  if (won && !kind::dungeon()) ResetKongZhi();
  if (const Ref<BatterSound> music = CameraPoint->get<BatterSound>()) music->WinSound(won);
}

void MoveController::ZhanDouJieShuChuXian() {
  cancel("ZhanDouJieShuChuXian");  // a retreat shows it at once, and once
  battlefield().peace = true;  // after a defeat, too: he may walk on, or be told everybody's fate
  looks::hide(details->TiShiKuang);
  looks::show(GameOver);
  looks::hide(backToResult);  // it has the same button
}

// The player walks on over the field, but the fight is over.
void MoveController::_KaiQiKongZhi() {
  looks::hide(GameOver);
  ResetKongZhi();
  walksOn_ = battlefield().DangQianXingDongFang = true;
  CurrentPlayer = {};
  setColliders(true);
  // Whoever has just walked somewhere may have come for what lies there.
  const Ref<VariableController> walked = CurrentCancelPlayer ? CurrentCancelPlayer->get<VariableController>() : nullptr;
  if (walked && walked->players() && !walked->fallen()) choosePlayerUnit(*walked, true);
}

void MoveController::XuanZeCheTuiJieMianShow() {
  std::string& text = CheTuiJieMianText->text;
  text = "确认撤退吗?";
  if (kind::dungeon()) {
    text += "\r\n全队将损失当前<color=red>1%-15%</color>的状态!并且损失<color=red>5-20</color>点补给(当前补给" +
            std::to_string(dungeon::supplies()) + ")";
    if (dungeon::supplies() < mostSuppliesLost) text += "\r\n补给低于0，再走一步冒险就结束！";
  } else if (kind::campaign()) {
    text += "\r\n将损失<color=red>30%-50%</color>的军粮（当前军粮" + std::to_string(battlefield().WanJiaJunLiang) + "）";
    if (kind::is("正在进攻")) text += "\r\n这个据点会被敌军占领！";
  }
}

void MoveController::TuiChuZhanDou() {
  if (!ZhanDouJinXing) return;
  QuXiaoXuanZhong();  // whoever was chosen takes no more orders
  retreats_ = true;
  if (kind::dungeon()) {
    battle::progress() = battle::failed;
    dungeon::supplies() -= rng().between(5, mostSuppliesLost);
  } else {
    battlefield()._PlayerbossCunHuo = false;
  }
  IsWin();
  ZhanDouJieShuChuXian();
}
