// Plays a battle as somebody who wants to win it: lets the enemy come, strikes together where it hurts most, heals, and
// keeps the leader out of reach.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <string>
#include <vector>

#include "battle/item_bar.h"
#include "battle/prospects.h"
#include "battle/reach.h"
#include "campaign/map/formation.h"
#include "combat/field/lasting.h"
#include "combat/grid.h"
#include "combat/skill/skill_animation.h"
#include "store/record.h"
#include "tests/battle_player.h"
#include "tests/stance.h"

namespace fighting {

class Tactician {
 public:
  bool mayRetreat = false;  // better than to lose everybody

  // Decisive: he means to spend bombs on the commander. Else he does so only when things go badly.
  explicit Tactician(uint64_t seed, bool decisive = false) : hand_(seed) { stance_.decisive = decisive; }

  // Another capital is still to be taken.
  void saveBombs() { stance_.lastWar = false; }
  // They are for the capital alone, also when this battle goes badly.
  void keepBombs() {
    saveBombs();
    stance_.keepsBombs = true;
  }

  // Those that its lord will not take are for the crowd before a capital.
  void throwSurplus() { stance_.throwsSurplus = true; }

  MoveController& move() const { return hand_.move(); }
  const Pace& pace() const { return hand_.pace; }

  // Plays to the end, or to the end of this round; false when the battle hangs.
  bool play(int lastRound = std::numeric_limits<int>::max()) {
    while (!hand_.over() && battlefield().BoutNumber <= lastRound) {
      if (!hand_.wait()) return false;
      if (!hand_.over()) playRound();
    }
    return true;
  }

 private:
  // Where a unit goes, and what it does there.
  struct Plan {
    Vec2 cell, target;
    int slot = -1;
    float worth = -std::numeric_limits<float>::max();
    Ref<DrugScript> item;  // instead of a skill
  };

  struct Shot {
    Vec2 from, target;
    int slot;
    bool operator==(const Shot&) const = default;
  };

  // Everybody who can strike at the player's units, and from where.
  void look() {
    foes_.clear();
    std::vector<Vec2> blocked;
    addPlaces(blocked, "Player");
    addPlaces(blocked, "SceneObject");
    for (const Ref<Unit>& unit : side("Enemy")) {
      const bool stays = unit->hasAny({Status::watching, Status::stunned, Status::frozen, Status::rooted});
      Foe foe{unit, reachable(unit->place(), stays ? 0 : int{unit->Locomoyivity}, blocked), blowsOf(*unit)};
      foe.asleep = unit->has(Status::watching);
      if (unit->hasAny({Status::stunned, Status::frozen})) foe.blows.clear();
      for (const Blow& blow : foe.blows) {
        foe.worth += blow.hits * blow.power / static_cast<float>(foe.blows.size());
        foe.reach = std::max({1, foe.reach, blow.range + blow.area});
      }
      foes_.push_back(std::move(foe));
    }
    friends_ = side("Player");
  }

  // What the unit has to expect on a cell until its next turn, and how much of that nobody would suffer if it stood
  // elsewhere.
  struct Danger {
    float own = 0, added = 0;
    float most = 0;  // if everybody who can strikes at it
  };
  Danger danger(const Unit& unit, Vec2 cell) const {
    Danger sum;
    for (const Foe& foe : foes_) {
      if (!foe.unit || foe.unit->fallen() || foe.blows.empty()) continue;
      const float away = steps(foe.unit->place(), cell);
      if (away > static_cast<float>(foe.unit->Locomoyivity + foe.reach)) continue;
      const float near = closest(foe, cell);
      // Whoever watches now may be awake before the round is over.
      const float soon = foe.asleep ? std::min(near, away - static_cast<float>(foe.unit->Locomoyivity)) : near;
      float blow = 0, worst = 0;
      for (const Blow& each : foe.blows) {
        const float reach = static_cast<float>(std::max(1, each.range) + each.area);
        if (near <= reach) blow += harm(each, unit);
        if (soon <= reach) worst += harm(each, unit);
      }
      blow /= static_cast<float>(foe.blows.size());
      sum.own += blow * (away <= foe.nearest ? 1.0f : habits.others);  // it goes for whoever is nearest
      sum.most += worst / static_cast<float>(foe.blows.size());
      if (!foe.busy) sum.added += blow;
    }
    for (const Ref<ChiXuHit>& tile : findAll<ChiXuHit>())
      if (tile->LeiXing == "雷霆惩戒" && tile->object().worldPlace() == cell)
        sum.own += health(unit), sum.added += health(unit);
    return sum;
  }
  static float closest(const Foe& foe, Vec2 cell) {
    float near = 1e9f;
    for (const Vec2 from : foe.cells) near = std::min(near, steps(from, cell));
    return near;
  }

