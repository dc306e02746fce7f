#include "campaign/map/roads.h"

#include <algorithm>
#include <cmath>

#include "campaign/chapters/attacks.h"
#include "campaign/run/node.h"
#include "campaign/run/run.h"
#include "platform/game.h"
#include "platform/object.h"

namespace {

// Short dashes along a slight bend, from one place to another in pixels.
void draw(Canvas& canvas, Vec2 from, Vec2 to, float unit, float wide, Color color) {
  const Vec2 way = to - from;
  const float length = way.length(), bend = way.x * way.y > 0 ? 0.07f : -0.07f;
  const Vec2 handle = (from + to) / 2 + Vec2{-way.y, way.x} * bend;
  const int dashes = std::max(2, static_cast<int>(length / (26 * unit)));
  for (int i = 0; i < dashes; ++i) {
    const float t = (static_cast<float>(i) + 0.5f) / static_cast<float>(dashes), s = 1 - t;
    const Vec2 at = from * (s * s) + handle * (2 * s * t) + to * (t * t);
    const Vec2 along = (handle - from) * s + (to - handle) * t;
    const float turn = std::atan2(along.y, along.x) * 57.29578f;
    const Vec2 dash{17 * unit, wide * unit};
    canvas.fill({at + Vec2{0, 2 * unit}, dash, turn}, Color{40, 24, 20, static_cast<uint8_t>(color.a / 2)});
    canvas.fill({at, dash, turn}, color);
  }
}

}  // namespace

void CampaignRoads::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  const Theme& theme = Game::current().theme;
  const float unit = spot.size.y / object().size.y;
  const auto& country = chapters::country(run::chapter());
  const auto placeOf = [&](int node) {
    const auto found = std::ranges::find(country, node, &chapters::Spot::node);
    const Vec2 place = found == country.end() ? Vec2() : found->place;
    return spot.middle + Vec2{place.x, -place.y} * unit;
  };
  for (const chapters::Spot& from : country) {
    for (const int neighbour : from.roads) {
      if (neighbour < from.node) continue;  // each road once
      const bool here = run::Node(from.node).ours(), there = run::Node(neighbour).ours();
      const Color color = theme.color(here != there ? "road-front" : here ? "road-ours" : "road-far");
      draw(canvas, placeOf(from.node), placeOf(neighbour), unit, here != there ? 9 : 7, color.faded(opacity));
    }
  }
  for (const int enemy : {0, 1}) {
    if (const auto march = attacks::coming(enemy)) {
      draw(canvas, placeOf(march->from), placeOf(march->target), unit, 14, theme.color("cinnabar").faded(opacity));
    }
  }
}

COMPONENT(CampaignRoads)
