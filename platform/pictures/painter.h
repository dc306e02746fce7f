// Draws every picture that has no file: heroes, units, gear, signs, places. One hand for the whole game.
#pragma once

#include <functional>
#include <string_view>

#include "platform/pictures/bitmap.h"
#include "platform/pictures/emblem.h"

// The soft mask of one character, about `pixels` high; an empty mask when the font lacks it. May itself be missing.
using GlyphSource = std::function<Mask(std::string_view character, int pixels)>;

// Reads the painter's files before they are needed. What is missing or wrong in them is thrown, with its file and line.
void loadPainter();

// The same emblem and size always give the same picture. An unknown kind or shape gives the sign on a plain shield.
Bitmap paint(const Emblem& emblem, int width, int height, const GlyphSource& glyphs = {});
