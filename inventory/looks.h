// How items and gear look, on every screen.
#pragma once

#include <string>
#include <string_view>

#include "platform/geometry.h"
#include "platform/pictures/pictures.h"

// The icon of an item or a piece of gear, by its display name.
Picture thingPicture(std::string_view name);
// A name on a small card: on one line, or, when it would be too small there, on two that part where a word ends.
std::string onCard(const std::string& name);
// The colour of an item's quality word. Gear has worthOf (inventory/quality.h).
Color itemColor(std::string_view quality);
// The account's copy of an heirloom as it is, or will be: a new one is not refined to the full.
std::string aboutHeirloom(std::string_view tag);
