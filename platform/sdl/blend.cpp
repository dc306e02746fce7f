#include "platform/sdl/blend.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <span>

namespace {

// Four pixels, as halves of two channels each: every processor counts them at once.
using Halves = uint16_t __attribute__((vector_size(16)));
using Four = uint32_t __attribute__((vector_size(16)));

// Channels as parts of 256, by which it is quick to divide.
inline Halves partsOf(Halves channels) { return channels + (channels >> 7); }

uint64_t pairAt(const uint32_t* pixels) {
  uint64_t pair;
  std::memcpy(&pair, pixels, sizeof pair);
  return pair;
}

// Lays pixels on others, through which nothing can be seen.
void lay(const uint32_t* from, uint32_t* to, int count, Color color) {
  const bool tinted = color != Color{};
  const Halves tint = std::bit_cast<Halves>(Four{} + packed(color));
  const Halves tintRedBlue = partsOf(tint & 0xff), tintAlphaGreen = partsOf(tint >> 8);
  const auto layTogether = [&](auto few) {
    constexpr size_t bytes = few * sizeof(uint32_t);
    Halves over{}, under{};
    std::memcpy(&over, from, bytes);
    std::memcpy(&under, to, bytes);
    Halves redBlue = over & 0xff, alphaGreen = over >> 8;
    if (tinted) {
      redBlue = (redBlue * tintRedBlue + 128) >> 8;
      alphaGreen = (alphaGreen * tintAlphaGreen + 128) >> 8;
    }
    const Four alpha = std::bit_cast<Four>(alphaGreen) >> 16;
    const Halves part = partsOf(std::bit_cast<Halves>(alpha | alpha << 16));
    redBlue = ((under << 8) + (redBlue - (under & 0xff)) * part + 128) >> 8;
    alphaGreen = ((under & 0xff00) + (alphaGreen - (under >> 8)) * part + 128) & 0xff00;
    const Four result = std::bit_cast<Four>(redBlue | alphaGreen) | 0xff000000;
    std::memcpy(to, &result, bytes);
  };
  for (; count >= 4; count -= 4, from += 4, to += 4) {
    constexpr uint64_t alphas = 0xff000000ff000000;
    const uint64_t first = pairAt(from), second = pairAt(from + 2);
    if (((first | second) & alphas) == 0) continue;
    if (!tinted && (first & second & alphas) == alphas) std::memcpy(to, from, 16);
    else layTogether(std::integral_constant<size_t, 4>());
  }
  for (; count > 0; --count, ++from, ++to) layTogether(std::integral_constant<size_t, 1>());
}

// The pixels before `end`, from the last one back: two at once.
void mirror(const uint32_t* end, std::span<uint32_t> row) {
  size_t done = 0;
  for (; done + 2 <= row.size(); done += 2) {
    const uint64_t pair = std::rotl(pairAt(end -= 2), 32);
    std::memcpy(&row[done], &pair, sizeof pair);
  }
  if (done < row.size()) row[done] = *--end;
}

// From one pixel towards another, by parts of 256.
uint32_t between(uint32_t a, uint32_t b, uint32_t part) {
  constexpr uint32_t redBlue = 0xff00ff, alphaGreen = 0xff00ff00;
  return (((a & redBlue) * (256 - part) + (b & redBlue) * part) >> 8 & redBlue) |
         (((a >> 8 & redBlue) * (256 - part) + (b >> 8 & redBlue) * part) & alphaGreen);
}

// What stands at any place on a leaf; nothing beside it.
uint32_t pixelAt(const Leaf& leaf, Vec2 place) {
  const bool inside = place.x >= 0 && place.y >= 0 && place.x < static_cast<float>(leaf.width) &&
                      place.y < static_cast<float>(leaf.height);
  if (!inside) return 0;
  const int x = std::max(0, static_cast<int>(place.x * 256) - 128);
  const int y = std::max(0, static_cast<int>(place.y * 256) - 128);
  const int column = x / 256, row = y / 256;
  const uint32_t* pixel = leaf.pixels.data() + row * leaf.width + column;
  const auto across = static_cast<uint32_t>(x % 256), down = static_cast<uint32_t>(y % 256);
  if (across == 0 && down == 0) return *pixel;
  const int right = column + 1 < leaf.width ? 1 : 0, below = row + 1 < leaf.height ? leaf.width : 0;
  return between(between(pixel[0], pixel[right], across), between(pixel[below], pixel[below + right], across), down);
}

// What a stretched, mirrored or turned patch shows in a row of the page, from column x on.
void look(const Leaf& leaf, const Patch& patch, int x, int y, std::vector<uint32_t>& row) {
  const Vec2 corner{patch.area.x, patch.area.y}, around{patch.around.x, patch.around.y};
  const Vec2 stretch{static_cast<float>(leaf.width) / patch.area.w, static_cast<float>(leaf.height) / patch.area.h};
  Vec2 start = (turned(Vec2{0.5f, static_cast<float>(y) + 0.5f} - corner - around, -patch.turn) + around) * stretch;
  Vec2 step = turned({1, 0}, -patch.turn) * stretch;
  if (patch.flip != SDL_FLIP_NONE) start.x = static_cast<float>(leaf.width) - start.x, step.x = -step.x;
  for (uint32_t& pixel : row) pixel = pixelAt(leaf, start + step * static_cast<float>(x++));
}

}  // namespace

void blend(const Patch& patch, const SDL_Rect& box, uint32_t* page, int columns) {
  static const Leaf dot{.pixels = {0xffffffff}, .width = 1, .height = 1};
  static thread_local std::vector<uint32_t> row;  // kept for its memory
  const Leaf& leaf = patch.leaf ? *patch.leaf : dot;
  const SDL_FRect& area = patch.area;
  const bool plain = !patch.leaf && patch.turn == 0;
  const bool unstretched = patch.leaf && patch.turn == 0 && area.w == static_cast<float>(leaf.width) &&
                           area.h == static_cast<float>(leaf.height);
  const bool solid = plain ? patch.color.a == 255 : unstretched && leaf.solid && patch.color == Color{};
  row.resize(static_cast<size_t>(box.w));
  if (plain) std::ranges::fill(row, packed(patch.color));
  const int left = box.x - static_cast<int>(area.x), top = static_cast<int>(area.y);
  for (int y = box.y; y < box.y + box.h; ++y) {
    const uint32_t* from = row.data();
    if (unstretched) {
      const uint32_t* line = leaf.pixels.data() + (y - top) * leaf.width;
      if (patch.flip == SDL_FLIP_NONE) from = line + left;
      else mirror(line + leaf.width - left, row);
    } else if (!plain) {
      look(leaf, patch, box.x, y, row);
    }
    uint32_t* to = page + y * columns + box.x;
    if (solid) std::copy_n(from, box.w, to);
    else lay(from, to, box.w, plain ? Color{} : patch.color);
  }
}
