// The pictures of a unit, in the skin that it wears. An empty tag shows an empty place.
#pragma once

#include <string>
#include <string_view>

#include "platform/pictures/pictures.h"

// The name under which they are found: that of the skin, or its own.
const std::string& pictureName(std::string_view unit);
Picture portraitOf(std::string_view unit);
Picture fullFigureOf(std::string_view unit);  // from head to foot
