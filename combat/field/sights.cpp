#include "combat/field/sights.h"

#include <cmath>
#include <numbers>

#include "platform/game.h"

namespace sights {

Ref<Object> find(std::string_view look, std::string_view part) {
  if (look.empty()) return {};
  const Ref<Object> all = Game::current().scenes.findTemplate("skill-looks");
  const Ref<Object> found = all ? all->child(look) : Ref<Object>();
  return found ? found->child(part) : Ref<Object>();
}

void show(const Ref<Object>& sight, Vec2 place, Vec2 way) {
  if (sight) point(createAt(sight, place), sight->tag() == "aimed" ? way : Vec2{way.x, 0});
}

// To the left it is mirrored: turned round, a flame would burn downwards.
void point(const Ref<Object>& sight, Vec2 way) {
  if (!sight || way == Vec2()) return;
  const float above = sight->parent() ? sight->parent()->worldTurn() : 0;
  const float side = way.x < 0 ? -1 : 1;
  sight->scale.x = side * std::abs(sight->scale.x);
  sight->turn = std::atan2(side * way.y, side * way.x) * 180 / std::numbers::pi_v<float> - above;
}

void wear(const Ref<Object>& sight, Object& object) {
  if (sight) object.addChild(sight->clone());
}

}  // namespace sights
