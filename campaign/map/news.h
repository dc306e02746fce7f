// What waits in a stronghold for the player: an arrow on the map and on the doors says so.
#pragma once

struct News {
  bool development, drill, lessons, recruits;
};
News newsAt(int node);
// On the map, whatever could be done anywhere is told at the capital alone.
bool newsOnMap(int node);
