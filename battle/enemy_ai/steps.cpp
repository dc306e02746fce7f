// What a unit does in its turn: choose a skill, choose a cell, go there, strike.
#include <algorithm>

#include "battle/enemy_ai.h"
#include "battle/enemy_ai/targets.h"
#include "battle/floating_text.h"
#include "battle/looks.h"
#include "battle/main_manager_controller.h"
#include "battle/move_controller.h"
#include "battle/reach.h"
#include "combat/field/lasting.h"
#include "combat/grid.h"
#include "combat/unit/set_state.h"
#include "combat/verbs.h"
#include "platform/game.h"
#include "store/battle_kind.h"
#include "store/record.h"
#include "store/run.h"

namespace {

// How many steps lead from a cell to the first of those that were reached from there.
int steps(const std::vector<Vec2>& reached, Vec2 from) {
  int count = 0;
  for (; from != reached.front(); ++count)
    from = *std::ranges::find_if(reached, [from](Vec2 cell) { return distance(cell, from) == grid::cell; });
  return count;
}

}  // namespace

std::string EnemyAI::typeOf(const VariableController& who) const {
  return SkillRecord(who.SkillTag[size_t(AttackPattern)]).text("Type");
}

void EnemyAI::useBasicAttack(VariableController& who) {
  AttackPattern = 0;
  if (who.SkillTag[0] == 0 || who.SkillConsum[0] > who.health().CurrentMp || who.SkillCD[0] != 0) who.IsFire = false;
}

void EnemyAI::GongJiFangShi() {
  VariableController* who = unit();
  if (!who) return next(0.1f);
  const PlayerHealth& body = who->health();
  AttackPattern = 0;
  skills = targets::ready(*who);
  const auto type = [who](int slot) { return SkillRecord(who->SkillTag[size_t(slot)]).text("Type"); };
  const bool weak = ratio(body.CurrentHp, body.MaxHp) < 0.3f || ratio(body.CurrentMp, body.MaxMp) < 0.15f;
  const auto help =
      std::ranges::find_if(skills, [&](int slot) { return type(slot) == "恢复" || type(slot) == "辅助"; });
  if (weak && help != skills.end()) {
    AttackPattern = *help;
  } else {
    if (!weak) std::erase_if(skills, [&](int slot) { return type(slot) == "恢复"; });
    if (skills.size() >= 2) {
      AttackPattern = rng().pick(skills);
    } else {
      useBasicAttack(*who);
    }
  }
  if (who->hasAny({Status::stunned, Status::frozen, Status::rooted, Status::charmed})) who->IsMove = false;
  if (who->has(Status::sealed)) useBasicAttack(*who);
  CurrentAttackRange = who->AttackRange[size_t(AttackPattern)];
  who->setState(SetState::IDLE);
  if (who->IsMove || who->IsFire) return after(0.1f, "YiDongFanWei");
  next(0.1f);
}

void EnemyAI::YiDongFanWei() {
  VariableController* who = unit();
  MoveGeZi.clear();
  if (!who || !who->IsMove) return after(0.05f, "RecentlyDistanceCotroller");
  // Its way would sweep away what is in the air, and whoever is called or pushed meanwhile may take its cell.
  if (move().waitsForBlows()) return after(0.1f, "YiDongFanWei");
  who->IsMove = false;
  MoveGeZi = standable(*who, Locomotivity);
  after(0.1f, "RecentlyDistanceCotroller");
}

void EnemyAI::RecentlyDistanceCotroller() {
  VariableController* who = unit();
  if (!who) return next(0.01f);
  const targets::Choice choice = targets::toApproach(*who, AttackPattern);
  if (choice.why == targets::Why::keepsAway) who->IsFire = false;
  CurrentEnemy = choice.unit ? Ref<Object>(choice.unit->object()) : Ref<Object>();
  after(0.01f, "RecentlyGeZiCotroller");
}

// The last one among equals.
Vec2 EnemyAI::farthest(Vec2 from) const {
  Vec2 best = MoveGeZi.front();
  for (const Vec2 cell : MoveGeZi)
    if (distance(cell, from) >= distance(best, from)) best = cell;
  return best;
}

