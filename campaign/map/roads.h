// The roads of the map that is shown: those over which the player can strike shine, and an enemy's march is red.
#pragma once

#include "platform/controls.h"

// Stones along a slight bend, from one place to another in pixels.
void drawRoad(Canvas& canvas, Vec2 from, Vec2 to, float size, float unit, Color color, float opacity);

class CampaignRoads : public Component {
 public:
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;
};
