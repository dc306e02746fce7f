// What a whole army does in a round of battle: wait, besiege, gather, or strike at the commander.
#pragma once

#include <algorithm>
#include <map>
#include <optional>
#include <vector>

#include "battle/reach.h"
#include "store/battle.h"
#include "tests/blows.h"
#include "tests/strength.h"

namespace fighting {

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
  float dear = 3;           // for each coin that a bomb has cost
  float spent = 0.15f;      // the same in the last battle, for one that its commander will not take
  float volley = 1.4f;      // times the life of a capital's commander has to be at hand before the army goes for him
  float surplus = 1.2f;     // times his life is kept for him, of the bombs that are thrown at a crowd
  int crowd = 5;            // of soldiers who come
  float shaken = 0.7f;      // this part of the army is left: bombs are cheaper than what else would be lost
  int endless = 18;         // the same after so many rounds
  int patience = 6;         // rounds without a blow
  float provisions = 10;    // rounds for which the food has to last, or he goes in: whoever starves loses the battle
};

inline constexpr Habits habits;

class Stance {
 public:
  bool decisive = false;       // the commander is worth the bombs that he takes
  bool lastWar = true;         // no other capital will need any
  bool keepsBombs = false;     // for another battle, whatever becomes of this one
  bool throwsSurplus = false;  // at those who come first, beyond what the lord of a capital takes

  bool waits = false;
  float together = 0;  // what a cell between unit and leader costs while they wait
  // Toward those who watch from behind their walls:
  bool lures = false;    // the adviser can provoke one of them
  bool spares = false;   // nobody wakes them
  bool storms = false;   // all go in, since they neither come nor starve
  bool sieged = false;   // the last fight comes: the leader stays out of it
  bool gathers = false;  // all come as near as is safe, to strike at once
  bool strikes = false;  // all at the commander

  void decide(const std::vector<Foe>& foes, const Units& friends) {
    coming_ = watching_ = 0;
    for (const Foe& foe : foes)
      if (!foe.unit->ShiFouWeiQiXie && !foe.unit->ShiFouWeiZhongLiDanWei) ++(foe.asleep ? watching_ : coming_);
    waitOrGo(foes, friends);
    decisive |= !keepsBombs && (own_ < habits.shaken * most_ || battlefield().BoutNumber > habits.endless);
    strikes = gathers = false;
    const auto boss = std::ranges::find_if(foes, [](const Foe& foe) { return foe.unit->health()._ifBoss; });
    if (boss != foes.end()) watch(*boss, foes, friends);
  }

  bool hopeless() const { return own_ < habits.retreat * most_ && own_ < 0.6f * strength_; }

  // What it costs to throw this at the foe, in health. What it takes to fell the commander of a capital is for him
  // alone.
  float priceOf(const Blow& bomb, const Foe& foe) const {
    const float coins = static_cast<float>(ItemRecord(bomb.thrown->WuPinTag).integer("GOLD"));
    if (decisive && foe.unit->health()._ifBoss && struck_) return 0.05f * coins;
    return coins * (!foe.asleep && (canSpare(bomb) || isSurplus(bomb)) ? habits.spent : habits.dear);
  }

  // From a cell to the commander, around the walls, while the army goes for him with bombs; else none.
  std::optional<float> wayFrom(Vec2 cell) const {
    if (ways_.empty()) return std::nullopt;
    const auto found = ways_.find({cell.x, cell.y});
    return found == ways_.end() ? 99 : found->second;
  }

 private:
  static constexpr int lastQuietRound = 90;  // soon after it, those who watch in a city wake by themselves

