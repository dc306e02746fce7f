// What is drawn around a unit's figure, so that a glance tells whose it is, how it fares and whether it can still act.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "platform/animation.h"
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
};

// The battle's camera: follows its anchor, but does not look past the field's edges.
class FieldCamera : public Component {
 public:
  Ref<Object> anchor;
  std::vector<Ref<Object>> controls;  // that lie over the field as long as nobody is chosen
  void onFrame() override;
  // Shows both armies whole and clear of every control where the screen is wide enough, and this place in any case.
  void survey(Vec2 place);
  // Moves the anchor so that the player sees what lies that way.
  static void pan(Object& anchor, Vec2 way);
  // Puts a place in the middle of what the bars above and below leave free.
  static void centre(Object& anchor, Vec2 place);
  // Goes there, unless it is well in sight: the next press shall not miss because the ground has moved.
  static void lookAt(Object& anchor, Vec2 place);
  // Lifts the view when a cell is below the screen, or under panels that cover such a part of it along the lower edge.
  static void uncover(Object& anchor, Vec2 cell, float covered);
};

// The small map: where everybody is, and what part of the field is seen.
class BattleMap : public Component {
 public:
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;
};

// Gives a new template its figure, its signs, its voices and its steps, by what its record is.
void dressUnit(Object& unit, std::string_view tag, int roster);
