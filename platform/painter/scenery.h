// Wide landscapes of layered paper, as assets/painter/scenes.txt describes them.
#pragma once

#include <string_view>

#include "platform/painter/easel.h"

// Draws the scene over the whole picture; false when there is no scene of this name.
bool drawScene(Easel& easel, std::string_view name);
