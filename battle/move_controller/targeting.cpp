// From a skill to the cells that it reaches, to the target, to the attack.
#include <algorithm>

#include "battle/field_camera.h"
#include "battle/item_bar.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/orders.h"
#include "battle/prospects.h"
#include "battle/reach.h"
#include "battle/skill_list.h"
#include "battle/unit_bar.h"
#include "battle/unit_details.h"
#include "combat/skill/skill_animation.h"
#include "combat/triggers/triggers.h"
#include "combat/verbs.h"
#include "platform/game.h"
#include "platform/scene/markup.h"
#include "store/battle_kind.h"
#include "store/record.h"
#include "store/roster.h"

namespace {

// Whoever is alive on a cell.
VariableController* whoStandsOn(Vec2 cell) {
  for (const Ref<VariableController>& unit : findAll<VariableController>()) {
    if (unit->fallen() || unit->place() != cell) continue;
    if (unit->health().CurrentHp >= 1) return unit.get();
    unit->object().setTag("Untagged");
    looks::hide(unit->health().XueTiaoLanTiao);
  }
  return nullptr;
}

// What he has to lose: a blow that his shield holds takes no health.
std::string lifeOf(const VariableController& foe) {
  const PlayerHealth& body = foe.health();
  const std::string shield = body.HuDun > 0 ? "，护盾" + std::to_string(body.HuDun) : "";
  return "生命" + std::to_string(body.CurrentHp) + shield + "，";
}

// What the player reads before he strikes.
std::vector<std::string> forecast(const prospects::Outlook& outlook, const VariableController* foe) {
  constexpr const char* how = "再点一次出手";
  if (outlook.text.empty()) return {how};
  const std::string health = foe && !outlook.blocked ? lifeOf(*foe) : "";
  return {colored(outlook.blocked ? "#ff6854" : "#ffffff", health + outlook.text), how};
}

// Why somebody who came over won't stay after the battle, as things stand; "" when he will.
std::string leavesBecause(const VariableController& convert) {
  if (kind::dungeon() || roster::hasHero(convert.NameTag)) return "只帮这一仗！";
  int places = roster::places - static_cast<int>(roster::members().size());
  for (const Ref<VariableController>& unit : unitsOf("Player"))
    places -= unit->_QuanXiang && !roster::hasHero(unit->NameTag);
  return places >= 0 ? "" : "来了，军中没有空位！";
}

}  // namespace

void MoveController::FireRange(int _AttackPattern) {
  const Ref<VariableController> unit = chosen();
  if (!unit || !unit->players() || _AttackPattern < 0 || _AttackPattern >= VariableController::skillSlots) return;
  const size_t slot = size_t(_AttackPattern);
  if (unit->SkillTag[slot] == 0) return;
  DestroyFrame();
  ScopeRangeGeZiDestory();  // those of another skill, also when this one is refused
  AttackPattern = _AttackPattern;
  skillMnager->SkillsIntroduceInterface_Open(*unit, slot);
  looks::hide(bar->ShowImage);
  orders->withdraw();  // what the skill does may lie there
  const PlayerHealth& body = unit->health();
  const bool tactic = _AttackPattern >= VariableController::tacticSlot;
  const bool affordable = (tactic ? body.CurrentZhanShuDian : body.CurrentMp) >= unit->SkillConsum[slot];
  if (unit->IsFire && affordable && unit->SkillCD[slot] < 1) {
    CureatFireRangeGeZi("技能", unit->AttackRange[slot]);
    return cue("battle/aim", 2);
  }
  cue("refuse", 2);
  if (affordable && unit->SkillCD[slot] < 1) return;
  details->XuanZeZhuangTaiJieShao(affordable ? "<color=red>技能冷却中!</color>"
                                             : "<color=red>法力不足,无法使用此技能!</color>");
  looks::showFor(details->TiShiKuang, 2);
}

