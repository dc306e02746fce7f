// The painter's stock of shapes: text files under assets/painter that a designer can change and add to.
//
//   shape sword                       a name; everything below it, up to the next shape, belongs to it
//     grip 50 82 0.8 -10              where a hand holds it, how large, and how far it is turned there
//     paper metal M50 4 L56 12 ...    a piece of cut paper: it has light edges and drops a shadow
//     on metal- M50 4 ...             flat colour on the last piece of paper, nowhere else
//     line ink 2 M...                 a line, here 2 wide
//     cut ink 3 M...                  a line that swells and ends in points, on the last piece of paper only
//     free ink 3 M...                 the same, but anywhere
//     use guard at 50 70 size 0.5 tall 1.2 turn 30 mirror
//
// All of it stands in a box of 100 x 100, y runs down. Instead of a path: circle X Y R, ellipse X Y RX RY, box X Y W H R.
// "both" after a word draws the thing and its mirror image. In "use hair.{hair}" the part in braces is filled in by the
// picture's look; where no such shape exists, "hair." is drawn, or nothing.
// Colours: main, accent, skin, hair, metal ... or #rrggbb; + is lighter, - darker, /40 has 40 % opacity.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/bitmap.h"

struct Tone {
  std::string name;
  std::optional<Color> fixed;
  int steps = 0;  // above 0 lighter, below 0 darker
  float opacity = 1;

  static Tone parse(std::string_view text);
};

struct ShapeStep {
  enum class Kind { paper, on, line, cut, free, use } kind = Kind::paper;
  Tone tone;
  float width = 0;
  Outline outline;
  std::string shape;  // what to use
  Affine place;
};

struct Shape {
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
  const Shape* find(std::string_view name) const;
  // The names that begin with this, in order.
  std::vector<std::string> named(std::string_view begin) const;

 private:
  std::map<std::string, Shape, std::less<>> shapes_;
};
