#include "store/road.h"

#include <algorithm>

#include "platform/canvas.h"
#include "platform/game.h"

void drawRoad(Canvas& canvas, Vec2 from, Vec2 to, float size, float unit, Color color, float opacity) {
  const Picture stone = Game::current().pictures.find("paint:item/map-stone " + color.hex());
  const Vec2 way = to - from;
  const float bend = way.x * way.y > 0 ? 0.07f : -0.07f;
  const Vec2 handle = (from + to) / 2 + Vec2{-way.y, way.x} * bend;
  const int stones = std::max(2, static_cast<int>(way.length() / (size * 1.7f * unit)));
  for (int i = 0; i < stones; ++i) {
    const float t = (static_cast<float>(i) + 0.5f) / static_cast<float>(stones), s = 1 - t;
    const Vec2 at = from * (s * s) + handle * (2 * s * t) + to * (t * t);
    canvas.picture(stone, {at, Vec2{size, size} * unit}, Color().faded(opacity));
  }
}
