// Where the boxes of a panel stand. The rules come from the panel's file; they are applied when the scene begins and
// whenever the screen gets another shape. What code has moved since stays where code put it.
#pragma once

#include <cstddef>
#include <optional>
#include <string_view>

#include "platform/geometry.h"

class Object;

// A length in the panel's units, a part of the parent's ("50%"), or the rest ("*").
struct Length {
  float units = 0;
  float share = 0;  // of the parent
  bool rest = false;

  static std::optional<Length> parse(std::string_view word);
  float of(float parent) const { return units + share * parent; }
};

struct LayoutRule {
  enum class Flow { free, row, column, grid };
  enum class Pack { start, middle, end, spread };

  // The box itself.
  Length width, height;
  bool anchored = false;  // stands by its anchor, also within a row, column or grid
  Vec2 anchor;            // -1, 0 or 1: left, middle, right and bottom, middle, top
  Vec2 at;                // from the anchored edges inward; from the middle to the right and up

  // Its children.
  Flow flow = Flow::free;
  Pack pack = Pack::start;  // along the row or column
  float gap = 0;
  Vec2 padding;  // left and right, top and bottom
  int columns = 1;  // at least one
  bool onlyShown = false;  // hidden ones leave no gap

  std::optional<Vec2> given;  // the place given last, to tell whether code has moved the object since
  bool placedByCode = false;  // made by `create`: only its size follows its parent
};

// Lays out everything under an object whose own size is set.
void layOut(Object& parent);
// Gives one child its size, and lays out what stands in it.
void layOut(const Object& parent, Object& child);
// Lays out a row, column or grid anew, so that hidden children leave no gap.
void closeGaps(Object& parent);

// Lets those children that are shown fill a box row by row, so that hidden ones leave no gap. The box is as high as they
// need; lay out its parent afterwards.
struct RowSize {
  float height, gap;
};
void arrange(Object& box, size_t columns, RowSize rows);