  // Whoever strikes from afar first, then those who have to stand in front, and the leader last: by then it is clear
  // where it is safe.
  void playRound() {
    const int round = battlefield().BoutNumber;
    ++hand_.pace.rounds;
    Units units = side("Player");
    const auto turn = [](const Ref<Unit>& unit) {
      return unit->health()._ifPalyerBoss ? 3 : unit->AttackRange[0] > 1 ? 0 : 1;
    };
    std::ranges::stable_sort(units, {}, turn);
    look();
    stance_.decide(foes_, friends_);
    if (mayRetreat && stance_.hopeless()) return move().TuiChuZhanDou();
    for (const Ref<Unit>& unit : units) {
      if (!hand_.wait() || hand_.over() || battlefield().BoutNumber != round) return;
      barred_.clear();
      // After its blow many a unit may go on, or strike again.
      for (int acts = 0; acts < 5 && mayAct(unit) && battlefield().BoutNumber == round && playUnit(unit); ++acts) {
      }
    }
    if (hand_.wait() && !hand_.over()) findOne<MainManagerController>()->isBoutOver();
  }

  static bool mayAct(const Ref<Unit>& unit) {
    return unit && unit->players() && !unit->ShiFouWeiZhongLiDanWei && (unit->IsMove || unit->IsFire);
  }

  // Says whether it struck or drank.
  bool playUnit(const Ref<Unit>& unit) {
    std::vector<Vec2> cells = {unit->place()};
    move().tap(unit->object());
    if (unit->IsMove)
      for (const Ref<Object>& cell : findTagged("MoveGeZi")) cells.push_back(cell->worldPlace());
    potions_.clear();
    for (const Ref<DrugScript>& item : findAll<DrugScript>())
      if (const ItemRecord record(item->WuPinTag);
          unit->IsFire && item->left() > 0 && (record.integer("DURGHP") >= 300 || record.integer("DURGMP") >= 100))
        potions_.push_back(item);
    look();
    for (Foe& foe : foes_) {
      foe.nearest = 1e9f;
      for (const Ref<Unit>& other : friends_) {
        if (other == unit) continue;
        const float away = steps(other->place(), foe.unit->place());
        foe.nearest = std::min(foe.nearest, away);
        foe.busy = foe.busy || (away <= static_cast<float>(foe.unit->Locomoyivity + foe.reach) &&
                                closest(foe, other->place()) <= static_cast<float>(foe.reach));
      }
    }
    blows_.clear();
    if (unit->IsFire) {
      blows_ = blowsOf(*unit);
      if (!unit->ShiFouWeiQiXie && !unit->ShiFouWeiJianZhu) std::ranges::copy(throws(), std::back_inserter(blows_));
    }
    escapes_ =
        std::ranges::any_of(std::array{23, 27, 30, 48, 87, 94}, [&](int passive) { return has(*unit, passive); });
    Plan plan;
    for (const Vec2 cell : cells) consider(*unit, cell, plan);
    if (plan.cell != unit->place()) {
      // Nobody would bother to shift his men by a cell while they only wait.
      hand_.pace.orders += !stance_.waits || plan.item || plan.slot >= 0;
      move().DianJiYiDongGeZi(plan.cell);
      if (!hand_.wait() || hand_.over() || !unit || !unit->players()) return false;
    }
    if (plan.item && unit->IsFire) {
      use(*unit, plan);
    } else if (plan.slot >= 0 && unit->IsFire) {
      strike(*unit, plan);
    }
    hand_.leave();
    return !hand_.over() && (plan.item || plan.slot >= 0);
  }

  void use(Unit& unit, const Plan& plan) {
    move().tap(unit.object());
    move().daoJuLan->DaKai();
    plan.item->DaoJuXuanZe();
    move().daoJuLan->ShiYongFanWei();
    aim(plan);
    if (ItemRecord(plan.item->WuPinTag).kind() == "投掷" && hand_.wait())
      Game::current().pass(0.5f);  // until it has burst
  }

