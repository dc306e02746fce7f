#include "platform/sdl/painted.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>
#include <limits>
#include <span>
#include <utility>

#include "platform/log.h"
#include "platform/pictures/painter.h"
#include "platform/pictures/picture_file.h"
#include "platform/scene/theme.h"
#include "platform/sdl/fonts.h"
#include "platform/sdl/paragraph.h"

namespace {

constexpr unsigned mostPixels = 16384;  // across and down

Bitmap readPicture(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  Bitmap picture = decodePicture(std::string(std::istreambuf_iterator<char>(file), {}), mostPixels);
  if (picture.width() == 0) diary::error(path.string() + " cannot be read as a picture");
  return picture;
}

// The same mask, but for what the other one covers.
Mask without(Mask mask, const Mask& other) {
  for (int y = 0; y < mask.height; ++y) {
    for (int x = 0; x < mask.width; ++x) {
      uint8_t& cover = mask.cover[static_cast<size_t>(y * mask.width + x)];
      cover = static_cast<uint8_t>(cover * (255 - other.at(mask.x + x, mask.y + y)) / 255);
    }
  }
  return mask;
}

}  // namespace

Painted paintPicture(const PictureSource& source, int width, int height, Fonts& fonts) {
  if (source.pixels) return {source.pixels->resized(width, height)};
  if (!source.file.empty()) {
    const Bitmap picture = readPicture(source.file);
    if (picture.width() > 0) return {picture.resized(width, height)};
  }
  const auto sign = [&](std::string_view character, int pixels) { return fonts.sign(character, pixels); };
  return {paint(source.emblem, width, height, sign)};
}

int leastFrame(const FrameLook& look, int height, float unit) {
  const float radius = std::min(look.radius * unit, static_cast<float>(height) / 2);
  return 2 * static_cast<int>(std::ceil(radius + (2 * look.shadowSize + look.borderWidth) * unit + 4)) + frameBand;
}

Painted paintFrame(const FrameLook& look, int width, int height, float unit) {
  const float shadow = look.shadow.a > 0 ? look.shadowSize * unit : 0;
  const int margin = static_cast<int>(std::ceil(shadow * 1.5f));
  Bitmap pixels(width + 2 * margin, height + 2 * margin);
  const Vec2 corner{static_cast<float>(margin), static_cast<float>(margin)};
  const Vec2 size{static_cast<float>(width), static_cast<float>(height)};
  const float radius = std::min(look.radius * unit, std::min(size.x, size.y) / 2);
  // A border of less than a pixel would only be a blur.
  const float border =
      look.border.a > 0 && look.borderWidth > 0 ? std::max(1.0f, std::round(look.borderWidth * unit)) : 0;

  const auto box = [&](float inset, Vec2 shift = {}) {
    const Vec2 in{inset, inset};
    return pixels.filled(Outline::box(corner + in + shift, size - in * 2, std::max(radius - inset, 0.0f)));
  };
  const Mask body = box(0);
  if (shadow > 0) pixels.draw(without(box(0, {0, shadow * 0.3f}).blurred(shadow), body), look.shadow);
  pixels.draw(body, Ink::linear(corner, look.top, corner + Vec2{0, size.y}, look.bottom));
  const Mask inner = border > 0 ? box(border) : body;
  if (look.shine.a > 0) pixels.draw(without(inner, box(border, {0, std::max(1.0f, std::round(2 * unit))})), look.shine);
  if (border > 0) pixels.draw(without(body, inner), look.border);
  return {std::move(pixels), -margin, -margin};
}

Vec2 measureText(std::string_view markup, const TextLook& look, float width, Fonts& fonts) {
  const auto advance = [&](char32_t c) { return fonts.advance(c); };
  const float size = std::max(1.0f, std::round(look.size));
  const Paragraph text = layOut(readMarkup(markup, look.color), look.wrap ? width / size : 0, advance);
  return Vec2{text.width(), text.height()} * size;
}

Painted paintText(std::string_view markup, const TextLook& look, int width, int height, Fonts& fonts) {
  const auto advance = [&](char32_t c) { return fonts.advance(c); };
  const auto lines = readMarkup(markup, look.color);
  // Half a pixel more, so that a spot as large as the text was measured holds it.
  const float endless = std::numeric_limits<float>::infinity();
  const Vec2 box{width > 0 ? static_cast<float>(width) + 0.5f : endless,
                 height > 0 ? static_cast<float>(height) + 0.5f : endless};

  const float full = std::max(1.0f, std::round(look.size)), least = std::max(1.0f, std::round(full * 0.6f));
  float size = full;
  Paragraph text;
  while (true) {
    const Vec2 room = box / size;
    text = layOut(lines, look.wrap && width > 0 ? room.x : 0, advance);
    if (!look.shrink || (text.width() <= room.x && text.height() <= room.y)) break;
    if (size <= least) {
      text.cut(room.x, room.y, advance(U'…'));
      break;
    }
    size = std::max(least, std::min(size - 1, std::floor(size * 0.95f)));
  }

  // Where each letter's pen stands, from the corner of the spot.
  const auto start = [](Align align, float room, float taken) {
    return align == Align::start ? 0 : align == Align::middle ? (room - taken) / 2 : room - taken;
  };
  const int pixels = static_cast<int>(size);
  const float rim = look.outline.a > 0 ? std::max(1.0f, 0.3f * std::sqrt(size)) : 0;
  const float top = start(look.down, static_cast<float>(height), text.height() * size);
  std::vector<Mask> letters, edges;
  std::vector<Color> colors;
  int x0 = std::numeric_limits<int>::max(), y0 = x0, x1 = std::numeric_limits<int>::min(), y1 = x1;
  for (size_t i = 0; i < text.lines.size(); ++i) {
    const float left = start(look.across, static_cast<float>(width), text.lines[i].width * size);
    const float middle = top + (0.5f + Paragraph::lineStep * static_cast<float>(i)) * size;
    const int base = static_cast<int>(std::lround(middle + Fonts::middle * size));
    for (const PlacedLetter& letter : text.lines[i].letters) {
      const int pen = static_cast<int>(std::lround(left + letter.x * size));
      const auto place = [&](const Mask& given, std::vector<Mask>& list) {
        Mask& mask = list.emplace_back(given);
        mask.x += pen, mask.y += base;
        x0 = std::min(x0, mask.x), x1 = std::max(x1, mask.x + mask.width);
        y0 = std::min(y0, mask.y), y1 = std::max(y1, mask.y + mask.height);
      };
      const Mask& mask = fonts.letter(letter.character, pixels);
      if (mask.empty()) continue;
      place(mask, letters);
      colors.push_back(legible(letter.color, look.color));
      if (rim > 0) place(fonts.edge(letter.character, pixels, rim), edges);
    }
  }
  if (letters.empty()) return {};

  Painted result{Bitmap(x1 - x0, y1 - y0), x0, y0};
  const auto draw = [&](Mask& mask, Color color) {
    mask.x -= x0, mask.y -= y0;
    result.pixels.draw(mask, color);
  };
  // The edges of neighbours overlap: their opacity counts once, for all of them together.
  for (Mask& edge : edges) draw(edge, {look.outline.r, look.outline.g, look.outline.b, 255});
  for (int y = 0; rim > 0 && y < result.pixels.height(); ++y) {
    for (Color& pixel : std::span(result.pixels.row(y), static_cast<size_t>(result.pixels.width()))) {
      pixel.a = static_cast<uint8_t>(pixel.a * look.outline.a / 255);
    }
  }
  for (size_t i = 0; i < letters.size(); ++i) draw(letters[i], colors[i]);
  return result;
}
