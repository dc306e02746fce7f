// Where the painter's shapes become a picture: layers of cut paper in warm light from the upper left.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/pictures/looks.h"
#include "platform/pictures/shapes.h"

class Easel {
 public:
  Easel(int width, int height) : picture(width, height) {}

  // Draws a shape as it is held, with its grip at the place's origin.
  void draw(std::string_view shape, const Affine& place);
  // As large as it fits into a box, around the picture's middle; long things lie across it.
  bool fit(std::string_view shape, float size);
  // What lets a shape stand whole within its box of 100, when a wing or a tail would not.
  Affine within(std::string_view shape) const;
  // One piece of cut paper; `unit` is the length of a shape's unit in pixels, which its edge and shadow follow.
  void paper(const Mask& mask, Color color, float unit);

  // Puts a dark edge of this many pixels around everything drawn so far.
  void outline(float width, Color color);
  // Lets everything drawn so far shine, this many pixels far.
  void glow(float width, Color color);
  // Lays this picture on another with a soft shadow below.
  void onto(Bitmap& ground, Vec2 shadow, float softness) const;

  Color color(const ShapeTone& tone) const;
  // Everything drawn so far, as one mask.
  Mask covered() const;

  Bitmap picture;
  std::map<std::string, Color, std::less<>> colors;
  Look look;
  float shading = 0.35f;  // how much lighter the upper part of each piece is, and how much darker the lower one
  bool flat = false;  // plain pieces without edges and shadows, for outlines
  bool shadows = true;  // pieces drop a shadow on those below; light does not

 private:
  struct Box {
    Vec2 from{1e9f, 1e9f}, to{-1e9f, -1e9f};
  };
  const Shape* find(std::string_view name) const;
  void draw(const Shape& shape, const Affine& place);
  void step(const ShapeStep& step, const Affine& place);
  void measure(const Shape& shape, const Affine& place, Box& box) const;

  Mask last_;       // the last piece of paper, for what is painted on it
};

// Light is warm, shadow is cool: steps of the whole game's palette.
Color lit(Color color, float steps);

// The fine fibres of paper over a finished picture.
void addGrain(Bitmap& picture, int strength);
