// The shop of a dungeon: what it has, and what the party owns of it.
#pragma once

#include <string>

#include "platform/controls.h"

class DiLaoShangDian : public Component {
 public:
  void ShengChengShangPin(const std::string& shangdianTag);  // "道具店" or "装备店"
};
