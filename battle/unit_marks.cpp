#include "battle/unit_marks.h"

#include "combat/field/layers.h"
#include "combat/unit/variable_controller.h"
#include "platform/game.h"
#include "store/battle.h"

void Trail::onFrame() {
  constexpr float step = 45;
  const Vec2 here = object().worldPlace();
  if (distance(here, last_) < step) return;
  last_ = here;
  if (mark) createAt(mark, here)->order = layers::standing(here);
}

void markUnit(Object& object, std::string_view voice, bool flies) {
  Game& game = Game::current();
  const Ref<Object> marks = game.scenes.findTemplate("unit-marks");
  if (!marks) return;
  VariableController& unit = *object.get<VariableController>();
  PlayerHealth& body = unit.health();
  const bool sea = battle::atSea();

  body.DamageSpecial = {marks->child("spark-0"), marks->child("spark-1")};
  const auto under = [&](std::string_view name) {
    Object& mark = object.addChild(marks->child(name)->clone());
    mark.hide();
    body.ZhenWangXuePo.emplace_back(mark);
  };
  if (sea) {
    under("ripples");
  } else if (voice == "building" || voice == "machine" || voice == "thing") {
    under("rubble");
  } else if (voice == "slime") {
    under("slime");
  } else {
    under("blood-0");
    under("blood-1");
  }

  if (!flies) {
    Object& trail = object.addChild(std::make_unique<Object>("trail"));
    trail.add<Trail>().mark = marks->child(sea ? "wake" : "dust");
    trail.hide();
    unit.YiDongHuiChen = trail;
  }

  Object& badge = object.child("signs")->addChild(std::make_unique<Object>("weapon"));
  badge.size = {22, 22};
  badge.place = {-39, -40};
  unit.WuQiTuBiao = badge.add<Image>();
  // In the order in which a unit looks its weapon up.
  for (const char* icon :
       {"sword", "spear", "axe", "saber", "staff", "bow", "book", "greatshield", "gun", "claw", "cannon"})
    unit.WuQiTuBiaoKu.push_back(game.pictures.find("paint:item/" + std::string(icon)));
}

COMPONENT(Trail, mark)