void MoveController::CureatFireRangeGeZi(const std::string& _JiNengOrDaoJu, int StrikingDistance) {
  const Ref<VariableController> unit = chosen();
  if (!unit) return;
  DestroyFrame();
  ScopeRangeGeZiDestory();  // who was aimed at before shall not be struck instead
  setColliders(false);
  looks::hide(bar->RoleImage);  // it may lie over one of the cells
  JiNengOrDaoJu = _JiNengOrDaoJu;
  int shape = JiNengOrDaoJu == "道具" ? 2 : 0, inner = 0;
  if (JiNengOrDaoJu == "技能") {
    const SkillRecord skill(unit->SkillTag[size_t(AttackPattern)]);
    shape = skill.integer("RANGEFORM");
    inner = skill.integer("HIDDENSCOPERANGE");
  }
  const auto useless = [&](Vec2 cell) {
    if (JiNengOrDaoJu == "技能") return prospects::inTheWay(*unit, size_t(AttackPattern), cell).certain;
    const VariableController* there = whoStandsOn(cell);
    if (JiNengOrDaoJu == "道具") return !daoJuLan->throws() && !daoJuLan->helps(there && there->seen() ? *there : *unit);
    return !(there && prospects::listens(*there));
  };
  for (const Vec2 cell : shapeCells(shape, StrikingDistance, inner, unit->place()))
    lay(useless(cell) ? barred : AttackFrame, cell);
  const Ref<SkillAnimation> skill = prospects::objectOf(*unit, size_t(AttackPattern));
  const bool helps = JiNengOrDaoJu == "道具" ? !daoJuLan->throws() : JiNengOrDaoJu == "技能" && skill && skill->IFRestore;
  uncover(helps ? "Player" : "Enemy", [&](Vec2 place) {
    return std::ranges::any_of(floor1, [&](const Ref<Object>& tile) { return tile->worldPlace() == place; }) &&
           !useless(place);
  });
  if (JiNengOrDaoJu != "道具") return;
  const bool any = std::ranges::any_of(floor1, [](const Ref<Object>& tile) { return tile->opacity == 1; });
  orders->say({any ? "点橙格使用，点别处取消" : "点别处取消"});
}

// No panel shall hide those of a side who stand on such a place, nor all that is left to aim at if there are none, such
// as a place for a summon. What a skill does is told elsewhere then; only if that is not enough, the view moves.
void MoveController::uncover(const std::string& side, const std::function<bool(Vec2)>& counts) {
  std::vector<Vec2> places, cells;
  for (const Ref<Object>& unit : findTagged(side))
    if (counts(unit->worldPlace())) places.push_back(unit->worldPlace());
  for (const Ref<Object>& cell : findTagged("AttackGeZi")) cells.push_back(cell->worldPlace());
  skillMnager->giveWay(places.empty() ? cells : places);
  findOne<FieldCamera>()->uncover(places);
}

void MoveController::chooseTarget(Object& tile) {
  const Ref<VariableController> unit = chosen();
  if (!unit || !battlefield().DangQianXingDongFang) return;
  const Ref<Object> cell = tile;
  const Vec2 place = tile.worldPlace();
  VariableController* target = whoStandsOn(place);
  if (target && !target->seen()) target = nullptr;
  // One tap uses a thing. Where nobody is to be seen, as one cell beside whom it is for, whoever means it taps there
  // again.
  if (JiNengOrDaoJu == "道具" && !(unit->EnemyGameObject == cell)) {
    const bool thrown = daoJuLan->throws();
    if (!(thrown ? daoJuLan->strikes(place) : target != nullptr)) {
      unit->EnemyGameObject = cell;
      Game::current().pointer.warn();
      return orders->say({thrown ? "那里看不到敌人，再点一次才投出" : "那里没有人，再点一次就自己用"});
    }
  }
  skillMnager->SkillsIntroduceInterface_Exit();
  if (place.x != unit->place().x) unit->turnTo(place.x);
  bar->closePassive();
  unit->setState(SetState::IDLE);
  looks::hide(XuanZhongKuang);
  looks::hide(orders->JiNengDialog);
  unit->EnemyGameObject = cell;
  if (target) bar->RoleImageShowUpdate(target->object(), true);
  else target = unit.get();  // nobody can be seen there
  if (JiNengOrDaoJu == "技能") {
    cue("battle/aim", 2);
    const VariableController* foe = target->side() == "Enemy" ? target : nullptr;
    const prospects::Outlook outlook = prospects::outlook(*unit, size_t(AttackPattern), place, foe);
    if (outlook.blocked || outlook.empty) Game::current().pointer.warn();
    unit->CreatShangHaiFanWei(AttackPattern);
    DestroyFrame();
    offerNearby(CurrentPlayer);
    orders->say(forecast(outlook, foe));
  } else if (JiNengOrDaoJu == "道具") {
    ScopeRangeGeZiDestory();
    daoJuLan->UsePROP(target->health(), cell);
    DestroyFrame();
  } else {
    DestroyFrame();
    QueRenQuanXiang(*unit, *target);
  }
}

void MoveController::confirmAttack(Object& tile) {
  const Ref<VariableController> unit = chosen();
  if (!unit || !unit->players() || !unit->IsFire || !isKongZhi() || !battlefield().DangQianXingDongFang) return;
  CancelButtonClear();
  looks::hide(orders->strikeAgain);
  orders->offer(false, false);
  FieldCamera::lookAt(*CameraPoint, tile.worldPlace());
  unit->IsFire = false;
  AttackStar();
  setColliders(true);
  spendStamina(*unit);
  bar->closePassive();
}

