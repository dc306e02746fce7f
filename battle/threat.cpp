// What a foe can strike in his next turn, and in those that he may get on top: by a skill, by felling somebody, or from
// a friend. Everything is tried out in copy, so no rule that gives a unit more to do has to be known here.
#include <algorithm>
#include <cmath>
#include <map>
#include <span>
#include <utility>
#include <vector>

#include "battle/enemy_ai/targets.h"
#include "battle/prospects.h"
#include "battle/reach.h"
#include "combat/dry_run.h"
#include "combat/grid.h"
#include "combat/turns.h"

namespace {

using Places = std::vector<Vec2>;

// Cells of the field, each once.
class Area {
 public:
  Places cells;

  void add(const Places& more) {
    for (const Vec2 cell : more)
      if (!std::exchange(known_[cell], true)) cells.push_back(cell);
  }
  Places since(size_t first) const { return {cells.begin() + static_cast<std::ptrdiff_t>(first), cells.end()}; }
  // Those of a list that lie in it.
  Places among(Places list) {
    std::erase_if(list, [this](Vec2 cell) { return !known_[cell]; });
    return list;
  }

 private:
  CellFlags known_;
};

int stepsBetween(Vec2 from, Vec2 to) {
  return static_cast<int>(std::lround((std::abs(from.x - to.x) + std::abs(from.y - to.y)) / grid::cell));
}

bool onTheWay(Vec2 cell, Vec2 from, Vec2 to) {
  return stepsBetween(from, cell) + stepsBetween(cell, to) == stepsBetween(from, to);
}

// All cells so near to one of these.
Places around(const Places& places, int steps) {
  Area area;
  for (const Vec2 place : places) area.add(grid::diamond(place, steps));
  return std::move(area.cells);
}

// What a unit may do in its turn, at best.
struct Turn {
  bool acts = false;
  int steps = 0;
  int thrown = -1;  // if an attack moved it: how far from where that was aimed

  void add(const VariableController& unit) {
    if (unit.fallen() || !unit.IsFire) return;
    acts = true;
    steps = std::max(steps, unit.IsMove ? int{unit.Locomoyivity} : 0);
  }
  void add(const VariableController& unit, Vec2 before, Vec2 aim) {
    add(unit);
    if (acts && unit.place() != before) thrown = std::max(thrown, stepsBetween(unit.place(), aim));
  }
};

// Anybody on the field, and what he can do once it is the enemy's turn.
struct Actor {
  Ref<VariableController> unit;
  std::vector<int> slots = {};  // the skills that are ready
  int steps = 0;                // how much further than their range he gets

  // Those of these places that a skill of his reaches in his turn. One without a range reaches everywhere.
  Places reached(int slot, Places places) const {
    const int range = steps + unit->AttackRange[static_cast<size_t>(slot)];
    if (range > steps) std::erase_if(places, [&](Vec2 place) { return stepsBetween(unit->place(), place) > range; });
    return places;
  }
};

// Wild animals fight both sides, and one another.
bool wild(const VariableController& unit) { return unit.ShiFouWeiZhongLiDanWei; }
// The player's units only strike back, from where they stand.
bool answers(const VariableController& unit) { return unit.players() && !wild(unit); }
void oppose(VariableController& unit, const VariableController& other) {
  if (unit.side() == other.side()) unit.changeSide();
}

class Ahead {
 public:
  explicit Ahead(const VariableController& foe) : foe_(foe) {
    for (const Ref<VariableController>& unit : findAll<VariableController>()) {
      if (unit.get() == &foe) own_ = actors_.size();
      if (!unit->fallen() || unit.get() == &foe) actors_.push_back({unit});
    }
  }

  prospects::Threat threat() {
    prospects::Threat threat;
    threat.line = begin(0.5);
    if (!turn_.acts || turn_.steps == 0) begin(0.95);  // what holds him may be over by then
    prepare();
    size_t known = 0;
    for (const bool again : {false, true}) {  // more than two turns on top are too rare to be marked
      const Places from = stands_.since(std::exchange(known, stands_.cells.size()));
      if (from.empty()) break;
      if (turn_.acts || again) strike(from);
      beHelped(from);
    }
    for (const Vec2 cell : later_.cells) marks_.add(inRange(foe_, 0, cell));
    threat.cells = std::move(marks_.cells);
    return threat;
  }

