// How the powers of a campaign show themselves on its map: their colours, and how each kind of place looks.
#pragma once

#include <string>
#include <string_view>

#include "platform/pictures/pictures.h"

namespace powers {

// The colour of a power's roofs and flags; the player's is always the same one, and so is that of everybody without a
// colour of his own in scenes/theme.xml.
Color colorOf(const std::string& power);
Picture flagOf(const std::string& power);
// What a place is, under this power: `look` is its terrain as the map has it, or the name of a shape "item.map-...".
Picture placeOf(const std::string& power, std::string_view look);

}  // namespace powers