void MoveController::AttackStar() {
  VariableController& unit = *chosen();
  const size_t slot = size_t(AttackPattern);
  const SkillRecord skill(unit.SkillTag[slot]);
  unit.IfGainExp = true;
  unit.SkillCD[slot] = skill.integer("CD");
  Triggers::runAll(Occasion::skillUsed, unit, {});
  if (AttackPattern >= VariableController::tacticSlot) {
    unit.UseMagic("战术");
    int& funds = battlefield().WanJiaJunZi;
    funds = saturatingAdd(funds, -int64_t{skill.integer("JunZi")});
  } else {
    unit.UseMagic("技能");
  }
  unit.ShiFouWeiFanJi = false;
  unit.GongJiQianSound(AttackPattern);
}

void MoveController::ScopeRangeGeZiDestory() {
  looks::hide(orders->strikeAgain);
  for (const Ref<Object>& tile : findTagged("ScopeRangeGeZi")) destroy(tile);
}

// --- The list of skills, and back from a skill ---------------------------------------------------------------------

void MoveController::JiNengLieBiao(const std::string& LieBiaoTag) {
  if (!CurrentRole || CurrentRole->tag() != "Player") return;
  DestroyFrame();
  looks::hide(bar->ShowImage);
  orders->withdraw();
  cue("battle/skills", 2);
  if (const Ref<VariableController> unit = CurrentRole->get<VariableController>()) unit->setState(SetState::IDLE);
  skillMnager->CurrentRoal = CurrentRole;
  skillMnager->SkillShow(LieBiaoTag);
}

void MoveController::JiNengLieBiao_GuanBi() {
  looks::hide(skillMnager->object());
  backToOrders();
}

void MoveController::backToOrders() {
  looks::show(bar->ShowImage);
  orders->JinengShow(CurrentRole);
  if (CurrentPlayer) offerNearby(CurrentPlayer);
  // Whoever has not moved yet may still do so.
  const Ref<VariableController> unit = chosen();
  if (unit && unit->players() && unit->IsMove && openToPlayer()) choosePlayerUnit(*unit, false);
}

void MoveController::KuaiSuFanHuiJiNengXuanZeJieMian() {
  cue("click");
  DestroyFrame();
  skillMnager->SkillsIntroduceInterface_Exit();
  if (AttackPattern != 0) return JiNengLieBiao(AttackPattern >= VariableController::tacticSlot ? "战术列表" : "技能列表");
  backToOrders();
}

// --- Talking a beaten enemy into coming over -----------------------------------------------------------------------

void MoveController::QuanXiang() {
  if (!isKongZhi() || !CurrentPlayer || !manager().HuoDeQuanXiang(CurrentPlayer)) return;
  orders->withdraw();
  CureatFireRangeGeZi("劝降", 3);
  for (const Ref<Object>& tile : std::vector(floor1)) {  // soldiers share their names, so each bears his own number
    const VariableController* foe = whoStandsOn(tile->worldPlace());
    if (!foe || !prospects::listens(*foe) || !chance) continue;
    lay(chance, foe->place() - Vec2{0, 15});
    floor1.back()->get<Text>()->text = std::to_string(prospects::persuasion(*foe)) + "%";
  }
  looks::hide(bar->ShowImage);
  orders->say({"劝降谁？成不成都算出手；点别处取消"});
}

void MoveController::QueRenQuanXiang(VariableController& talker, VariableController& MuBiao) {
  ScopeRangeGeZiDestory();
  if (!talker.IsFire) return;
  if (prospects::listens(MuBiao) && prospects::persuasion(MuBiao) > verbs::roll()) {
    MuBiao.changeSide();
    MuBiao.IsFire = false;
    MuBiao.IsMove = true;
    MuBiao._QuanXiang = true;
    verbs::comeAlong(MuBiao);
    MuBiao.RoalTags = VariableController::nobody;
    verbs::word(MuBiao, Word::surrendered);
    const std::string why = leavesBecause(MuBiao);
    if (!why.empty()) manager()._BoBao(MuBiao.NameShow + why, "yellow", 1);
  } else {
    verbs::word(MuBiao, Word::staysLoyal);
  }
  talker.HuiFuDaoJu();
  talker.IsFire = false;
  CancelButtonClear();
  QuXiaoXuanZhong();
  IsWin();  // the last foe may have come over
}
