#include "platform/pictures/easel.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "platform/log.h"

Color lit(Color color, float steps) {
  constexpr Color light{255, 240, 208, 255}, shadow{34, 20, 32, 255};
  Color result = mix(color, steps > 0 ? light : shadow, 1 - std::pow(0.76f, std::abs(steps)));
  result.a = color.a;
  return result;
}

Color Easel::color(const ShapeTone& tone) const {
  Color color;
  if (tone.fixed) color = *tone.fixed;
  else if (const auto found = colors.find(tone.name); found != colors.end()) color = found->second;
  else diary::error("the painter has no colour \"" + tone.name + "\"");
  return lit(color, static_cast<float>(tone.steps)).faded(tone.opacity);
}

namespace {

Affine held(const Shape& shape) {
  return Affine::turn(shape.gripTurn) * Affine::size(shape.gripSize, shape.gripSize) * Affine::move(shape.grip * -1);
}

}  // namespace

const Shape* Easel::find(std::string_view name) const {
  std::string full(name);
  for (size_t open = 0; (open = full.find('{', open)) != full.npos;) {
    const size_t close = full.find('}', open);
    if (close == full.npos) return nullptr;
    const auto part = look.find(std::string_view(full).substr(open + 1, close - open - 1));
    const std::string value = part == look.end() ? "" : part->second;
    full.replace(open, close - open + 1, value);
    open += value.size();
  }
  const Shape* shape = Shapes::all().closest(full);
  // A part may be left out; a shape that is named outright has to be there.
  if (!shape && full == name) diary::error("the painter has no shape \"" + full + "\"");
  return shape;
}

void Easel::draw(std::string_view name, const Affine& place) {
  if (const Shape* shape = find(name)) draw(*shape, place * held(*shape));
}

void Easel::draw(const Shape& shape, const Affine& place) {
  for (const ShapeStep& step : shape.steps) this->step(step, place);
}

bool Easel::fit(std::string_view name, float size) {
  const Shape* shape = Shapes::all().find(name);
  if (!shape) return false;
  Affine place;
  Box box;
  measure(*shape, place, box);
  if (box.to.y - box.from.y > 1.7f * (box.to.x - box.from.x)) {
    place = Affine::turn(42);
    box = {};
    measure(*shape, place, box);
  }
  const Vec2 extent = box.to - box.from, middle = (box.from + box.to) / 2;
  const float scale = size / std::max({extent.x, extent.y, 1.0f});
  const Vec2 center{static_cast<float>(picture.width()) / 2, static_cast<float>(picture.height()) / 2};
  draw(*shape, Affine::move(center) * Affine::size(scale, scale) * Affine::move(middle * -1) * place);
  return true;
}

Affine Easel::within(std::string_view name) const {
  const Shape* shape = find(name);
  if (!shape) return {};
  Box box;
  measure(*shape, held(*shape), box);
  constexpr float edge = 48.5f, ground = 47;  // from the middle, with room for a dark line around it
  const Vec2 extent = box.to - box.from;
  const float scale = std::min(1.0f, 2 * edge / std::max(extent.x, extent.y));
  const Vec2 feet{0, ground * (1 - scale)}, from = box.from * scale + feet, to = box.to * scale + feet;
  const auto back = [](float low, float high) { return std::max(-edge - low, 0.0f) - std::max(high - edge, 0.0f); };
  return Affine::move(feet + Vec2{back(from.x, to.x), back(from.y, to.y)}) * Affine::size(scale, scale);
}

void Easel::measure(const Shape& shape, const Affine& place, Box& box) const {
  for (const ShapeStep& step : shape.steps) {
    if (step.kind == ShapeStep::Kind::use) {
      const Shape* used = find(step.shape);
      if (used) measure(*used, place * step.place * held(*used), box);
    } else if (step.kind != ShapeStep::Kind::on && step.kind != ShapeStep::Kind::cut &&
               step.kind != ShapeStep::Kind::soft) {
      const float half = step.width / 2 * place.scale();
      for (const auto& line : step.outline.flattened(place)) {
        for (const Vec2 p : line.points) {
          box.from = {std::min(box.from.x, p.x - half), std::min(box.from.y, p.y - half)};
          box.to = {std::max(box.to.x, p.x + half), std::max(box.to.y, p.y + half)};
        }
      }
    }
  }
}

void Easel::step(const ShapeStep& step, const Affine& place) {
  using Kind = ShapeStep::Kind;
  switch (step.kind) {
    case Kind::use: {
      const Shape* used = find(step.shape);
      if (used) draw(*used, place * step.place * held(*used));
      break;
    }
    case Kind::paper:
      last_ = picture.filled(step.outline, place);
      paper(last_, color(step.tone), place.scale());
      break;
    case Kind::on: {
      Mask mask = picture.filled(step.outline, place);
      mask.clip(last_);
      picture.draw(mask, color(step.tone));
      break;
    }
    case Kind::cut: {
      Mask mask = picture.stroked(step.outline, step.width, place, true);
      mask.clip(last_);
      picture.draw(mask, color(step.tone));
      break;
    }
    case Kind::free: picture.draw(picture.stroked(step.outline, step.width, place, true), color(step.tone)); break;
    case Kind::line: picture.draw(picture.stroked(step.outline, step.width, place), color(step.tone)); break;
    case Kind::soft:
      picture.draw(picture.filled(step.outline, place).blurred(step.width * place.scale()), color(step.tone));
      break;
  }
}

