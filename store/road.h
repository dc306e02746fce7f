// A road on a map.
#pragma once

#include "platform/geometry.h"

class Canvas;

// Stones along a slight bend, from one place to another in pixels.
void drawRoad(Canvas& canvas, Vec2 from, Vec2 to, float size, float unit, Color color, float opacity);
