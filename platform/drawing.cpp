#include "platform/drawing.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "platform/controls.h"
#include "platform/game.h"
#include "platform/guard.h"

namespace {

void list(const Object& object, const Drawn& above, Vec2 origin, int& panels, std::vector<Drawn>& out) {
  if (!object.active()) return;
  const Pose& pose = object.pose;
  Drawn own = above;
  own.opacity *= object.opacity * pose.opacity;
  if (own.opacity <= 0) return;
  own.object = const_cast<Object*>(&object);
  own.middle += turned((object.place + pose.shift + origin) * above.scale, above.turn);
  own.scale = above.scale * object.scale * pose.scale;
  const bool reversed = above.scale.x * above.scale.y < 0;  // as in a mirror
  own.turn += reversed ? -(object.turn + pose.turn) : object.turn + pose.turn;
  own.level.order += object.order;
  if (object.component(typeOf<Panel>())) own.level = {object.order, ++panels, 0};
  out.push_back(own);
  if (object.component(typeOf<ScrollView>())) own.window = static_cast<int>(out.size()) - 1;
  for (const auto& child : object.children()) list(*child, own, object.origin, panels, out);
}

}  // namespace

void listDrawn(const Object& root, std::vector<Drawn>& out) {
  out.clear();
  int panels = 0;
  list(root, {nullptr, {}, {1, 1}, 0, 1, {}, -1}, {}, panels, out);
  if (std::ranges::is_sorted(out, {}, &Drawn::level)) return;
  // Places in the list name each other (the window of a scroll view), so sort an order beside it.
  std::vector<size_t> order(out.size());
  std::iota(order.begin(), order.end(), size_t{0});
  std::ranges::stable_sort(order, {}, [&](size_t i) { return out[i].level; });
  std::vector<int> placeOf(out.size());
  std::vector<Drawn> sorted;
  sorted.reserve(out.size());
  for (const size_t i : order) {
    placeOf[i] = static_cast<int>(sorted.size());
    sorted.push_back(out[i]);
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

Spot common(const Spot& a, const Spot& b) {
  const auto edge = [](const Spot& spot, float side) { return spot.middle + spot.size * (side / 2); };
  const Vec2 first{std::max(edge(a, -1).x, edge(b, -1).x), std::max(edge(a, -1).y, edge(b, -1).y)};
  const Vec2 last{std::min(edge(a, 1).x, edge(b, 1).x), std::min(edge(a, 1).y, edge(b, 1).y)};
  return {(first + last) / 2, {std::max(0.0f, last.x - first.x), std::max(0.0f, last.y - first.y)}};
}

// Draws the field or the panels.
void drawList(Canvas& canvas, const std::vector<Drawn>& list, const View& view, bool panels) {
  const Spot all{view.screenSize / 2, view.screenSize};
  int window = -1;
  canvas.clip(&all);
  for (const Drawn& drawn : list) {
    if (panels != (drawn.level.panel != 0)) continue;
    const auto& components = drawn.object->components();
    if (std::ranges::none_of(components, [](const auto& component) { return component->type().draws; })) continue;
    const Spot spot = spotOf(drawn, view);
    const float reach = (spot.size.x + spot.size.y) / 2 + 40;
    if (std::abs(spot.middle.x - all.middle.x) > all.middle.x + reach ||
        std::abs(spot.middle.y - all.middle.y) > all.middle.y + reach) {
      continue;
    }
    if (drawn.window != window) {
      window = drawn.window;
      Spot seen = all;
      for (int at = window; at >= 0; at = list[static_cast<size_t>(at)].window) {
        seen = common(seen, spotOf(list[static_cast<size_t>(at)], view));
      }
      canvas.clip(&seen);
    }
    for (const auto& component : components) {
      if (!component->type().draws || !component->enabled) continue;
      guarded(component->type().name, "onDraw", [&] { component->onDraw(canvas, spot, drawn.opacity); });
    }
  }
  canvas.clip(nullptr);
}

}  // namespace

void drawWorld(Canvas& canvas) {
  Game& game = Game::current();
  canvas.clear(game.theme.color("night"));
  static std::vector<Drawn> list;  // kept between frames for its memory
  listDrawn(game.world.root(), list);
  drawList(canvas, list, game.view(), false);
  for (const OverlayLabel& label : game.overlay.labels()) {
    TextLook look;
    look.size = label.letters;
    look.color = label.color;
    look.outline = Color{0, 0, 0, 220}.faded(static_cast<float>(label.color.a) / 255);
    look.wrap = false;
    canvas.text(label.text, look, {label.corner + label.size / 2, label.size}, 1);
  }
  drawList(canvas, list, game.view(), true);
}

COMPONENT(Camera, size, enabled)