void Easel::paper(const Mask& mask, Color color, float unit) {
  if (mask.empty()) return;
  if (flat) return picture.draw(mask, color);
  const int edge = std::max(1, static_cast<int>(unit * 0.9f));
  if (shadows && unit >= 0.3f) {
    Mask shadow = mask.blurred(unit * 2);
    shadow.x += edge, shadow.y += 2 * edge;
    picture.draw(shadow, Color{24, 12, 22, 120}, true);
  }
  // The cut edge catches the light on one side and is dark on the other.
  const int strength = unit >= 0.5f ? 44 : 28;
  for (int y = 0; y < mask.height; ++y) {
    Color* to = picture.row(mask.y + y) + mask.x;
    const uint8_t* cover = mask.cover.data() + y * mask.width;
    const uint8_t* above = y >= edge ? cover - edge * mask.width : nullptr;
    const uint8_t* below = y + edge < mask.height ? cover + edge * mask.width : nullptr;
    const float down = static_cast<float>(y) / static_cast<float>(mask.height);
    const Color base = lit(color, shading * (1 - 2 * down));
    for (int x = 0; x < mask.width; ++x) {
      if (!cover[x]) continue;
      const int before = above && x >= edge ? above[x - edge] : 0,
                after = below && x + edge < mask.width ? below[x + edge] : 0;
      const int relief = (after - before) * strength / 255;
      const auto raised = [relief](uint8_t c) { return static_cast<uint8_t>(std::clamp(c + relief, 0, 255)); };
      const Color shade{raised(base.r), raised(base.g), raised(base.b), base.a};
      Bitmap::blend(to[x], shade, cover[x]);
    }
  }
}

Mask Easel::covered() const {
  Mask all{0, 0, picture.width(), picture.height(), {}};
  all.cover.reserve(picture.pixels().size());
  for (const Color c : picture.pixels()) all.cover.push_back(c.a);
  return all;
}

void Easel::outline(float width, Color color) {
  Mask grown = covered().blurred(width * 2);
  // The soft mask at its foot is still far outside: pulled up, it is a firm edge again.
  for (uint8_t& c : grown.cover) c = static_cast<uint8_t>(std::min(255, std::max(0, c - 10) * 7));
  Bitmap under(picture.width(), picture.height());
  under.draw(grown, color);
  under.draw(picture, 0, 0);
  picture = std::move(under);
}

void Easel::glow(float width, Color color) {
  Bitmap under(picture.width(), picture.height());
  under.draw(covered().blurred(width), color);
  under.draw(picture, 0, 0);
  picture = std::move(under);
}

void Easel::onto(Bitmap& ground, Vec2 shadow, float softness) const {
  Mask all = covered().blurred(softness);
  all.x += static_cast<int>(shadow.x), all.y += static_cast<int>(shadow.y);
  ground.draw(all, Color{20, 10, 18, 150});
  ground.draw(picture, 0, 0);
}

void addGrain(Bitmap& picture, int strength) {
  constexpr int side = 128;
  static const std::array<int8_t, side * side> fibres = [] {
    std::array<int8_t, side * side> result{};
    uint32_t seed = 12345;
    const auto next = [&seed] { return (seed = seed * 1664525 + 1013904223) >> 16; };
    for (auto& c : result) c = static_cast<int8_t>(static_cast<int>(next() % 41) - 20);
    for (int i = 0; i < 260; ++i) {  // short fibres, mostly along one direction
      int x = static_cast<int>(next() % side), y = static_cast<int>(next() % side);
      const int sign = next() % 2 ? 26 : -26, length = 6 + static_cast<int>(next() % 18);
      for (int k = 0; k < length; ++k) {
        int8_t& c = result[static_cast<size_t>((y % side) * side + x % side)];
        c = static_cast<int8_t>(std::clamp(c + sign, -60, 60));
        ++x;
        if (next() % 4 == 0) y += 1;
      }
    }
    return result;
  }();
  for (int y = 0; y < picture.height(); ++y) {
    Color* row = picture.row(y);
    const int8_t* grain = fibres.data() + (y % side) * side;
    for (int x = 0; x < picture.width(); ++x) {
      const int factor = 256 + grain[x % side] * strength / 16;
      const auto rough = [factor](uint8_t c) { return static_cast<uint8_t>(std::min(255, c * factor >> 8)); };
      row[x] = {rough(row[x].r), rough(row[x].g), rough(row[x].b), row[x].a};
    }
  }
}
