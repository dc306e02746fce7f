// Where the painter's shapes become a picture: layers of cut paper in warm light from the upper left.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/painter/looks.h"
#include "platform/painter/shapes.h"

class Easel {
 public:
  Easel(int width, int height) : picture(width, height) {}

  // Draws a shape, with its grip at the place's origin.
  void draw(std::string_view shape, const Affine& place);
  void draw(const Shape& shape, const Affine& place);
  // One piece of cut paper.
  void paper(const Mask& mask, Color color);

  // Puts a dark edge of this many pixels around everything drawn so far.
  void outline(float width, Color color);
  // Lays this picture on another with a soft shadow below.
  void onto(Bitmap& ground, Vec2 shadow, float softness) const;

  Color color(const Tone& tone) const;
  // Everything drawn so far, as one mask.
  Mask covered() const;

  Bitmap picture;
  std::map<std::string, Color, std::less<>> colors;
  Look look;
  bool flat = false;  // plain pieces without edges and shadows, for outlines

 private:
  void step(const ShapeStep& step, const Affine& place);

  Mask last_;       // the last piece of paper, for what is painted on it
  int depth_ = 0;
};

// Light is warm, shadow is cool: steps of the whole game's palette.
Color lit(Color color, float steps);

// The fine fibres of paper over a finished picture.
void addGrain(Bitmap& picture, int strength);