  // When something stands in the way of the shot, he strikes whomever else it gets to, or has another idea.
  void strike(Unit& unit, Plan plan) {
    const size_t slot = size_t(plan.slot);
    const auto stops = [&](Vec2 cell) { return prospects::inTheWay(unit, slot, cell).certain; };
    if (stops(plan.target)) {
      const std::vector<Vec2> cells = inRange(unit, slot, unit.place());
      for (const Ref<Object>& foe : findTagged("Enemy"))
        if (std::ranges::find(cells, foe->worldPlace()) != cells.end() && !stops(foe->worldPlace()))
          plan.target = foe->worldPlace();
      if (stops(plan.target)) return barred_.push_back({unit.place(), plan.target, plan.slot});
    }
    move().tap(unit.object());
    move().FireRange(plan.slot);
    aim(plan);
  }

  void aim(const Plan& plan) {
    ++hand_.pace.orders;
    for (const Ref<Object>& cell : findTagged("AttackGeZi")) {
      if (cell->worldPlace() != plan.target) continue;
      move().tap(*cell);
      if (cell) move().tap(*cell);  // he was told that nobody can be seen there, and means it
      const std::vector<Ref<Object>> area = findTagged("ScopeRangeGeZi");
      if (!area.empty()) move().tap(*area.front());
      return;
    }
    move().QuXiaoXuanZhong();
  }

  // What it costs to stand on a cell.
  float fearOf(const Unit& unit, Vec2 cell) const {
    const bool leader = unit.health()._ifPalyerBoss && friends_.size() > 1;  // whoever is alone has to fight
    const Danger expected = danger(unit, cell);
    const float life = health(unit);
    const bool far = unit.AttackRange[0] > 1;
    float fear = habits.caution * expected.added + (far ? habits.farDanger : habits.ownDanger) * expected.own;
    if (expected.own > life) fear += habits.life;
    if (leader)
      fear += habits.leaderCare * expected.own + (expected.own > 0.6f * life ? 1500 : 0) +
              (expected.most > habits.leaderRisk * life ? 3000 : 0);
    return fear;
  }

  // Keeps the better of the plan and all that the unit could do on this cell. Everything is counted in health.
  void consider(const Unit& unit, Vec2 cell, Plan& plan) const {
    const float fear = fearOf(unit, cell);
    const bool leader = unit.health()._ifPalyerBoss;
    const std::optional<float> way = stance_.wayFrom(cell);
    float stand = -fear;
    if (way && !leader) {
      stand -= (stance_.gathers ? 60 : 300) * std::max(*way, stance_.gathers ? 0.0f : 3.0f);
    } else if (!stance_.gathers && !stance_.waits && !((stance_.strikes || stance_.sieged) && leader)) {
      stand -= ((stance_.storms || stance_.strikes) && !leader ? 4 : 1) * habits.drive * distanceToGoal(cell);
    }
    if (stance_.gathers && !leader) {  // as near as possible to whoever watches, but out of his reach
      float away = 99;
      for (const Foe& foe : foes_) {
        if (!foe.asleep) continue;
        const float cells = steps(foe.unit->place(), cell);
        away = std::min(away, cells);
        if (!foe.blows.empty() && cells <= static_cast<float>(foe.reach)) stand -= way ? 1000 : 400;
      }
      if (!way)
        stand -=
            40 * std::max(0.0f, away - static_cast<float>(std::max(1, unit.AttackRange[0]) + unit.ChuShi_Locomoyivity));
    }
    for (const auto& friendly : friends_)
      if (stance_.waits && friendly->health()._ifPalyerBoss) stand -= stance_.together * steps(friendly->place(), cell);
    if (stance_.lures && advises(unit)) {  // near enough to be heard behind the walls
      for (const Foe& foe : foes_)
        if (foe.unit->health()._ifBoss && foe.unit->has(Status::watching))
          stand -= 40 * std::max(0.0f, steps(foe.unit->place(), cell) - 11);
    }
    const auto weigh = [&](Vec2 target, int slot, float worth) {
      if (stand + worth > plan.worth) plan = {cell, target, slot, stand + worth, {}};
    };
    weigh(cell, -1, 0);
    for (const Ref<DrugScript>& potion : potions_) {
      const float heals = static_cast<float>(ItemRecord(potion->WuPinTag).integer("DURGHP")),
                  restores = static_cast<float>(ItemRecord(potion->WuPinTag).integer("DURGMP"));
      for (const auto& friendly : friends_) {
        const Vec2 place = friendly->place() == unit.place() ? cell : friendly->place();
        if (friendly->ShiFouWeiJianZhu || steps(place, cell) > 1) continue;
        const auto& body = friendly->health();
        const float worth =
            stand + (lost(*friendly) < 0.6f * heals ? 0 : 0.8f * std::min(lost(*friendly), heals)) +
            0.5f * thirst(*friendly) * std::min(static_cast<float>(body.MaxMp - body.CurrentMp), restores);
        if (worth > plan.worth) plan = {cell, place, -1, worth, potion};
      }
    }
    if (unit.IsFire) help(unit, cell, weigh);
    for (const Blow& blow : blows_) {
      for (const Foe& foe : foes_) {
        const std::optional<Vec2> target =
            foe.unit && !foe.unit->fallen() ? aimAt(blow, cell, foe.unit->place()) : std::nullopt;
        if (!target) continue;
        if (!blow.thrown && std::ranges::count(barred_, Shot{cell, *target, static_cast<int>(blow.slot)}) > 0) continue;
        if (stance_.spares && !blow.thrown && wakes(blow, foe.unit->place())) continue;
        float worth = gain(blow, foe) - (blow.thrown ? stance_.priceOf(blow, foe) : habits.mana * blow.cost);
        if (blow.charges) worth += fear - fearOf(unit, foe.unit->place());
        if (!blow.charges && escapes_) worth += (1 - habits.escape) * fear;
        const bool storm = has(*foe.unit, 245);  // answers every blow, and is shielded by it
        if ((!blow.safe || storm) && health(*foe.unit) > harm(blow, *foe.unit)) {
          const float back = answer(foe, unit, cell);
          worth -= habits.answered * back;
          if (storm && back > 0) worth -= 0.12f * static_cast<float>(foe.unit->health().MaxHp);
        }
        if (blow.area > 0)
          for (const Foe& other : foes_)
            if (other.unit != foe.unit && covers(blow, *target, other.unit->place())) worth += gain(blow, other);
        if (stand + worth > plan.worth) plan = {cell, *target, static_cast<int>(blow.slot), stand + worth, blow.thrown};
      }
    }
  }

