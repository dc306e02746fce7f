#include "platform/sdl/page.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstring>

#include "platform/log.h"
#include "platform/sdl/blend.h"

namespace {

constexpr int tile = 64;  // pixels

// The pixels that a patch may touch.
SDL_Rect boxOf(const Patch& patch) {
  const Vec2 around{patch.around.x, patch.around.y}, corner{patch.area.x, patch.area.y};
  const Vec2 start = corner + around - turned(around, patch.turn);
  const Vec2 across = turned({patch.area.w, 0}, patch.turn), down = turned({0, patch.area.h}, patch.turn);
  const auto least = [](float from, float a, float b) {
    return static_cast<int>(std::floor(from + std::min(a, 0.0f) + std::min(b, 0.0f)));
  };
  const auto most = [](float from, float a, float b) {
    return static_cast<int>(std::ceil(from + std::max(a, 0.0f) + std::max(b, 0.0f)));
  };
  const int x = least(start.x, across.x, down.x), y = least(start.y, across.y, down.y);
  const SDL_Rect box{x, y, most(start.x, across.x, down.x) - x, most(start.y, across.y, down.y) - y};
  SDL_Rect seen{};
  SDL_IntersectRect(&box, &patch.clip, &seen);
  return seen;
}

uint64_t mixed(uint64_t sum, uint64_t value) { return (std::rotl(sum, 29) ^ value) * 0x9e3779b97f4a7c15u; }

uint64_t sumOf(const Patch& patch) {
  using Words = std::array<uint64_t, 8>;
  static_assert(sizeof(Patch) == sizeof(Words), "a patch has gaps, in which there may be anything");
  uint64_t sum = 0;
  for (const uint64_t word : std::bit_cast<Words>(patch)) sum = mixed(sum, word);
  return sum;
}

}  // namespace

