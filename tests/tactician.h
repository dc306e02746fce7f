// Plays a battle as somebody who wants to win it: lets the enemy come, strikes together where it hurts most, heals, and
// keeps the leader out of reach.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <string>
#include <vector>

#include "battle/item_bar.h"
#include "battle/reach.h"
#include "campaign/map/formation.h"
#include "combat/field/lasting.h"
#include "combat/skill/skill_animation.h"
#include "store/record.h"
#include "tests/battle_player.h"

// How it judges, in health. Found by letting armies of all kinds fight with other values.
struct Habits {
  float caution = 0.5f;     // for each point of damage that nobody would suffer if the unit stood elsewhere
  float ownDanger = 0.05f;  // for each point that it has to expect itself
  float farDanger = 0.25f;  // the same for whoever need not go near
  float leaderCare = 0.7f;  // the same for the leader
  float leaderRisk = 0.8f;  // the part of his life that all together may take from the leader
  float others = 0.35f;     // of a blow that more likely hits somebody nearer
  float life = 100;         // of a unit that will hardly see the next round
  float answered = 0.5f;    // for each point of the blow that comes back
  float focus = 1.0f;       // how much more a blow is worth on a foe who is nearly down
  float relief = 1.3f;      // for each point that a fallen foe would have dealt in a round
  float mana = 0.15f;       // for each point that a skill costs
  float escape = 0.5f;      // what is left of a danger from which the unit can ride away
  float prize = 1.3f;       // of the commander, whose fall ends the battle
  float summon = 120;       // for somebody more on the field
  float drive = 15;         // for each cell toward the enemy, once it is time to go there
  float together = 3;       // for each cell toward the leader, as long as it is not
  float huddled = 25;       // the same against a foe who strikes and runs away
  float superior = 1.5f;    // so much stronger than the enemy nobody waits for him
  float retreat = 0.3f;     // this part of the army is left, and it is not enough
  float bold = 3.5f;        // rounds are not too many to beat the commander
  float lean = 0.97f;       // of the starving enemy is left after a round that was hardly worth the wait
  int patience = 6;         // rounds without a blow
  float provisions = 10;    // rounds for which the food has to last, or he goes in: whoever starves loses the battle
};

class Tactician {
 public:
  static inline Habits habits;
  bool mayRetreat = false;  // better than to lose everybody

  explicit Tactician(uint64_t seed) : hand_(seed) {}

  MoveController& move() const { return hand_.move(); }

  // Plays to the end, or to the end of this round; false when the battle hangs.
  bool play(int lastRound = std::numeric_limits<int>::max()) {
    while (!hand_.over() && battlefield().BoutNumber <= lastRound) {
      if (!hand_.wait()) return false;
      if (!hand_.over()) playRound();
    }
    return true;
  }

 private:
  using Unit = VariableController;
  using Units = std::vector<Ref<Unit>>;

  // What a unit can do to others with one of its skills.
  struct Blow {
    size_t slot;
    int kind;  // of damage: 1 physical, 2 magic, 3 true
    int range, inner, form, area;
    float power = 0;       // of each hit
    float hits = 1;        // how often it hits
    float pierced = 0;     // the share of the guard that it ignores
    float cost = 0;        // mana
    bool safe = true;      // nobody strikes back
    bool charges = false;  // the unit ends beside its target
  };
  struct Foe {
    Ref<Unit> unit;
    std::vector<Vec2> cells;  // where it can stand in its next turn
    std::vector<Blow> blows;
    int reach = 0;        // of its longest blow
    float nearest = 0;    // of all others, for the unit that is about to act
    bool busy = false;    // it can strike at one of them
    bool asleep = false;  // it watches, and does nothing until somebody is struck
    float worth = 0;      // health that it costs us in a round
  };
  // Where a unit goes, and what it does there.
  struct Plan {
    Vec2 cell, target;
    int slot = -1;
    float worth = -std::numeric_limits<float>::max();
    Ref<DrugScript> potion;  // instead of a skill
  };

