// The order of the enemy's units, and the sides of those that change them.
#include <algorithm>

#include "battle/enemy_ai.h"
#include "battle/enemy_ai/targets.h"
#include "battle/field_camera.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/unit_bar.h"
#include "combat/unit/set_state.h"
#include "combat/verbs.h"
#include "platform/game.h"
#include "store/settings.h"

MainManagerController& EnemyAI::manager() const { return *sibling<MainManagerController>(); }
MoveController& EnemyAI::move() const { return *sibling<MoveController>(); }

void EnemyAI::onStart() { AIZhiXingKaiGuan = true; }

VariableController* EnemyAI::unit() const {
  return CurrentRole && !CurrentRole->destroyed() ? CurrentRole->get<VariableController>().get() : nullptr;
}

const Object* EnemyAI::goal() const {
  return CurrentEnemy && !CurrentEnemy->destroyed() ? CurrentEnemy.get() : nullptr;
}

// Whose turn it is still stands, and the battle is not decided.
bool EnemyAI::goesOn() const {
  const VariableController* who = unit();
  return AIZhiXingKaiGuan && who && !who->fallen() && who->health().CurrentHp > 0;
}

void EnemyAI::HuoQuDangQianKeXingDongDanWei() {
  Roles.clear();
  for (const Ref<VariableController>& who : findAll<VariableController>()) {
    if (who->fallen()) continue;
    if (who->side() == "Enemy" || who->ShiFouWeiZhongLiDanWei || who->has(Status::charmed)) Roles.push_back(who);
  }
}

void EnemyAI::ActionController() {
  HuoQuDangQianKeXingDongDanWei();
  ActionNumber = blows_ = 0;
  began_ = Game::current().playerSeconds();
  if (Roles.empty()) return after(2, "HuiHeJieShu");
  Execute();
}

void EnemyAI::Execute() {
  if (!AIZhiXingKaiGuan) return;
  HuoQuDangQianKeXingDongDanWei();
  const auto ready = [](const Ref<VariableController>& who) {
    return !who->ShiFouWeiBaoXiang && (who->IsMove || who->IsFire);
  };
  const auto found = std::ranges::find_if(Roles, ready);
  ActionNumber = static_cast<int>(found - Roles.begin());
  if (found == Roles.end() || findTagged("Player").empty()) return after(1, "HuiHeJieShu");
  Execute_1();
}

void EnemyAI::HuiHeJieShu() {
  if (!AIZhiXingKaiGuan) return;
  CurrentRole = {};
  manager().BoutOver();
}

// Wild animals fight whoever they like; the charmed go over once. No side loses its last fighter this way.
void EnemyAI::chooseSide(VariableController& who) const {
  const auto join = [&who](const char* side, int iff, const char* other) {
    if (!battlefield().defended(other, &who)) return;
    who.object().setTag(side);
    who.IFF = iff;
  };
  if (who.ShiFouWeiZhongLiDanWei) {
    if (verbs::roll() < 51) {
      join("Player", 1, "Enemy");
    } else {
      join("Enemy", 2, "Player");
    }
  }
  bool& away = who.LinShiFuJiaZhuangTai[Flag::charmedAway];
  if (who.has(Status::charmed) && !away && battlefield().defended(who.side(), &who)) {
    who.changeSide();
    away = true;
  }
}

void EnemyAI::Execute_1() {
  if (size_t(ActionNumber) >= Roles.size() || !Roles[size_t(ActionNumber)]) return next(0.1f);
  VariableController& who = *Roles[size_t(ActionNumber)];
  chooseSide(who);
  who.setState(SetState::IDLE);
  CurrentRole = who.object();
  Locomotivity = who.Locomoyivity;
  const PlayerHealth& body = who.health();
  if (body.CurrentHp <= 0) {
    who.IsMove = who.IsFire = false;
    return next(1);
  }
  XURUO = false;
  if (body.CurrentHp < partOf(body.MaxHp, 0.7f)) {
    const float missing = 1 - ratio(body.CurrentHp, body.MaxHp);
    XURUO = static_cast<float>(verbs::roll()) <= missing * 100;
  }
  if (body.CurrentMp < partOf(body.MaxMp, 0.25f)) XURUO = true;
  if (targets::taunter(who)) XURUO = false;
  show(who);
  follow(who);
  GongJiFangShi();
}

void EnemyAI::show(VariableController& who) const {
  if (who.exposed()) move().bar->InformationShowUpdate(who.object());
}

// --- What the player sees of it -----------------------------------------------------------------------------------

// The phase of a host takes no longer than that of fourteen.
int EnemyAI::haste() const { return std::clamp((static_cast<int>(battlefield().enemyHealths.size()) + 6) / 7, 2, 5); }

// Nothing moves on the screen, and the player has read whose phase it is. Whoever is attacked may look around at first.
bool EnemyAI::actsUnseen() const {
  constexpr float read = 2;  // seconds
  const VariableController* who = unit();
  return who && !who->seen() && !watched_ && manager().phases > 1 && !move().waitsForBlows() &&
         !move().CameraPoint->moving() && Game::current().playerSeconds() - began_ > read;
}

// Many blows are told more quickly than a few. The few phases that still last for long pass the faster, the nearer the
// end is that they must not reach.
int EnemyAI::pace() const {
  if (settings::doubleSpeed() != 1) return actsUnseen() ? 4 : 1;
  constexpr float usual = 10, end = 14, nearest = 0.25f;
  const int pace = watched_ ? std::min(haste(), 2 + blows_ / 8) : haste();
  const float left = end - static_cast<float>(Game::current().playerSeconds() - began_);
  return static_cast<int>(static_cast<float>(pace) * std::max(1.0f, (end - usual) / std::max(left, nearest)));
}

void EnemyAI::watch(const VariableController& unit, float seconds) {
  if (battlefield().DangQianXingDongFang || !AIZhiXingKaiGuan) return;
  watched_ = true;
  cancel("lookAway");
  after(seconds, "lookAway");
  FieldCamera::lookAt(*move().CameraPoint, unit.place());
}

// In haste the view rests: it only goes where somebody moves, and in greater haste, of the player's is struck. It never
// goes to a hidden foe: that would tell where he is.
void EnemyAI::follow(const VariableController& who) const {
  if (!who.seen()) return;
  if (move().speed() == 1) {
    findOne<FieldCamera>()->survey(who.place());
  } else if (haste() == 2 && who.Locomoyivity > 0) {
    FieldCamera::lookAt(*move().CameraPoint, who.place());
  }
}

VariableController* EnemyAI::victim() const {
  const Ref<VariableController> target = goal() ? goal()->get<VariableController>() : nullptr;
  return target && target->players() && !unit()->players() ? target.get() : nullptr;
}

COMPONENT(EnemyAI, ActionController, Execute, GongJiFangShi, HuiHeJieShu, JiNengZhiXing, Moving, RangeE,
          RecentlyDistanceCotroller, RecentlyEnemyControlle, RecentlyGeZiCotroller, YiDongFanWei, lookAway)
