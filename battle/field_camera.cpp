#include "battle/field_camera.h"

#include <algorithm>
#include <cmath>

#include "combat/unit/variable_controller.h"
#include "platform/game.h"

namespace {

struct Box {
  Vec2 low, high;
  bool meets(const Box& other) const {
    return low.x < other.high.x && high.x > other.low.x && low.y < other.high.y && high.y > other.low.y;
  }
  bool holds(const Box& other) const {
    return low.x <= other.low.x && low.y <= other.low.y && high.x >= other.high.x && high.y >= other.high.y;
  }
  Vec2 nearest(Vec2 place) const {
    return {std::clamp(place.x, low.x, high.x), std::clamp(place.y, low.y, high.y)};
  }
};

// Where the middle of the view may be: over the field's edges, and so far beyond them.
Box reachOfView(float left, float right, float below, float above) {
  const Battlefield& field = battlefield();
  const Vec2 half = Game::current().view().half();
  Vec2 low{half.x - 50 - left, half.y - 50 - below};
  Vec2 high{static_cast<float>(field.mapW) * 100 - 50 - half.x + right,
            static_cast<float>(field.mapH) * 100 - 50 - half.y + above};
  if (low.x > high.x) low.x = high.x = (low.x + high.x) / 2;
  if (low.y > high.y) low.y = high.y = (low.y + high.y) / 2;
  return {low, high};
}

constexpr float step = 25;  // between the views that a survey compares

// The bars above and below and the small map cover a part of the view, so it may go on there. To the left it goes one
// step further, so that a survey also tries the field's very edge: from there, nineteen cells just fit into 16:9.
Box reachOfView() {
  const Vec2 half = Game::current().view().half();
  return reachOfView(step, half.y * 0.5f, half.y * 0.5f, half.y * 0.57f);
}

// The middle of what is seen when the anchor stands there.
Vec2 viewFrom(Vec2 anchor) { return reachOfView().nearest(anchor); }

// Measured from the middle of the view.
Box boxOf(const Object& control, const View& view) {
  const Vec2 half = control.size / 2;
  return {control.toWorld(half * -1) - view.middle, control.toWorld(half) - view.middle};
}

}  // namespace

// Along one axis. The view stops before its anchor does, so a way back begins at what is seen.
static float panned(float anchor, float seen, float way, float low, float high) {
  const bool back = (seen - anchor) * way > 0;
  return std::clamp((back ? seen : anchor) + way, low, high);
}

void FieldCamera::pan(Object& anchor, Vec2 way) {
  const Vec2 from = anchor.worldPlace(), view = viewFrom(from);
  anchor.stopMoving();
  anchor.setWorldPlace({panned(from.x, view.x, way.x, 0, 1800), panned(from.y, view.y, way.y, 100, 1300)});
}

void FieldCamera::centre(Object& anchor, Vec2 place) {
  const View view = Game::current().view();
  anchor.moveIn(1, place - Vec2{0, view.screenSize.y / view.scale * 0.08f});
}

void FieldCamera::survey(Vec2 place) {
  const View view = Game::current().view();
  // Measured from the middle of the view.
  const Box seen{view.half() * -1, view.half()};
  std::vector<Box> covered;
  for (const Ref<Object>& control : controls)
    if (control->shown()) covered.push_back(boxOf(*control, view));  // not all battles have a weather
  struct Body {
    Vec2 place;
    float counts;
  };
  std::vector<Body> units;
  for (const Ref<VariableController>& unit : findAll<VariableController>())
    if (unit->side() != "SceneObject" && !unit->fallen() && (unit->players() || !unit->Roal || unit->Roal->shown()))
      units.push_back({unit->place(), unit->built() ? 0.5f : 1.0f});  // a tower stands where it stood
  const auto hidden = [&](Vec2 unit) {
    const Box body{unit - Vec2{45, 50}, unit + Vec2{45, 60}};  // a head is a little higher than its cell
    return !seen.holds(body) || std::ranges::any_of(covered, [&](const Box& control) { return control.meets(body); });
  };
  // How many of them; more than `most` is not counted to the end.
  const auto hides = [&](Vec2 middle, float most) {
    float sum = hidden(place - middle) ? 1000.0f : 0.0f;
    for (size_t k = 0; k < units.size() && sum < most; ++k) sum += hidden(units[k].place - middle) ? units[k].counts : 0;
    return sum;
  };
  const Vec2 now = viewFrom(anchor->worldPlace()), near = reachOfView(0, 0, 0, 0).nearest(place);
  const auto [low, high] = reachOfView();
  // Whoever can't be seen now is counted first: most other views hide him, too.
  std::partition(units.begin(), units.end(),  // Clang 14 can't compile the one in std::ranges
                 [&](const Body& unit) { return hidden(unit.place - now); });
  Vec2 best = now;
  float least = hides(now, 1e9f);
  for (Vec2 middle = low; middle.x <= high.x && least > 0; middle.x += step) {
    for (middle.y = low.y; middle.y <= high.y; middle.y += step) {
      const float found = distance(middle, near) / 10000 + hides(middle, least);
      if (found >= least) continue;
      least = found;
      best = middle;
    }
  }
  if (best != now) anchor->moveIn(1, best);
}

void FieldCamera::lookAt(Object& anchor, Vec2 place) {
  const Vec2 half = Game::current().view().half(), now = viewFrom(anchor.worldPlace()), way = place - now;
  // Above the bar that tells who it is.
  const Vec2 well{std::clamp(way.x, half.x * -0.8f, half.x * 0.8f), std::clamp(way.y, half.y * -0.55f, half.y * 0.75f)};
  const bool inSight = std::abs(way.x) <= half.x - 50 && way.y >= 50 - half.y && way.y <= half.y * 0.75f;
  if (!inSight) anchor.moveIn(0.5f, now + way - well);
}

void FieldCamera::uncover(const std::vector<Vec2>& cells) {
  const View view = Game::current().view();
  const Vec2 now = viewFrom(anchor->worldPlace()), half = view.half();
  std::vector<Box> covered;
  for (const Ref<Object>& control : whileAiming)
    if (control->active()) covered.push_back(boxOf(*control, view));
  const auto hidden = [&](Vec2 middle) {
    const float part = middle == now ? 20 : 50;  // a bit of a cell is enough to press it
    return std::ranges::count_if(cells, [&](Vec2 cell) {
      const Vec2 at = cell - middle;
      const Box box{at - Vec2{part, part}, at + Vec2{part, part}};
      return std::abs(at.y) > half.y - part ||
             std::ranges::any_of(covered, [&](const Box& control) { return control.meets(box); });
    });
  };
  Vec2 best = now;
  auto least = hidden(now);
  for (float way = step; way <= half.y && least > 0; way += step) {
    const Vec2 middle = viewFrom(now - Vec2{0, way});
    const auto found = hidden(middle);
    if (found >= least) continue;
    least = found;
    best = middle;
  }
  if (best != now) anchor->moveIn(0.2f, best);
}

void FieldCamera::onFrame() {
  if (!anchor) return;
  // What the player touches stays under his finger.
  if (Game::current().input.pressed() && battlefield().DangQianXingDongFang) {
    anchor->stopMoving();
    anchor->setWorldPlace(object().worldPlace());
  }
  object().setWorldPlace(viewFrom(anchor->worldPlace()));
}

COMPONENT(FieldCamera, anchor, controls, whileAiming)
