// The painter's stock of shapes: text files under assets/painter/shapes/ that a designer can change and add to.
// docs/pictures.md explains how they are written.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/pictures/bitmap.h"

struct ShapeTone {
  std::string name;
  std::optional<Color> fixed;
  int steps = 0;  // above 0 lighter, below 0 darker
  float opacity = 1;

  static ShapeTone parse(std::string_view text);
};

struct ShapeStep {
  enum class Kind { paper, on, line, cut, free, soft, use } kind = Kind::paper;
  ShapeTone tone;
  float width = 0;
  Outline outline;
  std::string shape;  // what to use
  Affine place;
};

struct Shape {
  std::string place;  // its file and line
  std::vector<ShapeStep> steps;
  Vec2 grip{50, 50};
  float gripSize = 1, gripTurn = 0;
  Vec2 view{50, 50};     // what a portrait of it looks at
  float viewSize = 100;  // and how much of it
};

class Shapes {
 public:
  // All files of the folder, read once.
  static const Shapes& all();

  // A fault names the file and the line.
  void read(std::string_view text, const std::string& file);
  // Once all is read: throws when a shape uses itself, or so many others that it would hardly end.
  void check() const;
  const Shape* find(std::string_view name) const;
  // Of "rider.fur" the usual "rider." when nobody drew that one.
  const Shape* closest(std::string_view name) const;
  // The names that begin with this, in order.
  std::vector<std::string> named(std::string_view begin) const;

 private:
  void follow(const Shape& shape, int depth, size_t& steps) const;

  std::map<std::string, Shape, std::less<>> shapes_;
};