  static Units side(const char* tag) {
    Units units;
    for (const Ref<Object>& object : findTagged(tag))
      if (const Ref<Unit> unit = object->get<Unit>()) units.push_back(unit);
    return units;
  }
  static float steps(Vec2 a, Vec2 b) { return (std::abs(a.x - b.x) + std::abs(a.y - b.y)) / 100; }
  static float health(const Unit& unit) { return static_cast<float>(unit.health().CurrentHp); }
  static float lost(const Unit& unit) { return static_cast<float>(unit.health().MaxHp) - health(unit); }

  static bool has(const Unit& unit, int passive) {
    return std::ranges::find(unit.BeiDongSkill_Tag, passive) != unit.BeiDongSkill_Tag.end();
  }

  // The tactics begin at this slot. They cost funds, and only the adviser has them.
  static constexpr size_t tactics = 13;
  static bool advises(const Unit& unit) {
    return unit.players() && unit.WeiZhi == formation::adviser && !kind::dungeon();
  }
  static bool ready(const Unit& unit, size_t slot) {
    if (unit.SkillTag[slot] == 0 || unit.SkillCD[slot] >= 1) return false;
    if (slot < tactics) return unit.SkillConsum[slot] <= unit.health().CurrentMp;
    // What it takes to lure somebody out stays in the chest.
    const int tactic = unit.SkillTag[slot], kept = tactic == 228 ? 0 : 2000;
    return unit.SkillConsum[slot] <= unit.health().CurrentZhanShuDian &&
           battlefield().WanJiaJunZi >= SkillRecord(tactic).integer("JunZi") + kept;
  }

  static bool hurts(const SkillRecord& skill) {
    const std::string& type = skill.text("Type");
    return type != "恢复" && type != "辅助" && type != "召唤";
  }

  static std::vector<Blow> blowsOf(const Unit& unit) {
    const bool spear = has(unit, 244);  // nobody strikes back at it
    std::vector<Blow> blows;
    for (size_t slot = 0; slot < (advises(unit) ? tactics + 1 : tactics); ++slot) {  // an adviser also sets fire
      if ((advises(unit) && slot > 0 && slot < tactics) || !ready(unit, slot)) continue;
      const SkillRecord skill(unit.SkillTag[slot]);
      if (!hurts(skill)) continue;
      const SkillAnimation& does = *battlefield().jiNengGuanLi.HuoQu(unit.SkillTag[slot])->get<SkillAnimation>();
      const int way = does.ISAttackWay;
      const int shots = way == 2 || way == 4 ? 1 + does.ISC : way == 7 ? std::max(1, does.ISC) : 1;
      blows.push_back({.slot = slot,
                       .kind = skill.integer("ATFORM"),
                       .range = unit.AttackRange[slot],
                       .inner = skill.integer("HIDDENSCOPERANGE"),
                       .form = skill.integer("RANGEFORM"),
                       .area = unit.ScopeRange[slot],
                       .power = static_cast<float>(unit.Scope[slot]),
                       .hits = static_cast<float>(shots * std::max(1, does.ChiXuNumber)),
                       .pierced = does.PJL / 100,
                       .cost = static_cast<float>(unit.SkillConsum[slot]),
                       .safe = spear || !does.FanJi_Skill,
                       .charges = way == 5 || way == 6});
    }
    return blows;
  }

  // How much harder it would strike for each point of mana, once it has too little for its best skill.
  static float thirst(const Unit& unit) {
    float now = 0, then = 0, cost = 1;
    for (size_t slot = 0; slot < tactics; ++slot) {
      if (unit.SkillTag[slot] == 0 || !hurts(SkillRecord(unit.SkillTag[slot]))) continue;
      const float power = static_cast<float>(unit.Scope[slot]);
      if (unit.SkillConsum[slot] <= unit.health().CurrentMp) {
        now = std::max(now, power);
      } else if (power > then) {
        then = power;
        cost = static_cast<float>(unit.SkillConsum[slot]);
      }
    }
    return then > 1.3f * now ? (then - now) / cost : 0;
  }

