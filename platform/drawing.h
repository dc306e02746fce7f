// The order in which objects lie on the screen: the same for drawing and for presses.
#pragma once

#include <climits>
#include <vector>

#include "platform/camera.h"
#include "platform/canvas.h"
#include "platform/object.h"

// What lies above what: the field below all panels, and each panel with all that stands on it above the one before.
struct Level {
  int panelOrder = INT_MIN;
  int panel = 0;  // 0 for the field
  int order = 0;
  friend auto operator<=>(const Level&, const Level&) = default;
};

struct Drawn {
  Object* object;
  Vec2 middle;      // in the world
  Vec2 scale;       // world units for a unit of its own
  float turn;       // against the clock
  float opacity;
  Level level;
  int window;  // the scroll view that shows it: index in the list, or -1
};

// All active objects from the lowest to the topmost.
void listDrawn(const Object& root, std::vector<Drawn>& list);
Spot spotOf(const Drawn& drawn, const View& view);
// Whether a place in the world lies in the object's box (and in the window that shows it).
bool covers(const std::vector<Drawn>& list, const Drawn& drawn, Vec2 world);
// All that is to be seen, on an empty canvas: the field, then the panels.
void drawWorld(Canvas& canvas);
