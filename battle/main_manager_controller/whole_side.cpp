// When passives and traits act for a whole side (combat/triggers/whole_side.cpp), and the lightning of hard dungeons.
#include <array>

#include "battle/main_manager_controller.h"
#include "battle/shown_battlefield.h"
#include "combat/skill/spawn.h"
#include "combat/triggers/triggers.h"
#include "combat/verbs.h"
#include "store/dungeon.h"

using namespace verbs;

void MainManagerController::QuanJuBeiDong() {
  field->refreshRoles();
  field->RolePlayer_YiShangChang = field->RolePlayer;
  each(field->RolePlayer, [](VariableController& unit) { Triggers::runAll(Occasion::linedUp, unit, {}); });
}

void MainManagerController::weakenFoes() {
  field->refreshRoles();
  each(field->RolePlayer, [](VariableController& unit) { Triggers::runAll(Occasion::faced, unit, {}); });
}

void MainManagerController::HuiHeKaiShiBeiDongShengXiao(const std::string& side) {
  field->refreshRoles();
  each(field->roles(side == "Player"),
       [](VariableController& unit) { Triggers::runAll(Occasion::phase, unit, {}); });
}

void MainManagerController::HuiHeKaiShiPanDuanZhanChangTeXing(const std::string& side) {
  static constexpr std::array strikes = {10, 4, 6, 8, 12, 10};
  for (int k = 0; k < strikes[dungeon::difficultyRank()]; ++k) {
    const float x = 100.0f * static_cast<float>(rng().between(1, 16));
    const Vec2 place{x, 100.0f * static_cast<float>(rng().between(2, 14))};
    LeiTingChengJie(side, place);
  }
  _BoBao("别停在雷电标记上!", "yellow", 1);
}

// Marks the cell. Lightning strikes it when the player's next phase is over, so his units can still leave.
void MainManagerController::LeiTingChengJie(const std::string& side, Vec2 place) {
  spawnStrike(331, {.at = place, .kind = DamageKind::magic, .side = side == "Player" ? 1 : 2}).FirePoint = object();
}
