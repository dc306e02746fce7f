// What of the world is seen.
#pragma once

#include <algorithm>

#include "platform/component.h"

class Camera : public Component {
 public:
  float size = 5.4f;  // half the height of what it sees, in world units
};

// Pages and fields are made for screens of 16:9 and wider. A narrower one shows them smaller, with more room above and
// below: all sizes follow the height, in pixels, that 16:9 would have on it.
constexpr float pageHeight(Vec2 screen) { return std::min(screen.y, screen.x * 9 / 16); }

// The mapping between the world and the screen's pixels.
struct View {
  Vec2 middle;  // place in the world
  Vec2 screenSize;
  float scale = 1;  // pixels for a world unit

  // From the middle to the edges of what is seen, in the world.
  Vec2 half() const { return screenSize / scale / 2; }
  Vec2 toScreen(Vec2 world) const { return screenSize / 2 + (world - middle) * Vec2{scale, -scale}; }
  Vec2 toWorld(Vec2 screen) const { return middle + (screen - screenSize / 2) * Vec2{1, -1} / scale; }
};
