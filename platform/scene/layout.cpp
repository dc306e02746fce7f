#include "platform/scene/layout.h"

#include <algorithm>
#include <climits>
#include <vector>

#include "platform/content.h"
#include "platform/controls.h"
#include "platform/object.h"

std::optional<Length> Length::parse(std::string_view word) {
  Length length;
  if (word == "*") {
    length.rest = true;
    return length;
  }
  const bool share = word.ends_with('%');
  if (share) word.remove_suffix(1);
  const auto value = contentNumber(word);
  if (!value) return std::nullopt;
  if (share) length.share = *value / 100;
  else length.units = *value;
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

// The height that a box takes by what stands in it, where there is no room to share.
float ownHeight(const Object& object) {
  const LayoutRule& rule = *object.layout;
  if (!rule.height.rest) return rule.height.units;
  const int columns = rule.flow == LayoutRule::Flow::column ? 1 : rule.flow == LayoutRule::Flow::grid ? rule.columns : INT_MAX;
  float height = 2 * rule.padding.y, line = 0;
  int count = 0;
  for (const auto& child : object.children()) {
    if (!child->layout || child->layout->placedByCode || child->layout->anchored) continue;
    if (count > 0 && count % columns == 0) {
      height += line + rule.gap;
      line = 0;
    }
    line = std::max(line, ownHeight(*child));
    ++count;
  }
  return height + line;
}

// Whether it is as high as its contents: in a scroll view, and in the columns and grids there.
bool hangs(const Object& object) {
  const Object* parent = object.parent();
  if (!parent || !object.layout || !object.layout->height.rest) return false;
  if (const Ref<ScrollView> view = parent->get<ScrollView>()) return !view->sideways;
  const auto flow = parent->layout ? parent->layout->flow : LayoutRule::Flow::free;
  return (flow == LayoutRule::Flow::column || flow == LayoutRule::Flow::grid) && hangs(*parent);
}

// One line of boxes, to the right or downward. `down` swaps the meaning of the axes.
void line(const std::vector<Object*>& boxes, const LayoutRule& rule, Vec2 room, bool down) {
  const float along = down ? room.y : room.x, across = down ? room.x : room.y;
  const auto fixed = [&](const Object& box) -> std::optional<float> {
    const Length& length = down ? box.layout->height : box.layout->width;
    if (!length.rest) return length.of(along);
    return down && hangs(box) ? std::optional(ownHeight(box)) : std::nullopt;
  };
  float used = rule.gap * static_cast<float>(boxes.size() - 1);
  int rests = 0;
  for (const Object* box : boxes) {
    const auto size = fixed(*box);
    used += size.value_or(0);
    rests += !size;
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
    const Length& breadth = down ? own.width : own.height;
    const float size = fixed(*box).value_or(rest);
    const float wide = breadth.rest ? across : breadth.of(across);
    box->size = down ? Vec2{wide, size} : Vec2{size, wide};
    const float middle = cursor + size / 2;
    settle(*box, down ? Vec2{own.at.x, -middle + own.at.y} : Vec2{middle + own.at.x, own.at.y});
    cursor += size + gap;
  }
}

// Cells of equal width, filled row by row; each row is as high as its highest box.
void grid(const std::vector<Object*>& boxes, const LayoutRule& rule, Vec2 room) {
  const auto columns = static_cast<size_t>(rule.columns);
  const float width = (room.x - rule.gap * static_cast<float>(columns - 1)) / static_cast<float>(columns);
  const size_t rows = (boxes.size() + columns - 1) / columns;
  const float rest = std::max(0.0f, (room.y - rule.gap * static_cast<float>(rows - 1)) / static_cast<float>(rows));
  float top = room.y / 2;
  for (size_t first = 0; first < boxes.size(); first += columns) {
    float height = 0;
    const size_t end = std::min(first + columns, boxes.size());
    for (size_t i = first; i < end; ++i) {
      const LayoutRule& own = *boxes[i]->layout;
      boxes[i]->size.x = own.width.rest ? width : own.width.of(width);
      boxes[i]->size.y = !own.height.rest ? own.height.of(room.y) : hangs(*boxes[i]) ? ownHeight(*boxes[i]) : rest;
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
  std::vector<Object*> flowing;
  for (const auto& child : parent.children()) {
    if (!child->layout || child->destroyed()) continue;  // made by code, or gone
    if (rule.onlyShown && !child->shown()) continue;
    if (rule.flow == LayoutRule::Flow::free || child->layout->anchored || child->layout->placedByCode) {
      layOut(parent, *child);
    } else {
      flowing.push_back(child.get());
    }
  }
  if (const Ref<ScrollView> view = parent.get<ScrollView>()) view->scroll(0);
  if (flowing.empty()) return;
  const Vec2 room = parent.size - rule.padding * 2;
  if (rule.flow == LayoutRule::Flow::grid) {
    grid(flowing, rule, room);
  } else {
    line(flowing, rule, room, rule.flow == LayoutRule::Flow::column);
  }
}

void layOut(const Object& parent, Object& child) {
  const LayoutRule& rule = *child.layout;
  const Vec2 room = parent.layout ? parent.size - parent.layout->padding * 2 : parent.size;
  const auto size = [](const Length& length, float all, float at) {
    return std::max(0.0f, length.rest ? all - 2 * std::abs(at) : length.of(all));
  };
  child.size.x = size(rule.width, room.x, rule.at.x);
  const float x = part(rule.anchor.x, room.x, child.size.x, rule.at.x);
  const Ref<ScrollView> view = parent.get<ScrollView>();
  if (view && !view->sideways) {  // hangs from the upper edge, and may be longer than what is seen
    child.size.y = rule.height.rest ? ownHeight(child) : rule.height.of(room.y);
    return settle(child, {x, -child.size.y / 2 - rule.at.y});
  }
  child.size.y = size(rule.height, room.y, rule.at.y);
  settle(child, {view ? child.size.x / 2 + rule.at.x : x, part(rule.anchor.y, room.y, child.size.y, rule.at.y)});
}

void closeGaps(Object& parent) {
  parent.layout->onlyShown = true;
  layOut(parent);
}

void arrange(Object& box, size_t columns, RowSize rows) {
  size_t shown = 0;
  for (const auto& child : box.children()) {
    if (!child->shown() || !child->layout) continue;
    child->layout->width = {.rest = true};
    child->layout->height = {.units = rows.height};
    ++shown;
  }
  LayoutRule& rule = *box.layout;
  rule.flow = LayoutRule::Flow::grid;
  rule.onlyShown = true;
  rule.columns = static_cast<int>(std::clamp<size_t>(shown, 1, columns));
  rule.gap = rows.gap;
  const size_t lines = (shown + columns - 1) / columns;
  rule.height = {.units = std::max(0.0f, static_cast<float>(lines) * (rows.height + rows.gap) - rows.gap)};
}
