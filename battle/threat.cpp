// What a foe can strike in his next turn, and in those that he may get on top: by a skill, by felling somebody, or from
// a friend. Everything is tried out in copy, so no rule that gives a unit more to do has to be known here.
#include <algorithm>
#include <cmath>
#include <map>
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
  // Where it begins after an attack from these places.
  Places begins(const Places& from, Vec2 aim) const { return thrown < 0 ? from : grid::diamond(aim, thrown); }
};

// The skills that a unit can use in its next turn.
std::vector<int> ready(const VariableController& unit) {
  std::vector<int> slots;
  for (int slot = 0; slot < 12; ++slot) {
    const auto k = static_cast<size_t>(slot);
    const int mana = unit.health().CurrentMp + unit.MpHuiFuLiang;
    if (unit.SkillTag[k] != 0 && unit.SkillCD[k] <= 1 && unit.SkillConsum[k] <= mana) slots.push_back(slot);
  }
  return slots;
}

// Wild animals fight both sides, and one another.
bool wild(const VariableController& unit) { return unit.ShiFouWeiZhongLiDanWei; }
void oppose(VariableController& unit, const VariableController& other) {
  if (unit.side() == other.side()) unit.changeSide();
}

class Ahead {
 public:
  explicit Ahead(const VariableController& foe) : foe_(foe), slots_(ready(foe)) {
    for (const Ref<VariableController>& unit : findAll<VariableController>())
      if (!unit->fallen()) units_.push_back(unit);
  }

  prospects::Threat threat() {
    prospects::Threat threat;
    threat.line = begin(0.5);
    if (!turn_.acts || turn_.steps == 0) begin(0.95);  // what holds him may be over by then
    size_t known = 0;
    for (const bool again : {false, true}) {  // effects give nobody more than two turns on top
      const Places from = stands_.since(std::exchange(known, stands_.cells.size()));
      if (from.empty()) break;
      if (turn_.acts || again) strike(from);
      beHelped(from, again);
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
    for (const int slot : slots_) {
      if (targets::helps(foe_, slot)) {
        const Turn& turn = after(slot, foe_, from.front(), foe_.place());
        if (turn.acts) walk(from, turn);
        continue;
      }
      for (const Ref<VariableController>& target : units_) {
        if (target.get() == &foe_ || !(target->players() || wild(*target) || wild(foe_))) continue;
        for (const Vec2 place : wild(*target) ? roamed(*target) : Places{target->place()}) {
          Area around;
          around.add(inRange(foe_, static_cast<size_t>(slot), place));
          const Places near = around.among(from);
          if (near.empty()) continue;
          const Turn& turn = after(slot, *target, near.front(), place);
          if (turn.acts) walk(turn.begins(near, place), turn);
        }
      }
    }
  }
  static Places roamed(const VariableController& unit) {
    return standable(unit, unit.ChuShi_Locomoyivity, Stays::none);
  }
  // What a skill of his leaves him to do: with its target as it is now, and once others have worn that down.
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
      if (worn) {
        struck._state = {};
        struck.health().HuDun = 0;
        struck.health().CurrentHp = 1;
      }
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

  // Who has his turn before him can better his, or throw him elsewhere; who has it after him can give him another.
  void beHelped(const Places& from, bool again) {
    bool acted = false;
    for (const Ref<VariableController>& other : units_) {
      if (other.get() == &foe_) {
        acted = true;
      } else if (acted || !again) {
        for (const int slot : ready(*other))
          if (concerns(*other, slot, acted)) beHelped(from, *other, slot, acted);
      }
    }
  }
  // Friends help him, beasts go for him, and the player's units strike back from where they stand.
  bool concerns(const VariableController& other, int slot, bool acted) const {
    const bool answers = other.players() && !wild(other);
    if (targets::helps(other, slot)) return !answers;
    if (acted || !(answers ? slot == 0 : wild(other) || wild(foe_))) return false;
    const int steps = answers ? 0 : int{other.ChuShi_Locomoyivity};
    return stepsBetween(other.place(), foe_.place()) <= steps + other.AttackRange[static_cast<size_t>(slot)];
  }
  void beHelped(const Places& from, const VariableController& other, int slot, bool acted) {
    const Turn& turn = helped(other, slot, acted);
    const bool gains = acted || !turn_.acts || turn.steps > turn_.steps || turn.thrown > 0;
    if (!turn.acts || !gains) return;
    Places stands = acted ? from : Places{foe_.place()};
    const auto k = static_cast<size_t>(slot);
    if (other.AttackRange[k] > 0) {
      Area reached;
      for (const Vec2 cell : roamed(other)) reached.add(inRange(other, k, cell));
      stands = reached.among(stands);
    }
    if (!stands.empty()) walk(turn.begins(stands, foe_.place()), turn);
  }
  // What a skill of another's leaves him to do.
  const Turn& helped(const VariableController& other, int slot, bool acted) {
    const auto k = static_cast<size_t>(slot);
    const auto [found, isNew] = helps_.try_emplace({other.SkillTag[k], acted});
    if (!isNew) return found->second;
    DryRun dry(0.6);
    const Ref<VariableController> who = dry.copyOf(foe_);
    if (!targets::helps(other, slot)) {
      turns::change(true);  // he may parry by then
      oppose(dry.copyOf(other), *who);
    }
    who->XingDongCiShu = 2;
    who->IsFire = !acted && turn_.acts;
    who->IsMove = !acted && turn_.steps > 0;
    who->Locomoyivity = turn_.steps;
    dry.blow(other, k, other.AttackRange[k] == 0 ? other : foe_);
    dry.settle();
    if (who) found->second.add(*who, foe_.place(), foe_.place());
    return found->second;
  }

  const VariableController& foe_;
  std::vector<int> slots_;
  Units units_;
  Turn turn_;                    // his next one
  Area marks_, stands_, later_;  // what he can strike; where he can stand by then, in any turn or in a later one
  std::map<std::pair<int, const VariableController*>, Turn> strikes_;
  std::map<std::pair<int, bool>, Turn> helps_;
};

}  // namespace

prospects::Threat prospects::threat(const VariableController& foe) { return Ahead(foe).threat(); }