  // What an adviser can do beside setting fire: heal, confuse, and lure the watchers out one by one.
  template <class Weigh>
  void advise(const Unit& unit, Vec2 cell, const Weigh& weigh) const {
    for (size_t slot = tactics + 1; slot < tactics + 13; ++slot) {
      if (!ready(unit, slot)) continue;
      const int tactic = unit.SkillTag[slot], area = unit.ScopeRange[slot];
      const Blow reach{slot, 0, unit.AttackRange[slot], 0, 2, 0, 0, true};
      const auto outwits = [&unit](const Unit& foe) {
        return std::clamp(static_cast<float>(unit.INT - foe.INT + 15) / 100, 0.0f, 1.0f);
      };
      if (tactic == 222) {
        for (const auto& friendly : friends_) {
          const Vec2 place = friendly->place() == unit.place() ? cell : friendly->place();
          float healed = -150;
          for (const auto& other : friends_)
            if (steps(other->place(), friendly->place()) <= static_cast<float>(area))
              healed += std::min(lost(*other), static_cast<float>(unit.Scope[slot]));
          if (inRange(reach, cell, place)) weigh(place, static_cast<int>(slot), 0.8f * healed);
        }
      }
      for (const Foe& foe : foes_) {
        if (!foe.unit || foe.unit->fallen() || foe.unit->ShiFouWeiQiXie || !inRange(reach, cell, foe.unit->place()))
          continue;
        const bool watches = foe.unit->has(Status::watching);
        if (tactic == 228 && watches && stance_.lures && !foe.unit->LinShiFuJiaZhuangTai[Flag::provoked]) {
          weigh(foe.unit->place(), static_cast<int>(slot),
                outwits(*foe.unit) * (foe.unit->health()._ifBoss ? 4000 : 1000));
        } else if (tactic == 224 && !watches &&
                   !(stance_.spares && wakes({slot, 0, 0, 0, 0, area, 0, true}, foe.unit->place()))) {
          float stopped = -150;
          for (const Foe& other : foes_)
            if (steps(other.unit->place(), foe.unit->place()) <= static_cast<float>(area) &&
                !other.unit->has(Status::stunned))
              stopped += 0.7f * other.worth * outwits(*other.unit);
          weigh(foe.unit->place(), static_cast<int>(slot), stopped);
        }
      }
    }
  }