// As far from the target as its skill allows, or as near to it as it gets. A charge only goes straight, and a high shot
// flies over whoever is near: if nobody can be struck from there, it takes the farthest cell from which the target can.
// Whoever is taunted takes the first one.
Vec2 EnemyAI::standOff(VariableController& who, Vec2 target) const {
  const size_t slot = size_t(AttackPattern);
  const auto strikes = [&](Vec2 cell) {
    const std::vector<Vec2> cells = inRange(who, slot, cell);
    return std::ranges::find(cells, target) != cells.end();
  };
  if (targets::taunter(who))
    if (const auto found = std::ranges::find_if(MoveGeZi, strikes); found != MoveGeZi.end()) return *found;
  const int range = CurrentAttackRange;
  const float safe = 100.0f * static_cast<float>((range % 2 == 0 ? range + 1 : range - 1) / 2 + (Locomotivity - 1) / 2);
  const bool near = range >= 2 && distance(who.place(), target) <= safe;
  Vec2 place = MoveGeZi.front();
  for (const Vec2 cell : MoveGeZi) {
    const float now = distance(place, target), then = distance(cell, target);
    if (near ? then > now && then <= safe : then <= now) place = cell;
  }
  if (inReach(place, target) && targets::toHit(who, AttackPattern, inRange(who, slot, place)).unit) return place;
  std::vector<Vec2> cells = MoveGeZi;
  std::erase_if(cells, [&](Vec2 cell) { return !strikes(cell); });
  if (cells.empty()) return near ? place : wayRound(who, target, place);
  return *std::ranges::max_element(cells, {}, [target](Vec2 cell) { return distance(cell, target); });
}

// The cell nearest to a target may lie in a dead end, behind trees, water or a wall. Unless it comes nearer there on
// foot, too, it takes the shortest way.
Vec2 EnemyAI::wayRound(const VariableController& who, Vec2 target, Vec2 nearest) const {
  if (who._WuShiZuDang || who._FeiXing) return nearest;
  const std::vector<Vec2> way = connected(target);
  if (std::ranges::find(way, who.place()) == way.end()) return nearest;
  return steps(way, nearest) < steps(way, who.place()) ? nearest : *std::ranges::find_first_of(way, MoveGeZi);
}

void EnemyAI::RecentlyGeZiCotroller() {
  VariableController* who = unit();
  if (!who) return next(0.01f);
  if (XURUO && who->IsFire) {
    XURUO = false;
    if (who->enemy_HuiFuDaoJu > 0) {
      --who->enemy_HuiFuDaoJu;
      ShiYongDaoJu(who->health());
      who->IsFire = false;
      return after(0.1f, "RecentlyGeZiCotroller");
    }
    if (skills.empty()) who->IsFire = false;
  }
  const Object* target = goal();
  if (!who->IsFire) {
    if (!target || MoveGeZi.empty()) return next(0.01f);
    CurrenGeZi = farthest(target->worldPlace());
    who->YiDongDiaoYong();
    return after(0.01f, "Moving");
  }
  if (!target) {
    giveUp();  // else it would be its turn for ever
    return next(0.01f);
  }
  if (MoveGeZi.size() <= 1) return after(0.05f, "RangeE");
  CurrenGeZi = typeOf(*who) == "召唤" ? farthest(who->place()) : standOff(*who, target->worldPlace());
  who->YiDongDiaoYong();
  after(0.05f, "Moving");
}

void EnemyAI::ShiYongDaoJu(PlayerHealth& roleHealth) {
  VariableController& who = roleHealth.unit();
  const bool hurt = ratio(roleHealth.CurrentHp, roleHealth.MaxHp) < 0.3f;
  const bool tired = ratio(roleHealth.CurrentMp, roleHealth.MaxMp) < 0.3f;
  constexpr const char* forHealth[] = {"TiLiYaoJi", "DaPingTiLiYaoJi", "TeXaioTiLiYaoJi"};
  constexpr const char* forMana[] = {"JingShenYaoJi", "DaPingJingShenYaoJi", "TeXiaoJingShenYaoJi"};
  const size_t size = who.LV < 10 ? 0 : who.LV < 20 ? 1 : 2;
  const ItemRecord potion(hurt ? forHealth[size] : tired ? forMana[size] : forHealth[0]);
  verbs::heal(who, potion.integer("DURGHP"));
  verbs::mana(who, potion.integer("DURGMP"));
  const Ref<Object> text = Game::current().scenes.findTemplate("word");
  if (text && who.seen())
    createAt(text, who.place())->get<DamageShow>()->WenZiXianShi("使用了" + potion.name(), 0);
}

void EnemyAI::Moving() {
  if (!goesOn()) return next(0.01f);
  VariableController& who = *unit();
  who.IsMove = false;
  who.turnTo(CurrenGeZi.x);
  if (who.Locomoyivity > 0) who.setState(SetState::RUN);
  const VariableController* struck = who.IsFire ? victim() : nullptr;
  if (struck && distance(CurrenGeZi, struck->place()) <= static_cast<float>(CurrentAttackRange) * 100) watch(*struck, 1);
  move().SkillDestory();
  who.JieShuYiDong = false;
  lasting::entered(who);
  moveE();
}

