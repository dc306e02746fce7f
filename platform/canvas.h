// What scenes are drawn on. The one real canvas stands in platform/sdl; all sizes here are pixels, y runs down.
#pragma once

#include <string_view>

#include "platform/geometry.h"
#include "platform/pictures/pictures.h"

struct FrameLook;  // platform/scene/theme.h

// A box on the canvas, turned clockwise around its middle by an angle in degrees.
struct Spot {
  Vec2 middle;
  Vec2 size;
  float turn = 0;
  bool mirrored = false;
};

enum class Align { start, middle, end };

struct TextLook {
  float size = 32;  // height of a letter's box, in pixels
  Color color;
  Align across = Align::middle;
  Align down = Align::middle;
  bool wrap = true;     // break lines at the box's width
  bool shrink = true;   // draw smaller, down to six tenths, before anything is cut
  Color outline{0, 0, 0, 0};  // a thin dark edge keeps a text readable on a picture
};

class Canvas {
 public:
  virtual ~Canvas() = default;
  virtual Vec2 size() const = 0;
  virtual void clear(Color color) = 0;
  // Only this box is drawn on until the next call; without a box everything is.
  virtual void clip(const Spot* box) = 0;
  virtual void fill(const Spot& spot, Color color) = 0;
  virtual void picture(Picture picture, const Spot& spot, Color tint) = 0;
  // A box of the theme: rounded corners, shading, border, shadow. `unit` is the length of one theme unit in pixels.
  virtual void frame(const FrameLook& look, const Spot& spot, Color tint, float unit) = 0;
  // Colour markup and line ends as platform/scene/markup.h reads them.
  virtual void text(std::string_view markup, const TextLook& look, const Spot& spot, float opacity) = 0;
  // The size that a text takes at this width.
  virtual Vec2 measure(std::string_view markup, const TextLook& look, float width) = 0;
};
