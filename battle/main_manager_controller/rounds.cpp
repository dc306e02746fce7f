// The two sides take turns.
#include <algorithm>

#include "battle/battle_music.h"
#include "battle/deeds.h"
#include "battle/enemy_ai.h"
#include "battle/field_camera.h"
#include "battle/floating_text.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/shown_battlefield.h"
#include "battle/supplies.h"
#include "battle/unit_bar.h"
#include "battle/zhang_1.h"
#include "combat/turns.h"
#include "platform/game.h"
#include "store/battle.h"
#include "store/dungeon.h"
#include "store/run.h"
#include "store/saved.h"

namespace {

constexpr int lastRound = 30;  // of a dungeon battle; the top bar counts no further in any

std::string roundShown(int round) { return std::to_string(std::min(round, lastRound)); }

// The corners from which reinforcements come, and the position tags that begin there.
struct Corner {
  Vec2 place;
  int tags;
};
constexpr Corner corners[] = {{{1800, 1400}, 30}, {{1800, 0}, 40}, {{100, 1400}, 50}, {{100, 0}, 60}};

}  // namespace

void MainManagerController::Traverse() { turns::change(state == GameState::RedPlayer); }

void MainManagerController::BoutOver() {
  MoveController& move = *moveController;
  const SavedText progress = battle::progress();
  const auto stopIfDecided = [&] {
    if (progress != battle::over) return false;
    move.ZhanDouJieShuChuXian();
    return true;
  };
  if (!move.ZhanDouJinXing && stopIfDecided()) return;
  ++phases;
  if (state == GameState::RedPlayer) deeds->forgetFallen();  // whoever falls as the phase ends is told in the next one
  turns::clearBodies();
  Traverse();
  if (findTagged("Enemy").empty()) field->_bossCunHuo = false;
  move.IsWin();
  if (stopIfDecided()) return;
  looks::hide(move.bar->ShowImage);
  looks::hide(move.bar->RoleImage);
  move.CancelButtonClear();
  const Ref<BatterSound> music = _Camare->get<BatterSound>();
  const std::string round = "回合" + std::to_string(field->BoutNumber);

  if (state == GameState::RedPlayer) {
    field->DangQianXingDongFang = false;
    BoutNumberText->text = roundShown(field->BoutNumber);
    if (!kind::dungeon()) {
      move.supplies->E_JunLiangUpdate();
      if (!move.ZhanDouJinXing) return;  // hunger decided it
    } else {
      const SavedText difficulty = dungeon::difficulty();
      if ((difficulty == "勇士" && rng().below(0, 100) >= 41) || difficulty == "王者")
        HuiHeKaiShiPanDuanZhanChangTeXing("Enemy");
    }
    state = GameState::BluePlayer;
    deeds->cancel("hideFallen");
    _BoBao(round + " 敌方回合", "red", 0);
    cue("battle/phase");
    ++field->BoutNumber;
    if (music) music->BoFangDiFangBGM();
    HuiHeKaiShiBeiDongShengXiao("Enemy");
    enemyAI->ActionController();
    return;
  }

  lookAtFirstUnit();
  cheer();
  field->DangQianXingDongFang = true;
  BoutNumberText->text = roundShown(field->BoutNumber);
  if (!kind::dungeon()) {
    move.supplies->JunLiangUpdate();
    if (!move.ZhanDouJinXing) return;
  }
  if (field->BoutNumber > lastRound) progress = battle::failed;
  state = GameState::RedPlayer;
  deeds->keepFallen();
  _BoBao(round + " 我方回合", "green", 0);
  if (music) music->BoFangWoFangBGM();
  reinforce();
  cue("battle/phase");
  openPlayersPhase();
}

void MainManagerController::openPlayersPhase() {
  HuiHeKaiShiBeiDongShengXiao("Player");
  if (!moveController->CurrentPlayer) moveController->bar->hide();  // nobody is chosen yet
}

void MainManagerController::lookAtFirstUnit() {
  const Units units = unitsOf("Player");  // in the order of the formation
  if (!units.empty()) findOne<FieldCamera>()->survey(units.front()->place());
}

