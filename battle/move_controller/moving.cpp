// Where the chosen unit can go, the way there, and back.
#include <algorithm>

#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/orders.h"
#include "battle/prospects.h"
#include "battle/reach.h"
#include "battle/tiles.h"
#include "battle/unit_bar.h"
#include "combat/field/lasting.h"
#include "combat/field/small_effects.h"
#include "combat/grid.h"
#include "combat/skill/skill_animation.h"
#include "platform/game.h"
#include "store/battle.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/saved.h"

namespace {

// Puts a unit on a cell, or on the first free one around it, or on the nearest. Only who flies can stay on a wall.
void WeiYi(VariableController& WeiYiJueSe, Vec2 MuBiaoWeiZhi) {
  const std::vector<Ref<VariableController>> units = findAll<VariableController>();
  const grid::Ground bounds = grid::ground();
  for (const Vec2 way : grid::around) {
    const Vec2 place = MuBiaoWeiZhi + way;
    if (!bounds.has(place) || (!WeiYiJueSe._FeiXing && grid::walled(place))) continue;
    const bool taken = std::ranges::any_of(units, [&](const Ref<VariableController>& other) {
      return other.get() != &WeiYiJueSe && !other->fallen() && other->place() == place;
    });
    if (taken) continue;
    WeiYiJueSe.object().setWorldPlace(place);
    return;
  }
  WeiYiJueSe.object().setWorldPlace(grid::room(WeiYiJueSe, MuBiaoWeiZhi));
}

}  // namespace

// Who flies can go where a foe stands, and a giant hides other cells: a tap on one in reach strikes instead.
void MoveGeZi::DianJi() {
  if (!moveController) return;
  const Vec2 point = Game::current().pointer.world();
  if (moveController->bar->statusNamedAt(point)) return;  // he reads what lies over it
  if (!moveController->foeInReach(point)) moveController->DianJiYiDongGeZi(object().worldPlace());
}
COMPONENT(MoveGeZi, DianJi)

void MoveController::lay(const Ref<Object>& tile, Vec2 place) {
  if (tile) floor1.push_back(createAt(tile, place));
}

void MoveController::YiDongFanWei(bool XianShiLeiXing, VariableController& unit) {
  const bool own = XianShiLeiXing;
  // Of a foe, the player may want to see how far he strikes, too.
  const bool strikes = !own && store().getInt("XianShiPuGongFanWei") == 1;
  const int steps = own ? int{unit.Locomoyivity} : prospects::stepsToCome(unit);
  if (own) CurrentLocation = unit.place();
  const char* friends = own ? "Player" : "Enemy";
  const char* foes = own ? "Enemy" : "Player";

  std::vector<Vec2> blocked, hidden;
  if (!unit._WuShiZuDang && !unit._FeiXing) {
    addPlaces(blocked, foes, true);
    addPlaces(blocked, "SceneObject");
  }
  addPlaces(hidden, friends, !own);  // a gap would tell of a foe in the dark
  if (unit._WuShiZuDang && !unit._FeiXing && !strikes) {
    addPlaces(hidden, foes);
    addPlaces(hidden, "SceneObject");
  }
  std::vector<Vec2> cells = reachable(unit.place(), steps, blocked);
  if (strikes) cells = struckFrom(unit, cells);
  for (const Vec2 place : cells) {
    lay(own ? GeZi : strikes ? Enemy_GeZi : foesStep, place);
    Object& tile = *floor1.back();
    if (const Ref<MoveGeZi> cell = tile.get<MoveGeZi>()) cell->moveController = *this;
    if (std::ranges::find(hidden, place) != hidden.end()) tile.hide();
  }
}