 private:
  // His next turn. Returns how many of the marked cells he reaches as all stand now.
  size_t begin(double luck) {
    const DryRun dry(luck);
    VariableController& then = dry.copyOf(foe_);
    then._state[Status::watching] = 0;  // he may be roused by then
    turns::change(true);
    for (Actor& actor : actors_) {
      const VariableController& copy = dry.copyOf(*actor.unit);
      actor.slots = targets::ready(copy);
      actor.steps = answers(copy) ? copy._FanJiJuLiZengJia : int{copy.Locomoyivity};
    }
    turn_.add(then);
    marks_.add(strikable(then, Stays::foes));
    const size_t line = marks_.cells.size();
    marks_.add(strikable(then, Stays::none));
    stands_.add(standable(then, then.IsMove ? int{then.Locomoyivity} : 0, Stays::none));
    return line;
  }
  // Another turn, from one of these places.
  void walk(const Places& from, const Turn& turn) {
    const Places cells = standable(foe_, from, turn.steps, Stays::none);
    stands_.add(cells);
    later_.add(cells);
  }

  // He uses his skills from these places: which of them let him go on?
  void strike(const Places& from) {
    for (const int slot : actors_[own_].slots) {
      if (targets::helps(foe_, slot)) {
        const Turn& turn = after(slot, foe_, from.front(), foe_.place());
        if (turn.acts) walk(from, turn);
        continue;
      }
      for (const Actor& other : actors_) {
        const VariableController& target = *other.unit;
        if (&target == &foe_ || !(target.players() || wild(target) || wild(foe_))) continue;
        for (const Vec2 place : wild(target) ? roamed(other) : Places{target.place()}) {
          Area range;
          range.add(inRange(foe_, static_cast<size_t>(slot), place));
          const Places near = range.among(from);
          if (near.empty()) continue;
          const auto way = [place](Vec2 cell) { return stepsBetween(cell, place); };
          const Turn& turn = after(slot, target, *std::ranges::min_element(near, {}, way), place);
          if (turn.acts) walk(turn.thrown < 0 ? near : grid::diamond(place, turn.thrown), turn);
        }
      }
    }
  }
  static Places roamed(const Actor& actor) { return standable(*actor.unit, actor.steps, Stays::none); }
  // What a skill of his leaves him to do: with its target in health, and once others have worn that down.
  const Turn& after(int slot, const VariableController& target, Vec2 from, Vec2 place) {
    const auto [found, isNew] = strikes_.try_emplace({slot, wild(foe_) ? &foe_ : &target});  // all are prey to a beast
    Turn& turn = found->second;
    if (!isNew) return turn;
    tryOut(turn, 0.6, slot, target, from, place, false);
    for (const double luck : {0.6, 0.95, 0.05})
      if (tryOut(turn, luck, slot, target, from, place, true)) break;
    return turn;
  }
  bool tryOut(Turn& turn, double luck, int slot, const VariableController& target, Vec2 from, Vec2 place,
              bool worn) const {
    DryRun dry(luck);
    const Ref<VariableController> who = dry.copyOf(foe_);
    if (&target != &foe_) {
      VariableController& struck = dry.copyOf(target);
      struck.object().setWorldPlace(place);
      oppose(struck, *who);
      for (const Ref<VariableController>& other : findAll<VariableController>())  // whatever is in his way falls first
        if (other.get() != who.get() && other.get() != &struck && onTheWay(other->place(), from, place))
          destroy(other->object());
      struck.BeiDongSkill_Tag.fill(0);  // what it can do against him, it may fail to do
      std::ranges::fill(struck.ZhuangBeiTeXing, 0);
      if (worn) {
        struck._state = {};
        struck.health().HuDun = 0;
      }
      struck.health().CurrentHp = worn ? 1 : struck.health().MaxHp;
    }
    who->object().setWorldPlace(from);
    who->YiDongJuLi = static_cast<int>(distance(from, foe_.place()) / grid::cell);
    who->XingDongCiShu = 2;
    who->IsMove = false;
    dry.blow(foe_, static_cast<size_t>(slot), target);
    dry.settle();
    if (who) turn.add(*who, from, place);
    return who && who->IsFire;
  }

