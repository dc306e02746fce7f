// The named effects of skills: what a skill does besides its damage. A row holds all of it, each part for its moment.
//
// A row file lists some of them; nothing else has to be told:
//   const Effects damageRows({
//       {"击退突刺", [](Cast& on) { pushAway(on); }},
//       {.name = "地狱之门", .ends = [](auto& own) { own.IsFire = true; }},
//   });
#pragma once

#include <initializer_list>
#include <string_view>

#include "combat/grid.h"
#include "combat/skill/skill_animation.h"
#include "combat/verbs.h"

// One use of an effect: the skill's object, who cast it, whom it touched, and the layers and chance that the skill
// names.
struct Cast {
  SkillAnimation& shot;
  VariableController& caster;
  VariableController& target;
  int layers;
  int chance;
  bool critical = false;  // as it aims, which may still change that
};

struct Effect {
  std::string_view name = {};
  void (*strikes)(Cast& on) = nullptr;  // after each hit or help; most have only this
  void (*aims)(Cast& on) = nullptr;     // before the damage of a hit is worked out
  void (*wounds)(VariableController& own, PlayerHealth& struck) = nullptr;  // as it is taken, also when it kills
  void (*starts)(SkillAnimation& shot, VariableController& own) = nullptr;  // as a charge or a leap begins
  void (*ends)(VariableController& own) = nullptr;                          // as its object goes
};

class Effects {
 public:
  explicit Effects(std::initializer_list<Effect> rows);
  // An empty one for a name that no row has.
  static const Effect& find(std::string_view name);
};

namespace effects {

// Damage on top of the hit's own.
inline void extra(Cast& on, float amount) { on.shot.FuJiaShangHai(on.target, whole(amount)); }

inline int& cooldown(Cast& on) { return on.caster.SkillCD[on.caster.CurrenSkill]; }

inline void pushAway(Cast& on) { grid::put(on.target, grid::behind(on.target, on.caster.place())); }
// The caster comes to the near side of its target, or to the target itself.
void leap(Cast& on);
inline void join(Cast& on) { grid::put(on.caster, on.target.place()); }

// The units of the caster's side and of the other one, as they were counted last.
inline const Units& own(const Cast& on) { return battlefield().healths(on.shot.P == 1); }
inline const Units& opposing(const Cast& on) { return battlefield().healths(on.shot.P != 1); }

// Adds to a shield that is still below a limit.
bool guard(VariableController& unit, int points, int limit);

}  // namespace effects
