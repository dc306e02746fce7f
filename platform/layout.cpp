#include "platform/layout.h"

#include <algorithm>
#include <charconv>
#include <vector>

#include "platform/object.h"

std::optional<Length> Length::parse(std::string_view word) {
  Length length;
  if (word == "*") {
    length.rest = true;
    return length;
  }
  float* value = &length.units;
  const bool share = word.ends_with('%');
  if (share) {
    word.remove_suffix(1);
    value = &length.share;
  }
  const auto end = std::from_chars(word.data(), word.data() + word.size(), *value);
  if (word.empty() || end.ec != std::errc() || end.ptr != word.data() + word.size()) return std::nullopt;
  if (share) length.share /= 100;
  return length;
}

namespace {

void settle(Object& object, Vec2 place) {
  LayoutRule& rule = *object.layout;
  if (!rule.placedByCode && (!rule.given || *rule.given == object.place)) object.place = place;
  rule.given = place;
  layOut(object);
}

float part(float anchor, float room, float size, float at) {
  return anchor == 0 ? at : anchor * (room / 2 - size / 2 - at);
}

void standByAnchor(Object& object, Vec2 room) {
  const LayoutRule& rule = *object.layout;
  object.size.x = rule.width.rest ? room.x - 2 * std::abs(rule.at.x) : rule.width.of(room.x);
  object.size.y = rule.height.rest ? room.y - 2 * std::abs(rule.at.y) : rule.height.of(room.y);
  settle(object, {part(rule.anchor.x, room.x, object.size.x, rule.at.x),
                  part(rule.anchor.y, room.y, object.size.y, rule.at.y)});
}

// One line of boxes, to the right or downward. `down` swaps the meaning of the axes.
void line(const std::vector<Object*>& boxes, const LayoutRule& rule, Vec2 room, bool down) {
  const float along = down ? room.y : room.x, across = down ? room.x : room.y;
  float used = rule.gap * static_cast<float>(boxes.size() - 1);
  int rests = 0;
  for (const Object* box : boxes) {
    const Length& length = down ? box->layout->height : box->layout->width;
    length.rest ? static_cast<void>(++rests) : static_cast<void>(used += length.of(along));
  }
  const float free = std::max(0.0f, along - used);
  const float rest = rests ? free / static_cast<float>(rests) : 0;
  float cursor = -along / 2, gap = rule.gap;
  if (!rests) {
    if (rule.pack == LayoutRule::Pack::middle) cursor += free / 2;
    if (rule.pack == LayoutRule::Pack::end) cursor += free;
    if (rule.pack == LayoutRule::Pack::spread && boxes.size() > 1) gap += free / static_cast<float>(boxes.size() - 1);
  }
  for (Object* box : boxes) {
    const LayoutRule& own = *box->layout;
    const Length& length = down ? own.height : own.width;
    const Length& breadth = down ? own.width : own.height;
    const float size = length.rest ? rest : length.of(along);
    const float wide = breadth.rest ? across : breadth.of(across);
    box->size = down ? Vec2{wide, size} : Vec2{size, wide};
    const float middle = cursor + size / 2;
    settle(*box, down ? Vec2{own.at.x, -middle + own.at.y} : Vec2{middle + own.at.x, own.at.y});
    cursor += size + gap;
  }
}

// Cells of equal width, filled row by row; each row is as high as its highest box.
void grid(const std::vector<Object*>& boxes, const LayoutRule& rule, Vec2 room) {
  const auto columns = static_cast<size_t>(std::max(1, rule.columns));
  const float width = (room.x - rule.gap * static_cast<float>(columns - 1)) / static_cast<float>(columns);
  const size_t rows = (boxes.size() + columns - 1) / columns;
  const float rest = (room.y - rule.gap * static_cast<float>(rows - 1)) / static_cast<float>(std::max<size_t>(rows, 1));
  float top = room.y / 2;
  for (size_t first = 0; first < boxes.size(); first += columns) {
    float height = 0;
    const size_t end = std::min(first + columns, boxes.size());
    for (size_t i = first; i < end; ++i) {
      const LayoutRule& own = *boxes[i]->layout;
      boxes[i]->size = {own.width.rest ? width : own.width.of(width), own.height.rest ? rest : own.height.of(room.y)};
      height = std::max(height, boxes[i]->size.y);
    }
    for (size_t i = first; i < end; ++i) {
      const auto column = static_cast<float>(i - first);
      settle(*boxes[i], {-room.x / 2 + width / 2 + column * (width + rule.gap), top - height / 2});
    }
    top -= height + rule.gap;
  }
}

}  // namespace

void layOut(Object& parent) {
  static const LayoutRule plain;
  const LayoutRule& rule = parent.layout ? *parent.layout : plain;
  const Vec2 room = parent.size - rule.padding * 2;
  std::vector<Object*> flowing;
  for (const auto& child : parent.children()) {
    if (!child->layout) continue;  // made or placed by code
    if (rule.flow == LayoutRule::Flow::free || child->layout->anchored || child->layout->placedByCode) {
      standByAnchor(*child, room);
    } else {
      flowing.push_back(child.get());
    }
  }
  if (flowing.empty()) return;
  if (rule.flow == LayoutRule::Flow::grid) {
    grid(flowing, rule, room);
  } else {
    line(flowing, rule, room, rule.flow == LayoutRule::Flow::column);
  }
}

void layOut(const Object& parent, Object& child) {
  standByAnchor(child, parent.layout ? parent.size - parent.layout->padding * 2 : parent.size);
}