  // Who has his turn before him can better his, or throw him elsewhere.
  void prepare() {
    Area starts;
    starts.add({foe_.place()});
    bool gains = false;
    befall(false, starts.cells, [&](const Places& reached, const Turn& turn) {
      gains = gains || !turn_.acts || turn.steps > turn_.steps || turn.thrown > 0;
      turn_.acts = true;
      turn_.steps = std::max(turn_.steps, turn.steps);
      if (turn.thrown > 0) starts.add(around(reached, turn.thrown));
    });
    if (gains) walk(starts.cells, turn_);
  }
  // Who has it after him can give him another.
  void beHelped(const Places& from) {
    befall(true, from, [&](const Places& reached, const Turn& turn) {
      walk(turn.thrown > 0 ? around(reached, turn.thrown) : reached, turn);
    });
  }
  // What those who have their turn before or after him can do to him on these places: calls `then` with those where it
  // reaches him, and with what he may do once it has.
  template <class Then>
  void befall(bool acted, const Places& places, Then then) {
    const std::span<const Actor> all = actors_;
    for (const Actor& other : acted ? all.subspan(own_ + 1) : all.first(own_)) {
      for (const int slot : other.slots) {
        if (!concerns(*other.unit, slot, acted)) continue;
        const Places reached = other.reached(slot, places);
        if (reached.empty()) continue;
        if (const Turn& turn = afterOther(*other.unit, slot, acted); turn.acts) then(reached, turn);
      }
    }
  }
  // Friends help him, but the charmed strike him; beasts and their foes go for one another, and the player's units strike
  // back.
  bool concerns(const VariableController& other, int slot, bool acted) const {
    if (targets::helps(other, slot)) return !answers(other);
    return !acted && (answers(other) ? slot == 0 : wild(other) || wild(foe_) || other.has(Status::charmed));
  }
  // What a skill of another's leaves him to do, at best.
  const Turn& afterOther(const VariableController& other, int slot, bool acted) {
    const auto [found, isNew] = others_.try_emplace({slot, &other});
    Turn& turn = found->second;
    if (!isNew) return turn;
    const bool struck = !targets::helps(other, slot);
    for (const double luck : {0.6, 0.95}) {
      DryRun dry(luck);
      const Ref<VariableController> who = dry.copyOf(foe_), by = dry.copyOf(other);
      if (struck) {
        turns::change(true);  // he may parry by then
        oppose(*by, *who);
      }
      who->XingDongCiShu = 2;
      who->IsFire = !acted && turn_.acts;
      who->IsMove = !acted && turn_.steps > 0;
      who->Locomoyivity = turn_.steps;
      const auto k = static_cast<size_t>(slot);
      dry.blow(other, k, other.AttackRange[k] == 0 ? other : foe_);
      dry.settle();
      if (who) turn.add(*who, foe_.place(), foe_.place());
      if (!struck || answers(other)) break;
      if (!who || !by || who->fallen()) continue;
      who->IsMove = false;
      dry.blow(foe_, 0, other);  // to strike back may lend him steps
      if (who && who->IsMove) turn.steps = std::max(turn.steps, int{who->Locomoyivity});
    }
    return turn;
  }

  const VariableController& foe_;
  std::vector<Actor> actors_;    // in the order of their turns
  size_t own_ = 0;               // his place among them
  Turn turn_;                    // his next one
  Area marks_, stands_, later_;  // what he can strike; where he can stand by then, in any turn or in a later one
  std::map<std::pair<int, const VariableController*>, Turn> strikes_, others_;
};

}  // namespace

prospects::Threat prospects::threat(const VariableController& foe) { return Ahead(foe).threat(); }