  // Waits as long as somebody comes who could be dangerous; then goes to meet those who stay, before the food runs out.
  void waitOrGo(const std::vector<Foe>& foes, const Units& friends) {
    const float before = strength_;
    strength_ = own_ = 0;
    for (const Foe& foe : foes) strength_ += health(*foe.unit);
    for (const Ref<Unit>& unit : friends)
      if (!unit->ShiFouWeiJianZhu && !unit->ShiFouWeiQiXie) own_ += health(*unit);
    most_ = std::max(most_, own_);
    idle_ = strength_ < before ? 0 : idle_ + 1;
    const float meals = kind::dungeon() ? 1e9f : static_cast<float>(battlefield().WanJiaJunLiang) / eaten("Player");
    provided_ = meals > habits.provisions;
    // Nobody catches a foe who strikes and runs away again, but all together wait for his next blow.
    const bool fleet = coming_ > 0 && std::ranges::all_of(foes, [](const Foe& foe) {
                         return foe.unit->ShiFouWeiQiXie || foe.unit->ShiFouWeiZhongLiDanWei || has(*foe.unit, 27);
                       });
    together = fleet ? habits.huddled : habits.together;
    const bool towers =
        !kind::attack() && std::ranges::any_of(friends, [](const Ref<Unit>& unit) { return unit->ShiFouWeiQiXie; });
    waits = coming_ > 0 && idle_ < habits.patience &&
            (fleet || (meals > 6 && (towers || own_ < habits.superior * strength_)));
    // Whoever watches from behind his walls is left to hunger until it takes no more from him, or lured out.
    const bool hungry = battlefield().DiRenJunLiang == 0;
    hunger_ = 0.8f * hunger_ + 0.2f * std::max(0.0f, before - strength_);
    const bool fed = strength_ / std::max(1.0f, hunger_) < 0.9f * meals;
    lean_ = besieges_ && hungry && strength_ > habits.lean * before && !fed ? lean_ + 1 : 0;
    done_ |= lean_ >= 2;
    const bool starves = watching_ > 0 && provided_ && !kind::dungeon() && canStarve();
    const bool thunder = std::ranges::any_of(foes, [](const Foe& foe) { return has(*foe.unit, 90); });
    outlasts_ = starves && !thunder;
    lures = !outlasts_ && coming_ < 3 && battlefield().WanJiaJunZi >= 500 && idle_ < 15 &&
            std::ranges::any_of(friends, [](const Ref<Unit>& unit) { return advises(*unit) && unit->ZhiLi > 90; });
    besieges_ = watching_ > 0 && provided_ && !kind::dungeon() && !done_ &&
                (outlasts_ || (own_ < 2.5f * strength_ && (lures || starves)));
    sieged |= besieges_;
    waits |= besieges_;
    spares = watching_ > 0 && (coming_ > 2 || besieges_);
    storms = watching_ > 0 && coming_ == 0 && kind::attack() && !waits;
  }

  // What all together can take from the commander.
  struct Volley {
    float now = 0, best = 0;        // in this round, and from the right places
    float ready = 0, fighters = 0;  // who can strike at somebody who watches, of how many
  };
  Volley volleyAt(const Foe& boss, const std::vector<Foe>& foes, const Units& friends) const {
    std::vector<Vec2> blocked;
    addPlaces(blocked, "Enemy");
    addPlaces(blocked, "SceneObject");
    const std::vector<Blow> bombs = decisive ? eachBomb() : std::vector<Blow>();
    size_t thrownNow = 0, thrownEver = 0;
    Volley volley;
    for (const Ref<Unit>& unit : friends) {
      if (unit->ShiFouWeiJianZhu || (unit->health()._ifPalyerBoss && unit->AttackRange[0] < 2)) continue;
      const std::vector<Vec2> cells = reachable(unit->place(), unit->IsMove ? int{unit->Locomoyivity} : 0, blocked);
      const std::vector<Blow> blows = blowsOf(*unit);
      const auto reaches = [&cells](const Blow& blow, const Foe& foe) {
        return std::ranges::any_of(cells, [&](Vec2 cell) { return aimAt(blow, cell, foe.unit->place()).has_value(); });
      };
      float soon = 0, ever = 0;
      for (const Blow& blow : blows) {
        const float hurt = harm(blow, *boss.unit);
        ever = std::max(ever, hurt);
        if (hurt > soon && reaches(blow, boss)) soon = hurt;
      }
      if (!unit->ShiFouWeiQiXie) {
        const auto better = [&](size_t next, float than) {
          return next < bombs.size() && harm(bombs[next], *boss.unit) > than;
        };
        if (better(thrownNow, soon) && reaches(bombs[thrownNow], boss)) soon = harm(bombs[thrownNow++], *boss.unit);
        if (better(thrownEver, ever)) ever = harm(bombs[thrownEver++], *boss.unit);
      }
      volley.now += soon;
      volley.best += ever;
      ++volley.fighters;
      volley.ready += std::ranges::any_of(blows, [&](const Blow& blow) {
        return std::ranges::any_of(foes, [&](const Foe& foe) { return foe.asleep && reaches(blow, foe); });
      });
    }
    return volley;
  }

  // The commander's fall ends the battle: all strike at him together as soon as that can be enough. Whoever watches
  // does not move until somebody is struck, so the army first gathers just out of his reach.
  void watch(const Foe& boss, const std::vector<Foe>& foes, const Units& friends) {
    const Volley volley = volleyAt(boss, foes, friends);
    const float life = health(*boss.unit), all = static_cast<float>(boss.unit->health().MaxHp);
    const float heals = coming_ + watching_ > 1 ? 0.2f * all : 0;
    const float back = has(*boss.unit, 72) ? 0.6f : 0;  // of what he has lost, in each round
    const auto rounds = [&](float hurt) {
      float left = life;
      for (int round = 1; round < 9; ++round) {
        left -= hurt;
        if (left <= 0) return round;
        left = std::min(all, left + heals + back * (all - left));
      }
      return 99;
    };
    const bool soonEnough = rounds(volley.best) < habits.bold;
    lord_ = has(*boss.unit, 127) ? boss.unit : Ref<Unit>();
    if (volley.now > 1.1f * life || (struck_ && rounds(volley.now) < 3) || (closing_ > 0 && !boss.asleep) ||
        (coming_ == 1 && watching_ == 0 && rounds(volley.best) < 4)) {
      strikes = true;
    } else if (decisive && kind::attack() && battle::land() == "城" && boss.asleep && bombs::count() >= 3) {
      return blast(boss, foes, friends, volley);
    } else if (watching_ > 0 && coming_ == 0 && kind::attack() &&
               (storms || (boss.asleep && soonEnough && !(besieges_ && outlasts_)))) {
      gathers = provided_ && volley.ready < 0.7f * volley.fighters && ++gathering_ < 15;
      strikes = !gathers && soonEnough;
    }
    if (strikes || gathers) goForHim();
  }