void MainManagerController::reinforce() {
  if (!battle::reinforcements() || !kind::campaign() || zhang_1->YuanJunShuLiang <= 0) return;
  if (YuanJunZhunBeiChuXian) {
    _BoBao("敌人援军已经到达战场!", "red", 1);
    destroy(ChuanJianDeYuanJunGeZi);
    GuanQiaObject->YuanJunCreat();
    YuanJunChuXianHuiHe = 0;
    YuanJunZhunBeiChuXian = false;
  } else if (YuanJunChuXianHuiHe >= 4) {
    YuanJunZhunBeiChuXian = true;
    const Corner& corner = corners[rng().below(0, 4)];
    SavedInt("EnemyYuanJunChuXianWeiZhi") = corner.tags;
    if (YuanJunGeZi) ChuanJianDeYuanJunGeZi = createAt(YuanJunGeZi, corner.place);
    _BoBao("敌人援军将于下回合抵达战场!", "red", 1);
  } else {
    const float left = static_cast<float>(run::enemyStrength()) / 500.0f + 4 - YuanJunChuXianHuiHe;
    _BoBao("敌人援军还有" + std::to_string(whole(left)) + "回合抵达战场!", "red", 1);
    YuanJunChuXianHuiHe += 1;
  }
}

void MainManagerController::isBoutOver() {
  if (!moveController->isKongZhi() || state != GameState::RedPlayer) return;
  moveController->QuXiaoXuanZhong();
  moveController->KaiQiCollider();
  looks::hide(QueRenJieShuJieMianl);
  BoutOver();
}

void MainManagerController::JieShuHuiHeButton() {
  if (!moveController->isKongZhi() || state != GameState::RedPlayer) return;
  if (store().getInt("KuaiSuJieShuHuiHe") != 0) return isBoutOver();
  const auto idle = std::ranges::count_if(unitsOf("Player"), [](const auto& unit) { return unit->mayAct(); });
  stillToAct->text =
      idle == 0 ? "设置里打开“快速结束回合”，就不再问。" : "还有" + std::to_string(idle) + "个单位可以行动";
  looks::show(QueRenJieShuJieMianl);
}

void MainManagerController::XiaGeJueSe() {
  Units ready = unitsOf("Player");
  std::erase_if(ready, [](const auto& unit) { return !unit->mayAct(); });
  if (ready.empty()) return _BoBao("人人都行动过了", "white", 2);
  // Whoever comes after the last one, and then the first again.
  const auto last = std::ranges::find(ready, DangQian);
  DangQian = last == ready.end() || last + 1 == ready.end() ? ready.front() : last[1];
  FieldCamera::centre(*moveController->CameraPoint, DangQian->place());
  moveController->choosePlayerUnit(*DangQian, false);
}

// --- What the player's soldiers do by themselves ------------------------------------------------------------------

void MainManagerController::PlayerSolider() {
  if (const int mode = store().getInt("PlayerSelfMotion"); mode == 1 || mode == 2) PlayerSolider_1();
}

// The enemy pauses, and all of the player's units from the fifth on are rested.
void MainManagerController::PlayerSolider_1() {
  for (const Ref<VariableController>& unit : unitsOf("Enemy")) {
    unit->IsFire = unit->IsMove = false;
    unit->FanJiNengLi = true;
  }
  const Units units = unitsOf("Player");
  for (size_t k = 4; k < units.size(); ++k) {
    const Ref<VariableController>& unit = units[k];
    PlayerHealth& body = unit->health();
    unit->IsFire = unit->IsMove = unit->FanJiNengLi = true;
    const int mana = partOf(body.MaxMp, 0.1f);
    body.CurrentMp = std::min(saturatingAdd(body.CurrentMp, mana), body.MaxMp);
    if (const Ref<Object> text = Game::current().scenes.findTemplate("word"))
      createAt(text, unit->place())->get<DamageShow>()->Show(mana, shown::mana, false, false);
  }
}

void MainManagerController::PlayerSolider_Button() {
  const SavedInt mode("PlayerSelfMotion");
  if (mode != 0) moveController->RestKongZhi();
  mode = mode != 0 ? 0 : 1;
}

void MainManagerController::PlayerSelfMotion_Button() {
  const SavedInt mode("PlayerSelfMotion");
  if (mode == 2) moveController->RestKongZhi();
  mode = mode == 2 ? 0 : 2;
}
