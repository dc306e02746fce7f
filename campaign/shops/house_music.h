// Some houses of a stronghold have songs of their own. The map's rests meanwhile, and goes on afterwards.
#pragma once

#include <string>
#include <vector>

#include "platform/object.h"

// Beside the campaign's music; it doesn't matter who opens or closes a house, and how.
class HouseMusic : public Component {
 public:
  std::vector<Ref<Object>> houses;
  std::vector<std::string> songs;  // by the names that the town's music knows
  void onFrame() override;

 private:
  size_t open_ = std::string::npos;  // whose song is heard
};