void EnemyAI::moveE() {
  if (!goesOn() || unit()->Locomoyivity <= 0) return next(0.05f);
  VariableController& who = *unit();
  manager().hearWay(who.RoleMoveSound);
  looks::show(who.YiDongHuiChen, who.seen());
  who.YiDongJuLi = whole(distance(who.place(), CurrenGeZi) / 100);
  show(who);
  who.object().moveAt(looks::stride(), CurrenGeZi, this, "RangeE");
}

void EnemyAI::layAttack(const VariableController& who) {
  const size_t slot = size_t(AttackPattern);
  StrikingDistance = who.AttackRange[slot];
  AttackGeZi = inRange(who, slot, who.place());
}

bool EnemyAI::inReach(Vec2 from, Vec2 target) const {
  return distance(from, target) <= static_cast<float>(CurrentAttackRange) * 100 + 100;
}

void EnemyAI::RangeE() {
  manager().hearWay({});
  VariableController* who = unit();
  if (who) {
    who->JieShuYiDong = true;
    if (!who->fallen()) {
      who->setState(SetState::IDLE);
      lasting::entered(*who);
      who->TeShuZhuangTai();
    }
    looks::hide(who->YiDongHuiChen);
  }
  if (!goesOn()) return next(0.01f);
  if (kind::dungeon() || run::rule(run::rules::looters) == 0) manager().ZhanChangHuoDeWuPinUpdata_DiRen(CurrentRole);
  if (who->IsFire) {
    who->IsFire = false;
    if (const Object* target = goal(); target && inReach(who->place(), target->worldPlace())) {
      layAttack(*who);
      return after(0.01f, "RecentlyEnemyControlle");
    }
  }
  next(0.01f);
}

void EnemyAI::RecentlyEnemyControlle() {
  if (!goesOn()) return next(0.01f);
  VariableController& who = *unit();
  who.setState(SetState::IDLE);
  CurrentSkillType = typeOf(who);
  const targets::Choice choice = targets::toHit(who, AttackPattern, AttackGeZi);
  if (choice.why == targets::Why::healthy) giveUp();
  CurrentEnemy = choice.unit ? Ref<Object>(choice.unit->object()) : Ref<Object>();
  if (!choice.unit) return next(0.01f);
  if (CurrentSkillType == "召唤") aimAtFreeCell();
  after(0.01f, "JiNengZhiXing");
}

// A summon appears on the first cell where nobody stands.
void EnemyAI::aimAtFreeCell() {
  std::vector<Vec2> taken;
  for (const char* tag : {"Enemy", "Player"}) addPlaces(taken, tag);
  const auto free =
      std::ranges::find_if(AttackGeZi, [&](Vec2 cell) { return std::ranges::find(taken, cell) == taken.end(); });
  if (free == AttackGeZi.end()) return;
  if (!mark_) mark_ = create(*std::make_unique<Object>("summons"), object());
  mark_->setWorldPlace(*free);
  CurrentEnemy = mark_;
}

// It does nothing more in this phase.
void EnemyAI::giveUp() {
  if (VariableController* who = unit()) who->IsMove = who->IsFire = false;
}

void EnemyAI::JiNengZhiXing() {
  const Object* target = goal();
  if (!goesOn() || !target) return next(0.01f);
  VariableController& who = *unit();
  who.EnemyGameObject = CurrentEnemy;
  show(who);
  if (const VariableController* struck = victim()) {
    ++blows_;
    watch(*struck, 1.2f);
  }
  if (const float x = target->worldPlace().x; x != who.place().x) who.turnTo(x);
  who.IsFire = false;
  who.CreatShangHaiFanWei(AttackPattern);
  who.UseMagic("技能");
  who.SkillCD[size_t(AttackPattern)] = SkillRecord(who.SkillTag[size_t(AttackPattern)]).integer("CD");
  who.ShiFouWeiFanJi = false;
  who.GongJiQianSound(AttackPattern);
  next(1.5f);
}

void EnemyAI::Navigations(Vec2 ZhongDianPoint) {
  Pos.clear();
  const VariableController* who = unit();
  Vec2 here = who ? who->place() : ZhongDianPoint;
  std::vector<Vec2> visited{here};
  const auto in = [](const std::vector<Vec2>& cells, Vec2 cell) {
    return std::ranges::find(cells, cell) != cells.end();
  };
  for (int step = 0; step < 2 * Locomotivity && here != ZhongDianPoint; ++step) {
    std::vector<Vec2> open;
    for (const Vec2 way : {Vec2{0, 100}, Vec2{0, -100}, Vec2{-100, 0}, Vec2{100, 0}})
      if (in(MoveGeZi, here + way) && !in(visited, here + way)) open.push_back(here + way);
    if (open.empty()) return;
    here = *std::ranges::min_element(open, {}, [&](Vec2 cell) { return distance(cell, ZhongDianPoint); });
    Pos.push_back(here);
    visited.push_back(here);
  }
}
