// Paints what the canvas keeps: pictures, frames of the theme and texts, pixel for pixel.
#pragma once

#include <string_view>

#include "platform/canvas.h"
#include "platform/pictures/bitmap.h"

class Fonts;

// Pixels with their place, from the upper left corner of the spot for which they were painted.
struct Painted {
  Bitmap pixels;
  int left = 0, top = 0;
};

Painted paintPicture(const PictureSource& source, int width, int height, Fonts& fonts);
Painted paintFrame(const FrameLook& look, int width, int height, float unit);
// Between its corners, all columns of a frame are alike. One of this width shows all that there is to any wider one:
// the band in its middle only has to be repeated.
constexpr int frameBand = 64;
int leastFrame(const FrameLook& look, int height, float unit);
// A spot without a width or height does not bind the text.
Painted paintText(std::string_view markup, const TextLook& look, int width, int height, Fonts& fonts);
// What the text takes when nothing makes it smaller.
Vec2 measureText(std::string_view markup, const TextLook& look, float width, Fonts& fonts);
