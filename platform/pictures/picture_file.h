// Pictures as PNG or JPEG files, which may come from anywhere.
#pragma once

#include <string_view>

#include "platform/pictures/bitmap.h"

// Empty when the file is damaged, or wider or higher than so many pixels.
Bitmap decodePicture(std::string_view file, unsigned most);
