// Draws in memory, for screens without a graphics card: that has to be quick, since a page that fades in is drawn anew,
// with all that stands on it, sixty times a second.
#pragma once

#include "platform/sdl/page.h"

// Draws the part of a patch that lies in this box on a page of so many columns, through which nothing can be seen.
void blend(const Patch& patch, const SDL_Rect& box, uint32_t* page, int columns);