  // Bombs wake nobody, and the commander of a capital is healed in each round: so he is left to hunger until one volley
  // is enough. Then all gather, go in together, and throw.
  void blast(const Foe& boss, const std::vector<Foe>& foes, const Units& friends, const Volley& volley) {
    const auto soldiers = std::ranges::count_if(foes, [](const Foe& foe) {
      return !foe.asleep && !foe.unit->ShiFouWeiQiXie && !foe.unit->ShiFouWeiZhaoHuanDanWei;
    });
    const bool late = !provided_ || battlefield().BoutNumber >= lastQuietRound;
    const bool enough = volley.best >= habits.volley * health(*boss.unit);
    lures = storms = false;
    spares = sieged = true;
    if (ways_.empty()) {
      if (!late && (soldiers > 1 || !enough)) {
        waits = true;
        return;
      }
      findWays(boss.unit->place());
    }
    float far = 0;
    for (const Ref<Unit>& unit : friends)
      far += std::max(0.0f, *wayFrom(unit->place()) - 10) * (unit->Locomoyivity > 0);
    gathers = closing_ == 0 && far < far_ - 2 && ++gathering_ < 8;
    far_ = far;
    // If one volley can be enough, it comes from near him. Else nobody goes in without a blow: his officers strike
    // whoever comes near.
    strikes = !gathers && (++closing_ > 4 || !enough);
    goForHim();
  }

  // The strongest first.
  static std::vector<Blow> eachBomb() {
    std::vector<Blow> all;
    for (const Blow& kind : throws()) all.insert(all.end(), static_cast<size_t>(kind.thrown->left()), kind);
    return all;
  }

  // Whether the lord of a capital can be felled without it.
  bool canSpare(const Blow& bomb) const {
    if (!lord_ || !lastWar) return false;
    if (starSoul::guards(*lord_)) return bombs::count() > bombs::forStarSoul;
    return othersTake(bomb, 6) > habits.volley * health(*lord_);
  }
  bool isSurplus(const Blow& bomb) const {
    return throwsSurplus && lord_ && coming_ >= habits.crowd && othersTake(bomb) > habits.surplus * health(*lord_);
  }
  // What the lord would lose by the strongest of all other bombs.
  float othersTake(const Blow& bomb, size_t most = 100) const {
    std::vector<Blow> others = eachBomb();
    others.erase(std::ranges::find(others, bomb.thrown, &Blow::thrown));
    float sum = 0;
    for (size_t k = 0; k < std::min(others.size(), most); ++k) sum += harm(others[k], *lord_);
    return sum;
  }

  void goForHim() {
    struck_ |= strikes;
    waits = besieges_ = storms = lures = false;
    spares = !strikes;
  }

  void findWays(Vec2 goal) {
    std::vector<Vec2> blocked;
    addPlaces(blocked, "SceneObject");
    for (int way = 0; way < 40; ++way)
      for (const Vec2 cell : reachable(goal, way, blocked)) ways_.try_emplace({cell.x, cell.y}, way);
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

  int coming_ = 0, watching_ = 0;  // of the enemy's men
  float strength_ = 1e9f;          // of the enemy
  float own_ = 0, most_ = 0;       // of the own side, now and at best
  int idle_ = 0;                   // rounds in which nobody was hurt
  bool provided_ = true;           // with food for the last fight
  // The siege:
  bool outlasts_ = false;  // they will starve, and can't strike from there
  bool besieges_ = false;  // nobody goes near until they have come or starved
  bool done_ = false;
  float hunger_ = 0;  // what it takes from them in a round; out of all measure for the first fifty, in which he waits
  int lean_ = 0;      // rounds in which hunger took hardly anything from them
  // The last fight:
  bool struck_ = false;
  Ref<Unit> lord_;                   // of a capital
  int gathering_ = 0, closing_ = 0;  // rounds
  float far_ = 1e9f;                 // how far all together still had to go to gather
  std::map<std::pair<float, float>, float> ways_;
};

}  // namespace fighting
