// A picture in memory and the tools to draw on it with soft edges: outlines, masks and inks. No window, no files.
//
// A drawing library such as cairo would not help: it fills outlines, which is a fifth of the painter's time, faster only
// from 100 pixels on, and knows no tapered lines, soft masks and paper edges. These lines look the same everywhere.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "platform/geometry.h"

// Where a drawing's own units land on the picture: moved, turned, scaled or mirrored.
struct Affine {
  float xx = 1, xy = 0, yx = 0, yy = 1;  // columns: where (1, 0) and (0, 1) go
  Vec2 origin;

  Vec2 operator()(Vec2 p) const { return {xx * p.x + yx * p.y + origin.x, xy * p.x + yy * p.y + origin.y}; }
  // First the inner one, then this one.
  Affine operator*(const Affine& inner) const;
  float scale() const;
  static Affine move(Vec2 by) { return {1, 0, 0, 1, by}; }
  static Affine size(float x, float y) { return {x, 0, 0, y, {}}; }
  // Clockwise on the picture, in degrees.
  static Affine turn(float degrees);
};

// Lines and curves, closed or open.
class Outline {
 public:
  // Path data as drawing programs write it (M L H V C S Q T Z, large or small letters), and R x y x y ...: a smooth
  // curve through the points. Throws std::invalid_argument.
  static Outline parse(std::string_view data);
  static Outline box(Vec2 corner, Vec2 size, float radius = 0);
  static Outline ellipse(Vec2 middle, Vec2 radii);

  Outline& moveTo(Vec2 p);
  Outline& lineTo(Vec2 p);
  Outline& curveTo(Vec2 c1, Vec2 c2, Vec2 p);
  Outline& through(const std::vector<Vec2>& points);
  Outline& close();
  void add(const Outline& other, const Affine& place = {});

  struct Line {
    std::vector<Vec2> points;
    bool closed;
  };
  // Straight pieces, fine enough for the size at which they are drawn.
  std::vector<Line> flattened(const Affine& place) const;
  bool empty() const { return parts_.empty(); }

 private:
  struct Part {
    std::vector<Vec2> points;  // a start, then two handles and an end for each piece
    bool closed = false;
  };
  std::vector<Part> parts_;
};

// How much of each pixel is covered, within a box of a picture.
struct Mask {
  int x = 0, y = 0, width = 0, height = 0;
  std::vector<uint8_t> cover;

  bool empty() const { return width <= 0 || height <= 0; }
  uint8_t at(int px, int py) const {
    px -= x, py -= y;
    return px < 0 || py < 0 || px >= width || py >= height ? uint8_t{0} : cover[static_cast<size_t>(py * width + px)];
  }
  // Only what the other mask covers too.
  void clip(const Mask& other);
  // Softened and grown by about this many pixels.
  Mask blurred(float radius) const;
  // Stretched or shrunk to a box, smoothly.
  Mask fitted(Vec2 corner, Vec2 size) const;
  // Without empty rows and columns around it.
  Mask trimmed() const;
};

// A plain colour, or a shading between two.
struct Ink {
  Color from, to;
  Vec2 start, end;      // pixels; the shading runs between them
  float radius = 0;     // above 0: the shading runs outwards from start
  bool shaded = false;

  Ink(Color color) : from(color), to(color) {}
  static Ink linear(Vec2 start, Color from, Vec2 end, Color to);
  static Ink radial(Vec2 middle, Color from, float radius, Color to);
  Color at(float x, float y) const;
};

// Straight (not premultiplied) colours, rows from the top.
class Bitmap {
 public:
  Bitmap() = default;
  Bitmap(int width, int height, Color color = {0, 0, 0, 0});

  int width() const { return width_; }
  int height() const { return height_; }
  const std::vector<Color>& pixels() const { return pixels_; }
  Color at(int x, int y) const { return pixels_[static_cast<size_t>(y * width_ + x)]; }
  Color* row(int y) { return pixels_.data() + static_cast<size_t>(y) * static_cast<size_t>(width_); }
  const Color* row(int y) const { return pixels_.data() + static_cast<size_t>(y) * static_cast<size_t>(width_); }

  // What an outline covers of this picture. Parts that run the other way round cut holes.
  Mask filled(const Outline& outline, const Affine& place = {}) const;
  // A line of this width in the outline's units; tapered ones swell in the middle and end in points.
  Mask stroked(const Outline& outline, float lineWidth, const Affine& place = {}, bool tapered = false) const;

  // Lays ink on; with `onlyOn`, only where the picture already has something.
  void draw(const Mask& mask, const Ink& ink, bool onlyOn = false);
  void draw(const Bitmap& picture, int x, int y);
  // One pixel: `over`, as far as it covers (0 to 255), on what is there.
  static void blend(Color& under, Color over, int cover) {
    const int alpha = over.a * cover / 255;
    if (alpha == 0) return;
    if (alpha == 255 || under.a == 0) {
      under = {over.r, over.g, over.b, static_cast<uint8_t>(alpha)};
    } else if (under.a == 255) {
      tint(under, over, alpha);
    } else {
      const int rest = under.a * (255 - alpha) / 255, all = alpha + rest;
      const auto between = [&](int a, int b) { return static_cast<uint8_t>((b * alpha + a * rest + all / 2) / all); };
      under = {between(under.r, over.r), between(under.g, over.g), between(under.b, over.b), static_cast<uint8_t>(all)};
    }
  }
  // A smaller or larger copy.
  Bitmap resized(int width, int height) const;

 private:
  // Towards the colour by alpha (0 to 255); the pixel covers as much as before.
  static void tint(Color& under, Color over, int alpha) {
    const auto between = [alpha](int a, int b) {
      return static_cast<uint8_t>(a + ((b - a) * alpha * 257 + 32768) / 65536);
    };
    under = {between(under.r, over.r), between(under.g, over.g), between(under.b, over.b), under.a};
  }
  Mask rasterized(const std::vector<Outline::Line>& lines) const;

  int width_ = 0, height_ = 0;
  std::vector<Color> pixels_;
};
