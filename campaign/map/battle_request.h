// What the battle scene reads when a battle of the campaign begins: who fights, where, and with what means.
#pragma once

namespace battleRequest {

// By the kind of battle that is up (run::battleKind): the player attacks this node, defends what an enemy attacks, or
// fights in the arena. False for a kind that the map does not start.
bool write(int selectedNode);

}  // namespace battleRequest
