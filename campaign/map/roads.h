// The roads of the map that is shown: those over which the player can strike shine, and an enemy's march is red.
#pragma once

#include "platform/controls.h"

class CampaignRoads : public Component {
 public:
  void onDraw(Canvas& canvas, const Spot& spot, float opacity) override;
};
