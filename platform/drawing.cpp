#include "platform/drawing.h"

#include <algorithm>
#include <cmath>

#include "platform/controls.h"
#include "platform/game.h"
#include "platform/numbers.h"

namespace {

void list(const Object& object, const Drawn& above, std::vector<Drawn>& out) {
  if (!object.active()) return;
  const Pose& pose = object.pose;
  Drawn own{const_cast<Object*>(&object), {}, above.scale * object.scale * pose.scale,
            above.turn + object.turn + pose.turn, above.opacity * object.opacity * pose.opacity,
            above.order + object.order, above.window};
  own.middle = above.middle + turned((object.place + pose.shift) * above.scale, above.turn);
  if (own.opacity <= 0) return;
  out.push_back(own);
  if (object.get<ScrollView>()) own.window = static_cast<int>(out.size()) - 1;
  for (const auto& child : object.children()) list(*child, own, out);
}

}  // namespace

void listDrawn(const Object& root, std::vector<Drawn>& out) {
  out.clear();
  list(root, {nullptr, {}, {1, 1}, 0, 1, 0, -1}, out);
  // Places in the list name each other (the window of a scroll view), so sort an order beside it.
  std::vector<int> order(out.size());
  for (size_t i = 0; i < order.size(); ++i) order[i] = static_cast<int>(i);
  std::ranges::stable_sort(order, {}, [&](int i) { return out[static_cast<size_t>(i)].order; });
  std::vector<int> placeOf(out.size());
  std::vector<Drawn> sorted;
  sorted.reserve(out.size());
  for (size_t i = 0; i < order.size(); ++i) {
    placeOf[static_cast<size_t>(order[i])] = static_cast<int>(i);
    sorted.push_back(out[static_cast<size_t>(order[i])]);
  }
  for (Drawn& drawn : sorted) {
    if (drawn.window >= 0) drawn.window = placeOf[static_cast<size_t>(drawn.window)];
  }
  out = std::move(sorted);
}

Spot spotOf(const Drawn& drawn, const View& view) {
  const Vec2 size = drawn.object->size * drawn.scale * view.scale;
  return {view.toScreen(drawn.middle), {std::abs(size.x), std::abs(size.y)}, -drawn.turn,
          drawn.object->mirrored != (size.x < 0)};
}

bool covers(const std::vector<Drawn>& list, const Drawn& drawn, Vec2 world) {
  const Vec2 local = turned(world - drawn.middle, -drawn.turn);
  const Vec2 half = drawn.object->size * drawn.scale / 2;
  if (std::abs(local.x) > std::abs(half.x) || std::abs(local.y) > std::abs(half.y)) return false;
  return drawn.window < 0 || covers(list, list[static_cast<size_t>(drawn.window)], world);
}

namespace {

bool onPanel(const Object& object) {
  for (const Object* at = &object; at; at = at->parent()) {
    if (at->get<Panel>()) return true;
  }
  return false;
}

void drawList(Canvas& canvas, const std::vector<Drawn>& list, const View& view, const Camera* camera, bool panels) {
  int window = -1;
  for (const Drawn& drawn : list) {
    if (camera) {
      const int layer = drawn.object->layer;
      if (camera->only != 0 && layer != camera->only) continue;
      if (std::ranges::find(camera->without, layer) != camera->without.end()) continue;
    }
    if (!panels && onPanel(*drawn.object)) continue;
    if (std::ranges::none_of(drawn.object->components(), [](const auto& c) { return c->type().draws; })) continue;
    if (drawn.window != window) {
      window = drawn.window;
      const Spot box = window < 0 ? Spot() : spotOf(list[static_cast<size_t>(window)], view);
      canvas.clip(window < 0 ? nullptr : &box);
    }
    const Spot spot = spotOf(drawn, view);
    const float reach = (spot.size.x + spot.size.y) / 2 + 40;
    if (std::abs(spot.middle.x - view.screenMiddle.x) > view.screenSize.x / 2 + reach ||
        std::abs(spot.middle.y - view.screenMiddle.y) > view.screenSize.y / 2 + reach) {
      continue;
    }
    for (const auto& component : drawn.object->components()) {
      if (component->type().draws && component->enabled) component->onDraw(canvas, spot, drawn.opacity);
    }
  }
  if (window >= 0) canvas.clip(nullptr);
}

}  // namespace

void drawWorld(Canvas& canvas) {
  Game& game = Game::current();
  static std::vector<Drawn> list;  // kept between frames for its memory
  listDrawn(game.world.root(), list);
  const Ref<Camera> main = game.camera();
  drawList(canvas, list, game.view(), main.get(), true);

  // Further cameras, such as a small map: they see the world without the panels.
  for (const Component* component : game.world.ofType(typeOf<Camera>())) {
    const auto& camera = static_cast<const Camera&>(*component);
    if (&camera == main.get() || !camera.enabled || !camera.object().active() || camera.view.size() != 4) continue;
    View view;
    view.middle = camera.object().worldPlace();
    view.screenSize = Vec2{camera.view[2], camera.view[3]} * game.screen;
    view.screenMiddle = Vec2{camera.view[0], camera.view[1]} * game.screen + view.screenSize / 2;
    view.scale = view.screenSize.y / (2 * camera.size);
    const Spot box{view.screenMiddle, view.screenSize};
    canvas.clip(&box);
    canvas.fill(box, game.theme.color("night"));
    drawList(canvas, list, view, &camera, false);
    canvas.clip(nullptr);
  }

  for (const OverlayLabel& label : game.overlay.labels()) {
    TextLook look;
    look.size = label.letters;
    look.color = label.color;
    look.wrap = false;
    canvas.text(label.text, look, {label.corner + label.size / 2, label.size}, 1);
  }
}

COMPONENT(Camera, size, view, only, without, enabled)