void Page::renew(int width, int height) {
  if (width != width_ || height != height_) {
    width_ = width, height_ = height;
    columns_ = (width + tile - 1) / tile;
    if (card_) {
      if (texture_) SDL_DestroyTexture(texture_);
      texture_ = SDL_CreateTexture(card_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
      if (!texture_) diary::error(std::string("no room for the picture of the window: ") + SDL_GetError());
    } else {
      pixels_.assign(static_cast<size_t>(width) * static_cast<size_t>(height), 0xff000000);
    }
  }
  shown_.clear();
  drawn_.clear();
}

const std::vector<SDL_Rect>& Page::draw(std::span<const Patch> patches) {
  changed_.clear();
  const bool still = !patches.empty() && patches.size() == drawn_.size() &&
                     std::memcmp(patches.data(), drawn_.data(), patches.size_bytes()) == 0;
  if (still) return changed_;
  drawn_.assign(patches.begin(), patches.end());
  // What moves below a picture that fills the page is not seen.
  const auto ground =
      std::ranges::find_if(patches.rbegin(), patches.rend(), [this](const Patch& patch) { return hidesAll(patch); });
  if (ground != patches.rend()) patches = patches.last(static_cast<size_t>(ground - patches.rbegin()) + 1);
  compare(patches);
  if (card_) SDL_SetRenderTarget(card_, texture_);
  for (const SDL_Rect& box : card_ ? changed_ : strips_) {
    for (size_t i = 0; i < patches.size(); ++i) {
      SDL_Rect clip;
      if (!SDL_IntersectRect(&boxes_[i], &box, &clip)) continue;
      if (card_) draw(patches[i], clip);
      else blend(patches[i], clip, pixels_.data(), width_);
    }
  }
  if (card_) {
    SDL_RenderSetClipRect(card_, nullptr);
    SDL_SetRenderTarget(card_, nullptr);
  }
  return changed_;
}

bool Page::copy(const SDL_Rect& box, Uint32 format, void* to, int pitch) const {
  if (!card_) {
    // Row by row: of several at once, SDL 3 copies whole lines, and so writes past the end of the window's memory.
    for (int y = 0; y < box.h; ++y) {
      const uint32_t* from = pixels_.data() + (box.y + y) * width_ + box.x;
      uint8_t* row = static_cast<uint8_t*>(to) + y * pitch;
      if (SDL_ConvertPixels(box.w, 1, SDL_PIXELFORMAT_RGB888, from, box.w * 4, format, row, pitch) != 0) return false;
    }
    return true;
  }
  SDL_SetRenderTarget(card_, texture_);
  const bool read = SDL_RenderReadPixels(card_, &box, format, to, pitch) == 0;
  SDL_SetRenderTarget(card_, nullptr);
  return read;
}

bool Page::hidesAll(const Patch& patch) const {
  const SDL_Rect &clip = patch.clip, page{0, 0, width_, height_};
  const SDL_FRect& area = patch.area;
  const bool solid = patch.color.a == 255 && (!patch.leaf || patch.leaf->solid);
  return solid && patch.turn == 0 && SDL_RectEquals(&clip, &page) && area.x <= 0 && area.y <= 0 &&
         area.x + area.w >= static_cast<float>(width_) && area.y + area.h >= static_cast<float>(height_);
}

void Page::compare(std::span<const Patch> patches) {
  strips_.clear();
  boxes_.clear();
  wanted_.assign(static_cast<size_t>(columns_ * ((height_ + tile - 1) / tile)), 1);
  const SDL_Rect page{0, 0, width_, height_};
  for (const Patch& patch : patches) {
    SDL_Rect& box = boxes_.emplace_back(boxOf(patch));
    if (!SDL_IntersectRect(&box, &page, &box)) continue;
    const uint64_t sum = sumOf(patch);
    for (int y = box.y / tile; y <= (box.y + box.h - 1) / tile; ++y) {
      uint64_t* row = wanted_.data() + y * columns_;
      for (int x = box.x / tile; x <= (box.x + box.w - 1) / tile; ++x) row[x] = mixed(row[x], sum);
    }
  }
  const bool anew = shown_.size() != wanted_.size();
  for (int i = 0; i < static_cast<int>(wanted_.size()); ++i) {
    if (!anew && shown_[static_cast<size_t>(i)] == wanted_[static_cast<size_t>(i)]) continue;
    const int x = i % columns_ * tile, y = i / columns_ * tile;
    if (strips_.empty() || strips_.back().y != y || strips_.back().x + strips_.back().w != x) {
      strips_.push_back({x, y, 0, std::min(tile, height_ - y)});
    }
    strips_.back().w += std::min(tile, width_ - x);
  }
  for (const SDL_Rect& box : strips_) spread(box);
  std::swap(shown_, wanted_);
}

// Adds a box; those that touch each other become one.
void Page::spread(SDL_Rect box) {
  for (size_t i = 0; i < changed_.size();) {
    const SDL_Rect wide{changed_[i].x - 1, changed_[i].y - 1, changed_[i].w + 2, changed_[i].h + 2};
    if (!SDL_HasIntersection(&wide, &box)) {
      ++i;
      continue;
    }
    SDL_UnionRect(&box, &changed_[i], &box);
    changed_.erase(changed_.begin() + static_cast<long>(i));
    i = 0;
  }
  changed_.push_back(box);
}

void Page::draw(const Patch& patch, const SDL_Rect& clip) {
  SDL_RenderSetClipRect(card_, &clip);
  const auto [r, g, b, a] = patch.color;
  const SDL_FRect& area = patch.area;
  if (patch.leaf) {
    SDL_Texture* texture = patch.leaf->texture;
    SDL_SetTextureColorMod(texture, r, g, b);
    SDL_SetTextureAlphaMod(texture, a);
    SDL_RenderCopyExF(card_, texture, nullptr, &area, patch.turn, &patch.around, patch.flip);
    return;
  }
  SDL_SetRenderDrawBlendMode(card_, a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  SDL_SetRenderDrawColor(card_, r, g, b, a);
  if (patch.turn == 0) {
    SDL_RenderFillRectF(card_, &area);
    return;
  }
  SDL_Vertex corners[4];
  const Vec2 half{area.w / 2, area.h / 2}, middle = Vec2{area.x, area.y} + half;
  const Vec2 ways[] = {{-half.x, -half.y}, {half.x, -half.y}, {half.x, half.y}, {-half.x, half.y}};
  for (size_t i = 0; i < 4; ++i) {
    const Vec2 corner = middle + turned(ways[i], patch.turn);
    corners[i] = {{corner.x, corner.y}, {r, g, b, a}, {0, 0}};
  }
  const int triangles[] = {0, 1, 2, 0, 2, 3};
  SDL_RenderGeometry(card_, nullptr, corners, 4, triangles, 6);
}
