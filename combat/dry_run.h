// The battle in copy, as the player sees it, to see there what would happen. While one exists, units, searches, the
// save and chance are its own, and nothing of it remains. Every rule has its say as in earnest, so no rule has to know
// of it:
//   DryRun dry;
//   const int damage = dry.blow(archer, 0, foe);
#pragma once

#include "combat/unit/variable_controller.h"
#include "platform/aside.h"
#include "store/trial.h"

class DryRun {
 public:
  // Chance is taken out: every draw lies at the same part of what it could be. In the middle, the likelier of two
  // things happens.
  explicit DryRun(double luck = 0.5);

  VariableController& copyOf(const VariableController& unit) const;
  // What an attack of a unit takes from a foe at whom it is aimed, until its last shot has landed: without critical
  // hits, unless they are certain, and before anybody strikes back.
  int blow(const VariableController& unit, size_t slot, const VariableController& foe);
  // Whether one at this cell hurts anybody but friends: there, on its way or in its blast.
  bool strikes(const VariableController& unit, size_t slot, Vec2 cell);

 private:
  void strike(VariableController& who, size_t slot, const Object& target);

  // It shows nobody anything.
  class Stage : public Battlefield {
   public:
    explicit Stage(const BattleState& now);
    void showNumber(VariableController& unit, int number, int kind, bool critical) override;
    void showRestored(VariableController& unit, int number, int kind) override;
    const VariableController* watched = nullptr;  // none: all foes
    int damage = 0, healed = 0;                   // what was told over it
  };

  const BattleState& real_;
  const std::vector<Ref<Object>> originals_;
  const Trial trial_;
  Aside aside_;
  Stage field_;
};
