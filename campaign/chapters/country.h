// How the land of a chapter lies: which nodes it has, where they stand, and which roads lead from each. Read from
// data/chapter<number>_map.tsv; docs/maps.md explains how a map is drawn.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/geometry.h"

namespace chapters {

struct Spot {
  int node;
  Vec2 place;              // on the map's picture, from its middle, in theme units
  std::vector<int> roads;  // to the neighbours, in the order in which an enemy there would strike at them
  std::string look;        // what it is, whatever battlefield the story makes of it: a drawing, or its first terrain
  std::optional<int> event;  // the story event that opens there
  std::optional<int> mark;   // hidden until the story shows the place of this mark
};

// All nodes in the file's order.
const std::vector<Spot>& country(int chapter);

// Writes a chapter's start into the save: its powers and aims, its story flags, and every node.
void writeMap(int chapter);
// Draws the garrisons and stores of the fixed places by their kind and the strength of the enemy.
void drawGarrisons(int chapter);

// Where a power could strike the player: the last node of its that borders his land decides.
struct Threat {
  int from, target;
};
std::optional<Threat> threatOf(int chapter, std::string_view power);

}  // namespace chapters