  static float harm(const Blow& blow, const Unit& to) {
    const float guard = static_cast<float>(blow.kind == 1 ? to.DEF : blow.kind == 2 ? to.MAC : 0);
    const float part = blow.kind == 1 ? to.WuShangJianMianLv : blow.kind == 2 ? to.FaShangJianMianLv : 0;
    return blow.hits * std::max(blow.power - guard * (1 - blow.pierced), 10.0f) * std::max(0.1f, 1 - part);
  }

  // Everybody who can strike at the player's units, and from where.
  void look() {
    foes_.clear();
    std::vector<Vec2> blocked;
    addPlaces(blocked, "Player");
    addPlaces(blocked, "SceneObject");
    for (const Ref<Unit>& unit : side("Enemy")) {
      const bool stays =
          unit->ShiFouWeiQiXie || unit->hasAny({Status::watching, Status::stunned, Status::frozen, Status::rooted});
      Foe foe{unit, reachable(unit->place(), ground(stays ? 0 : unit->Locomoyivity), blocked), blowsOf(*unit)};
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

  // Whoever strikes from afar first, then those who have to stand in front, healers, and the leader last: by then it is
  // clear where it is safe.
  void playRound() {
    const int round = battlefield().BoutNumber;
    Units units = side("Player");
    const auto turn = [](const Ref<Unit>& unit) {
      return unit->health()._ifPalyerBoss ? 3 : unit->AttackRange[0] > 1 ? 0 : 1;
    };
    std::ranges::stable_sort(units, {}, turn);
    look();
    decideStance();
    if (mayRetreat && hopeless()) return move().TuiChuZhanDou();
    for (const Ref<Unit>& unit : units) {
      if (!hand_.wait() || hand_.over() || battlefield().BoutNumber != round) return;
      // After its blow many a unit may go on, or strike again.
      for (int acts = 0; acts < 5 && mayAct(unit) && battlefield().BoutNumber == round && playUnit(unit); ++acts) {
      }
    }
    if (hand_.wait() && !hand_.over()) findOne<MainManagerController>()->isBoutOver();
  }

  static bool mayAct(const Ref<Unit>& unit) {
    return unit && unit->players() && !unit->ShiFouWeiZhongLiDanWei && (unit->IsMove || unit->IsFire);
  }

  // Waits as long as somebody comes who could be dangerous; then goes to meet those who stay, before the food runs out.
  void decideStance() {
    float strength = 0, own = 0;
    int coming = 0, watching = 0;
    for (const Foe& foe : foes_) {
      strength += health(*foe.unit);
      if (!foe.unit->ShiFouWeiQiXie && !foe.unit->ShiFouWeiZhongLiDanWei)
        ++(foe.unit->has(Status::watching) ? watching : coming);
    }
    for (const Ref<Unit>& unit : friends_)
      if (!unit->ShiFouWeiJianZhu && !unit->ShiFouWeiQiXie) own += health(*unit);
    own_ = own;
    most_ = std::max(most_, own);
    const float before = strength_;
    idle_ = strength < before ? 0 : idle_ + 1;
    strength_ = strength;
    const float meals = kind::dungeon() ? 1e9f : static_cast<float>(battlefield().WanJiaJunLiang) / eaten("Player");
    provided_ = meals > habits.provisions;
    // Nobody catches a foe who strikes and runs away again, but all together wait for his next blow.
    const bool fleet = coming > 0 && std::ranges::all_of(foes_, [](const Foe& foe) {
                         return foe.unit->ShiFouWeiQiXie || foe.unit->ShiFouWeiZhongLiDanWei || has(*foe.unit, 27);
                       });
    together_ = fleet ? habits.huddled : habits.together;
    const bool towers =
        !kind::attack() && std::ranges::any_of(friends_, [](const Ref<Unit>& unit) { return unit->ShiFouWeiQiXie; });
    waits_ =
        coming > 0 && idle_ < habits.patience && (fleet || (meals > 6 && (towers || own < habits.superior * strength)));
    // Whoever watches from behind his walls is left to hunger until it takes no more from him, or lured out.
    const bool hungry = battlefield().DiRenJunLiang == 0;
    hunger_ = 0.8f * hunger_ + 0.2f * std::max(0.0f, before - strength);
    const bool fed =
        strength / std::max(1.0f, hunger_) * eaten("Player") < 0.9f * static_cast<float>(battlefield().WanJiaJunLiang);
    lean_ = besieges_ && hungry && strength > habits.lean * before && !fed ? lean_ + 1 : 0;
    done_ |= lean_ >= 2;
    const bool starves = watching > 0 && provided_ && !kind::dungeon() && canStarve();
    const bool thunder = std::ranges::any_of(foes_, [](const Foe& foe) { return has(*foe.unit, 90); });
    outlasts_ = starves && !thunder;
    lures_ = !outlasts_ && coming < 3 && battlefield().WanJiaJunZi >= 500 && idle_ < 15 &&
             std::ranges::any_of(friends_, [](const Ref<Unit>& unit) { return advises(*unit) && unit->ZhiLi > 90; });
    besieges_ = watching > 0 && provided_ && !kind::dungeon() && !done_ &&
                (outlasts_ || (own < 2.5f * strength && (lures_ || starves)));
    sieged_ |= besieges_;
    waits_ |= besieges_;
    spares_ = watching > 0 && (coming > 2 || besieges_);
    storms_ = watching > 0 && coming == 0 && kind::attack() && !waits_;
    aimAtCommander(coming, watching);
  }

  // The commander's fall ends the battle: all strike at him together as soon as that can be enough. Whoever watches
  // does not move until somebody is struck, so the army first gathers just out of his reach.
  void aimAtCommander(int coming, int watching) {
    strikes_ = gathers_ = false;
    const auto boss = std::ranges::find_if(foes_, [](const Foe& foe) { return foe.unit->health()._ifBoss; });
    if (boss == foes_.end()) return;
    std::vector<Vec2> blocked;
    addPlaces(blocked, "Enemy");
    addPlaces(blocked, "SceneObject");
    float now = 0, best = 0;        // what all can take from him, in this round and from the right places
    float ready = 0, fighters = 0;  // who can strike at somebody who watches
    for (const Ref<Unit>& unit : friends_) {
      if (unit->ShiFouWeiJianZhu || (unit->health()._ifPalyerBoss && unit->AttackRange[0] < 2)) continue;
      const std::vector<Vec2> cells = reachable(unit->place(), ground(unit->IsMove ? unit->Locomoyivity : 0), blocked);
      const std::vector<Blow> blows = blowsOf(*unit);
      const auto reaches = [&cells](const Blow& blow, const Foe& foe) {
        return std::ranges::any_of(cells, [&](Vec2 cell) { return inRange(blow, cell, foe.unit->place()); });
      };
      float soon = 0, ever = 0;
      for (const Blow& blow : blows) {
        const float hurt = harm(blow, *boss->unit);
        ever = std::max(ever, hurt);
        if (hurt > soon && reaches(blow, *boss)) soon = hurt;
      }
      now += soon;
      best += ever;
      ++fighters;
      ready += std::ranges::any_of(blows, [&](const Blow& blow) {
        return std::ranges::any_of(foes_, [&](const Foe& foe) { return foe.asleep && reaches(blow, foe); });
      });
    }
    const float life = health(*boss->unit), all = static_cast<float>(boss->unit->health().MaxHp);
    const float heals = coming + watching > 1 ? 0.2f * all : 0;
    const float back = has(*boss->unit, 72) ? 0.6f : 0;  // of what he has lost, in each round
    const auto rounds = [&](float hurt) {
      float left = life;
      for (int round = 1; round < 9; ++round) {
        left -= hurt;
        if (left <= 0) return round;
        left = std::min(all, left + heals + back * (all - left));
      }
      return 99;
    };
    const bool soonEnough = rounds(best) < habits.bold;
    if (now > 1.1f * life || (struck_ && rounds(now) < 3) || (coming == 1 && watching == 0 && rounds(best) < 4)) {
      strikes_ = true;
    } else if (watching > 0 && coming == 0 && kind::attack() &&
               (storms_ || (boss->asleep && soonEnough && !(besieges_ && outlasts_)))) {
      gathers_ = provided_ && ready < 0.7f * fighters && ++gathering_ < 15;
      strikes_ = !gathers_ && soonEnough;
    }
    struck_ |= strikes_;
    if (!strikes_ && !gathers_) return;
    waits_ = besieges_ = storms_ = lures_ = false;
    spares_ = gathers_;
  }

  // What a side eats in a round: whoever was summoned brings his own, as do the player's machines.
  static float eaten(const char* tag) {
    float sum = 0;
    for (const Ref<Unit>& unit : side(tag))
      if (!unit->ShiFouWeiZhaoHuanDanWei && (unit->side() == "Enemy" || !unit->ShiFouWeiQiXie)) sum += health(*unit);
    return std::max(1.0f, sum);
  }

  // Whether the enemy, who waits behind his walls, would go hungry long before the player's army.
  static bool canStarve() {
    const Battlefield& field = battlefield();
    const float rounds = static_cast<float>(field.DiRenJunLiang) / eaten("Enemy") + 8;
    return rounds < 60 && static_cast<float>(field.WanJiaJunLiang) > rounds * eaten("Player");
  }

  bool hopeless() const { return own_ < habits.retreat * most_ && own_ < 0.6f * strength_; }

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
    blows_ = unit->IsFire ? blowsOf(*unit) : std::vector<Blow>();
    escapes_ =
        std::ranges::any_of(std::array{23, 27, 30, 48, 87, 94}, [&](int passive) { return has(*unit, passive); });
    Plan plan;
    for (const Vec2 cell : cells) consider(*unit, cell, plan);
    if (plan.cell != unit->place()) {
      move().DianJiYiDongGeZi(plan.cell);
      if (!hand_.wait() || hand_.over() || !unit || !unit->players()) return false;
    }
    if (plan.potion && unit->IsFire) {
      drink(*unit, plan);
    } else if (plan.slot >= 0 && unit->IsFire) {
      strike(*unit, plan);
    }
    hand_.leave();
    return !hand_.over() && (plan.potion || plan.slot >= 0);
  }

  void drink(Unit& unit, const Plan& plan) {
    move().tap(unit.object());
    move().daoJuLan->DaKai();
    plan.potion->DaoJuXuanZe();
    move().daoJuLan->ShiYongFanWei();
    aim(plan);
  }

  void strike(Unit& unit, const Plan& plan) {
    move().tap(unit.object());
    move().FireRange(plan.slot);
    aim(plan);
  }

  void aim(const Plan& plan) {
    for (const Ref<Object>& cell : findTagged("AttackGeZi")) {
      if (cell->worldPlace() != plan.target) continue;
      move().tap(*cell);
      if (const std::vector<Ref<Object>> area = findTagged("ScopeRangeGeZi"); !area.empty()) move().tap(*area.front());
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
    const float drive = gathers_ || waits_ || ((strikes_ || sieged_) && leader) ? 0
                        : (storms_ || strikes_) && !leader                      ? 4 * habits.drive
                                                                                : habits.drive;
    float stand = -fear - drive * distanceToGoal(cell);
    if (gathers_ && !leader) {  // as near as possible to whoever watches, but out of his reach
      float away = 99;
      for (const Foe& foe : foes_) {
        if (!foe.asleep) continue;
        const float cells = steps(foe.unit->place(), cell);
        away = std::min(away, cells);
        if (!foe.blows.empty() && cells <= static_cast<float>(foe.reach)) stand -= 400;
      }
      stand -=
          40 * std::max(0.0f, away - static_cast<float>(std::max(1, unit.AttackRange[0]) + unit.ChuShi_Locomoyivity));
    }
    for (const auto& friendly : friends_)
      if (waits_ && friendly->health()._ifPalyerBoss) stand -= together_ * steps(friendly->place(), cell);
    if (lures_ && advises(unit)) {  // near enough to be heard behind the walls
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
        if (!foe.unit || foe.unit->fallen() || !inRange(blow, cell, foe.unit->place())) continue;
        if (spares_ && wakes(blow, foe.unit->place())) continue;
        float worth = gain(blow, foe) - habits.mana * blow.cost;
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
            if (other.unit != foe.unit &&
                steps(other.unit->place(), foe.unit->place()) <= static_cast<float>(blow.area))
              worth += gain(blow, other);
        weigh(foe.unit->place(), static_cast<int>(blow.slot), worth);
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
        if (tactic == 228 && watches && lures_ && !foe.unit->LinShiFuJiaZhuangTai[Flag::provoked]) {
          weigh(foe.unit->place(), static_cast<int>(slot),
                outwits(*foe.unit) * (foe.unit->health()._ifBoss ? 4000 : 1000));
        } else if (tactic == 224 && !watches &&
                   !(spares_ && wakes({slot, 0, 0, 0, 0, area, 0, true}, foe.unit->place()))) {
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
                 (!waits_ || skill.text("SCOPERANGEINTRODUCE").find("存活时间") == std::string::npos)) {
        for (const Vec2 way : {Vec2{100, 0}, Vec2{-100, 0}, Vec2{0, 100}, Vec2{0, -100}})
          if (free(cell + way) && cell + way != unit.place()) weigh(cell + way, static_cast<int>(slot), habits.summon);
      }
    }
  }

  bool free(Vec2 cell) const {
    std::vector<Vec2> taken;
    for (const char* tag : {"Player", "Enemy", "SceneObject"}) addPlaces(taken, tag);
    return ground(0).low.x <= cell.x && ground(0).low.y <= cell.y && cell.x < ground(0).high.x &&
           cell.y < ground(0).high.y && std::ranges::find(taken, cell) == taken.end();
  }

  static bool inRange(const Blow& blow, Vec2 from, Vec2 to) {
    const float away = steps(from, to);
    if (away > static_cast<float>(blow.range)) return false;
    if (blow.form == 0) return away > static_cast<float>(blow.inner);
    return blow.form != 1 || from.x == to.x || from.y == to.y;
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
    if (strikes_ && foe.unit->health()._ifBoss) worth += 5 * std::min(hurt, life);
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
  bool escapes_ = false;                  // the unit may go on after its blow
  std::vector<Ref<DrugScript>> potions_;  // those that heal
  float strength_ = 1e9f;                 // of the enemy
  float own_ = 0, most_ = 0;              // of the own side, now and at best
  int idle_ = 0;                          // rounds in which nobody was hurt
  bool waits_ = false;
  float together_ = 0;  // what a cell between unit and leader costs while they wait
  // Toward those who watch from behind their walls:
  bool lures_ = false;     // the adviser can provoke one of them
  bool outlasts_ = false;  // they will starve, and can't strike from there
  bool besieges_ = false;  // nobody goes near until they have come or starved
  bool spares_ = false;    // nobody wakes them
  bool storms_ = false;    // all go in, since they neither come nor starve
  bool done_ = false;      // with the siege
  bool sieged_ = false;    // the last fight comes: the leader stays out of it
  bool provided_ = true;   // with food for the last fight
  bool gathers_ = false;   // all come near, to strike at once
  bool strikes_ = false;   // all at the commander
  bool struck_ = false;
  int gathering_ = 0;  // rounds
  float hunger_ = 0;   // what it takes from them in a round
  int lean_ = 0;       // rounds in which hunger took hardly anything from them
};
