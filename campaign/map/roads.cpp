#include "campaign/map/roads.h"

#include <algorithm>
#include <vector>

#include "campaign/chapters/attacks.h"
#include "campaign/run/node_controller.h"
#include "platform/game.h"
#include "platform/object.h"
#include "store/battle_kind.h"
#include "store/road.h"
#include "store/run.h"

void CampaignRoads::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  const Theme& theme = Game::current().theme;
  const float unit = spot.size.y / object().size.y;
  const auto& country = chapters::country(run::chapter());
  const auto placeOf = [&](int node) {
    const auto found = std::ranges::find(country, node, &chapters::Spot::node);
    const Vec2 place = found == country.end() ? Vec2() : found->place;
    return spot.middle + Vec2{place.x, -place.y} * unit;
  };
  // No road leads to a place that nobody has found yet.
  std::vector<int> hidden;
  for (const Ref<NodeController>& node : findAll<NodeController>())
    if (!node->object().shown()) hidden.push_back(node->NodeTag);
  const auto found = [&hidden](int node) { return std::ranges::find(hidden, node) == hidden.end(); };
  for (const chapters::Spot& from : country) {
    for (const int neighbour : from.roads) {
      if (neighbour < from.node || !found(from.node) || !found(neighbour)) continue;  // each road once
      const bool here = run::Node(from.node).ours(), there = run::Node(neighbour).ours();
      const Color color = theme.color(here != there ? "road-front" : here ? "road-ours" : "road-far");
      const bool known = here || there;
      drawRoad(canvas, placeOf(from.node), placeOf(neighbour), known ? 15 : 12, unit, color, known ? opacity : opacity * 0.6f);
    }
  }
  if (!kind::is(kinds::defence)) return;  // whoever found his match only later in the day comes with the next one
  for (const int enemy : {0, 1}) {
    if (const auto march = attacks::coming(enemy)) {
      drawRoad(canvas, placeOf(march->from), placeOf(march->target), 24, unit, theme.color("cinnabar"), opacity);
    }
  }
}

COMPONENT(CampaignRoads)
