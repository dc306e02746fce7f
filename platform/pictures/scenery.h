// Wide landscapes of layered paper, as assets/painter/scenes.txt describes them.
#pragma once

#include <string_view>

#include "platform/pictures/easel.h"

// Draws the scene of this name, or the one that comes closest, over the whole picture.
void drawScene(Easel& easel, std::string_view name);
