#include "campaign/shops/house_music.h"

#include <algorithm>

#include "campaign/run/sui_ji_fu_ben.h"
#include "hub/scene_b.h"

void HouseMusic::onFrame() {
  const auto house = std::ranges::find_if(houses, [](const Ref<Object>& panel) { return panel && panel->active(); });
  const size_t open = house == houses.end() ? std::string::npos : static_cast<size_t>(house - houses.begin());
  if (open == open_) return;
  open_ = open;
  const Ref<SuiJiFuBen> campaign = sibling<SuiJiFuBen>();
  campaign->music(open == std::string::npos);
  if (open < songs.size()) campaign->_sceneB->BoFangBeiJingYinYue(songs[open]);
}

COMPONENT(HouseMusic, houses, songs)