  template <class Weigh>
  void help(const Unit& unit, Vec2 cell, const Weigh& weigh) const {
    if (advises(unit)) return advise(unit, cell, weigh);
    for (size_t slot = 0; slot < 13; ++slot) {
      if (unit.SkillTag[slot] == 0 || unit.SkillCD[slot] >= 1 || unit.SkillConsum[slot] > unit.health().CurrentMp)
        continue;
      const SkillRecord skill(unit.SkillTag[slot]);
      const std::string& type = skill.text("Type");
      const Blow reach{.slot = slot,
                       .kind = 0,
                       .range = unit.AttackRange[slot],
                       .inner = skill.integer("HIDDENSCOPERANGE"),
                       .form = skill.integer("RANGEFORM"),
                       .area = 0};
      if (type == "恢复") {
        for (const auto& friendly : friends_) {
          const Vec2 place = friendly->place() == unit.place() ? cell : friendly->place();
          if (lost(*friendly) > 60 && !friendly->ShiFouWeiJianZhu && inRange(reach, cell, place))
            weigh(place, static_cast<int>(slot),
                  0.8f * std::min(lost(*friendly), static_cast<float>(unit.Scope[slot])));
        }
      } else if (type == "召唤" &&
                 (!stance_.waits || skill.text("SCOPERANGEINTRODUCE").find("存活时间") == std::string::npos)) {
        for (const Vec2 way : {Vec2{100, 0}, Vec2{-100, 0}, Vec2{0, 100}, Vec2{0, -100}})
          if (free(cell + way) && cell + way != unit.place()) weigh(cell + way, static_cast<int>(slot), habits.summon);
      }
    }
  }

  bool free(Vec2 cell) const {
    std::vector<Vec2> taken;
    for (const char* tag : {"Player", "Enemy", "SceneObject"}) addPlaces(taken, tag);
    return grid::ground().has(cell) && std::ranges::find(taken, cell) == taken.end();
  }

  // A blow at one of those who watch brings all of them.
  bool wakes(const Blow& blow, Vec2 target) const {
    return std::ranges::any_of(foes_, [&](const Foe& foe) {
      return foe.unit && !foe.unit->fallen() && foe.unit->has(Status::watching) &&
             steps(foe.unit->place(), target) <= static_cast<float>(blow.area + 2);
    });
  }

  // The nearer to its end, the more a foe is worth a blow: whoever has fallen strikes no more.
  float gain(const Blow& blow, const Foe& foe) const {
    const float hurt = harm(blow, *foe.unit), life = health(*foe.unit),
                all = static_cast<float>(foe.unit->health().MaxHp);
    float worth = std::min(hurt, life) * (1 + habits.focus * (1 - std::max(0.0f, life - hurt) / all));
    if (hurt >= life) worth += habits.relief * foe.worth;
    if (foe.unit->ShiFouWeiQiXie) worth *= 0.5f;
    if (foe.unit->health()._ifBoss) worth = worth * habits.prize + (hurt >= life ? 5000 : 0);
    if (stance_.strikes && foe.unit->health()._ifBoss) worth += 5 * std::min(hurt, life);
    return worth;
  }

  static float answer(const Foe& foe, const Unit& unit, Vec2 cell) {
    const Unit& who = *foe.unit;
    if (who.IfFangYuTa || steps(who.place(), cell) > static_cast<float>(who.AttackRange[0] + who._FanJiJuLiZengJia))
      return 0;
    for (const Blow& blow : foe.blows)
      if (blow.slot == 0) return 0.9f * harm(blow, unit);
    return 0;
  }

  // Toward the commander, or toward the nearest where nobody leads.
  float distanceToGoal(Vec2 cell) const {
    float nearest = 100, commander = -1;
    for (const Foe& foe : foes_) {
      const float away = steps(foe.unit->place(), cell);
      nearest = std::min(nearest, away);
      if (foe.unit->health()._ifBoss) commander = away;
    }
    return commander >= 0 ? 0.5f * (commander + nearest) : nearest;
  }

  BattlePlayer hand_;
  Units friends_;
  std::vector<Foe> foes_;
  std::vector<Blow> blows_;
  std::vector<Shot> barred_;              // of this unit: something stands in their way
  bool escapes_ = false;                  // the unit may go on after its blow
  std::vector<Ref<DrugScript>> potions_;  // those that heal
  Stance stance_;
};

}  // namespace fighting

using fighting::Tactician;
