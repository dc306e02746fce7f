// How items and gear look, on every screen.
#pragma once

#include <string_view>

#include "platform/geometry.h"
#include "platform/pictures/pictures.h"

// The icon of an item or a piece of gear, by its display name.
Picture thingPicture(std::string_view name);
// The colour of an item's quality word. Gear has worthOf (inventory/quality.h).
Color itemColor(std::string_view quality);