void MoveController::DianJiYiDongGeZi(Vec2 tile) {
  if (dragged_ || !battlefield().DangQianXingDongFang || !isKongZhi() || !CurrentPlayer) return;
  VariableController& unit = *chosen();
  if (!unit.players() || !unit.IsMove || unit.health().CurrentHp <= 0) return;
  looks::hide(XuanZhongKuang);
  orders->withdraw();
  unit.turnTo(tile.x);
  LinShiZhongDian = tile;
  unit.setState(SetState::RUN);
  unit.YiDongJuLi = whole(distance(unit.place(), tile) / 100);
  unit.YiDongDiaoYong();
  YiDongKeFouFanHui = true;
  SkillDestory();
  move();
  unit.IsMove = false;
  looks::hide(bar->RoleImage);
  DestroyFrame();
  const SavedInt stamina = roster::Member(unit.RoalTags).stamina();
  const int before = stamina;
  spendStamina(unit);
  tired_ = stamina != before || unit.has(Status::exhausted);
}

// Under the rule of a run, whatever a hero does tires it.
void MoveController::spendStamina(VariableController& unit) {
  if (!run::holds(run::rules::stamina)) return;
  unit.TiLiKouChu(1);
  bar->showStamina(unit);
}

void MoveController::letGoOfFallen() {
  if (ZhanDouJinXing) QuXiaoXuanZhong();
}

// Called once to set out, and by the way's end once more.
void MoveController::move() {
  if (!CurrentPlayer) return letGoOfFallen();
  VariableController& unit = *chosen();
  if (unit.place() == LinShiZhongDian) return finishMove(unit);
  SavedInt("YiDongFangShi") = 1;
  unit.JieShuYiDong = false;
  lasting::entered(unit);
  if (unit.fallen()) return letGoOfFallen();
  manager().hearWay(unit.RoleMoveSound);
  looks::show(unit.YiDongHuiChen);
  unit.object().moveAt(looks::stride(), LinShiZhongDian, this, "move");
}

void MoveController::finishMove(VariableController& unit) {
  WeiYi(unit, LinShiZhongDian);
  unit.JieShuYiDong = true;
  manager().hearWay({});
  looks::hide(unit.YiDongHuiChen);
  CurrentCancelPlayer = unit.object();
  if (battle::progress() == battle::over) {
    unit.setState(SetState::IDLE);
    ZhanDouJieShuChuXian();
    walksOn_ = false;
    return;
  }
  looks::show(orders->CancelButton, !unit.fallen() && YiDongKeFouFanHui);
  offerNearby(unit.object());
  unit.TeShuZhuangTai();
  bar->InformationShowUpdate(unit.object());
  orders->JinengShow(CurrentRole);
  DestroyFrame();
  makeRoom(unit);
  unit.setState(SetState::IDLE);
  showFrameAt(unit.place());
  lasting::entered(unit);
  if (unit.fallen()) letGoOfFallen();
}

void MoveController::CancelButtonImage() {
  const Ref<Object> moved = CurrentCancelPlayer;
  const bool back = moved && moved->tag() == "Player" && YiDongKeFouFanHui && isKongZhi() && !moved->moving();
  CancelButtonClear();
  if (!back) return;
  VariableController& unit = *moved->get<VariableController>();
  moved->setWorldPlace(CurrentLocation);
  unit.IsMove = true;
  unit.YiDongJuLi = 0;
  if (tired_) roster::Member(unit.RoalTags).stamina() += 1;
  unit.TeShuZhuangTai();
  // An image that it left of itself gives way.
  for (const Ref<Object>& image : CanYingContrrlor::of(*moved))
    if (image->worldPlace() == moved->worldPlace()) destroy(image);
  // It can be sent elsewhere at once; a target that it chose from there is forgotten.
  choosePlayerUnit(unit, true);
}

void MoveController::CancelButtonClear() {
  YiDongKeFouFanHui = false;
  CurrentCancelPlayer = {};
  looks::hide(orders->CancelButton);
}

void MoveController::DestroyFrame() {
  for (const Ref<Object>& tile : floor1) destroy(tile);
  floor1.clear();
}

void MoveController::SkillDestory() {
  for (const Ref<SkillAnimation>& skill : findAll<SkillAnimation>()) destroy(skill->object());
}
