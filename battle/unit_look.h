// What is drawn around a unit's figure, so that a glance tells whose it is, how it fares and whether it can still act.
#pragma once

#include <optional>
#include <string_view>

#include "platform/animation.h"
#include "platform/clockwork.h"
#include "platform/component.h"

class HPYinYing;
class VariableController;

// Under the figure: a ring in the colour of its side, which shines while the unit can still do something. It also finds
// the unit's place among the layers of the field, and that of its signs.
class UnitGround : public Component {
 public:
  void onFrame() override;
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;

 private:
  std::optional<Vec2> place_;  // that it last knew
  bool fallen_ = false;
};

// Over the figure: health, shield and mana, what it can still do, its rank and its statuses.
class UnitSigns : public Component {
 public:
  Ref<VariableController> unit;
  Ref<HPYinYing> shadow;  // of the health bar
  void onFrame() override;
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;

 private:
  Tick busy_ = 0;  // when it last had something to do
};

// The small map: where everybody is, and what part of the field is seen.
class BattleMap : public Component {
 public:
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;
};

// Gives a new template its figure, its signs, its voices and its steps, by what its record is.
void dressUnit(Object& unit, std::string_view tag);
