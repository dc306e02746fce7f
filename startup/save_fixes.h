// Brings saves of earlier versions in line. Runs at every start of the title, before writeTables().
#pragma once

#include <string>

// Returns what the player has to be told; mostly "".
std::string fixSave();
