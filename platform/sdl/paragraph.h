// Lays a text out in lines. All lengths are parts of the type size, so a layout holds for every size.
#pragma once

#include <functional>
#include <vector>

#include "platform/scene/markup.h"

struct PlacedLetter {
  char32_t character;
  Color color;
  float x;

  friend bool operator==(const PlacedLetter&, const PlacedLetter&) = default;
};

struct Paragraph {
  struct Line {
    std::vector<PlacedLetter> letters;
    float width = 0;  // without spaces at the end
  };
  static constexpr float lineStep = 1.25f;

  std::vector<Line> lines;

  float width() const;
  float height() const { return 1 + lineStep * static_cast<float>(lines.size() - 1); }
  // Takes away what does not fit and shows with an ellipsis that something is missing.
  void cut(float width, float height, float ellipsis);
};

// How far each character moves the pen on.
using Advance = std::function<float(char32_t)>;

// Chinese may break between any two characters, other words only between them; no line begins with a closing sign or
// ends with an opening one. In as few lines as can be, which rather end where a clause does, or between two things of a
// list; the more there are, the more they are filled. A width of 0 breaks only where the text itself does.
Paragraph layOut(const std::vector<MarkupLine>& text, float width, const Advance& advance);
