#include "platform/sdl/page.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

#include "platform/log.h"

namespace {

constexpr int tile = 64;  // pixels

// The pixels that a patch may touch.
SDL_Rect boxOf(const Patch& patch) {
  const SDL_FRect& area = patch.area;
  SDL_Rect box{static_cast<int>(std::floor(area.x)), static_cast<int>(std::floor(area.y)), 0, 0};
  box.w = static_cast<int>(std::ceil(area.x + area.w)) - box.x;
  box.h = static_cast<int>(std::ceil(area.y + area.h)) - box.y;
  if (patch.turn != 0) {
    const float x = std::max(patch.around.x, area.w - patch.around.x),
                y = std::max(patch.around.y, area.h - patch.around.y);
    const int reach = static_cast<int>(std::ceil(Vec2{x, y}.length())) + 2;
    const Vec2 middle{area.x + patch.around.x, area.y + patch.around.y};
    box = {static_cast<int>(middle.x) - reach, static_cast<int>(middle.y) - reach, 2 * reach + 1, 2 * reach + 1};
  }
  SDL_Rect seen{};
  SDL_IntersectRect(&box, &patch.clip, &seen);
  return seen;
}

uint64_t mixed(uint64_t sum, uint64_t value) { return (std::rotl(sum, 29) ^ value) * 0x9e3779b97f4a7c15u; }

uint64_t sumOf(const Patch& patch) {
  using Words = std::array<uint64_t, 9>;
  static_assert(sizeof(Patch) == sizeof(Words), "a patch has gaps, in which there may be anything");
  uint64_t sum = 0;
  for (const uint64_t word : std::bit_cast<Words>(patch)) sum = mixed(sum, word);
  return sum;
}

}  // namespace

void Page::renew(int width, int height) {
  if (!page_ || width != width_ || height != height_) {
    SDL_DestroyTexture(page_);
    page_ = SDL_CreateTexture(&renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
    if (!page_) diary::error(std::string("no room for the picture of the window: ") + SDL_GetError());
    width_ = width, height_ = height;
    columns_ = (width + tile - 1) / tile;
  }
  shown_.clear();
}

const std::vector<SDL_Rect>& Page::draw(std::span<const Patch> patches) {
  // What moves below a picture that fills the page is not seen.
  const auto ground =
      std::ranges::find_if(patches.rbegin(), patches.rend(), [this](const Patch& patch) { return hidesAll(patch); });
  if (ground != patches.rend()) patches = patches.last(static_cast<size_t>(ground - patches.rbegin()) + 1);
  compare(patches);
  SDL_SetRenderTarget(&renderer_, page_);
  for (const SDL_Rect& box : changed_) {
    for (size_t i = 0; i < patches.size(); ++i) {
      SDL_Rect clip;
      if (SDL_IntersectRect(&boxes_[i], &box, &clip)) draw(patches[i], clip);
    }
  }
  SDL_RenderSetClipRect(&renderer_, nullptr);
  SDL_SetRenderTarget(&renderer_, nullptr);
  return changed_;
}

bool Page::hidesAll(const Patch& patch) const {
  const SDL_Rect &clip = patch.clip, page{0, 0, width_, height_};
  const SDL_FRect& area = patch.area;
  return patch.rim == 0 && patch.turn == 0 && SDL_RectEquals(&clip, &page) && area.x <= 0 && area.y <= 0 &&
         area.x + area.w >= static_cast<float>(width_) && area.y + area.h >= static_cast<float>(height_);
}

void Page::compare(std::span<const Patch> patches) {
  changed_.clear();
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
  if (shown_ == wanted_) return;
  if (shown_.size() != wanted_.size()) {
    changed_.push_back(page);
  } else {
    for (int i = 0; i < static_cast<int>(wanted_.size()); ++i) {
      if (shown_[static_cast<size_t>(i)] == wanted_[static_cast<size_t>(i)]) continue;
      const int x = i % columns_ * tile, y = i / columns_ * tile;
      spread({x, y, std::min(tile, width_ - x), std::min(tile, height_ - y)});
    }
  }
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
  SDL_RenderSetClipRect(&renderer_, &clip);
  const auto [r, g, b, a] = patch.color;
  const SDL_FRect& area = patch.area;
  if (!patch.texture) {
    SDL_SetRenderDrawBlendMode(&renderer_, a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    SDL_SetRenderDrawColor(&renderer_, r, g, b, a);
    if (patch.turn == 0) {
      SDL_RenderFillRectF(&renderer_, &area);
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
    SDL_RenderGeometry(&renderer_, nullptr, corners, 4, triangles, 6);
    return;
  }
  SDL_SetTextureColorMod(patch.texture, r, g, b);
  SDL_SetTextureAlphaMod(patch.texture, a);
  SDL_SetTextureBlendMode(patch.texture, SDL_BLENDMODE_BLEND);
  if (card_ || patch.rim < 0) {
    SDL_RenderCopyExF(&renderer_, patch.texture, nullptr, &area, patch.turn, &patch.around, patch.flip);
    return;
  }
  // What hides everything below is copied as it is, which takes a twentieth of the time; only the rim is blended.
  const int x = static_cast<int>(area.x), y = static_cast<int>(area.y), w = static_cast<int>(area.w),
            h = static_cast<int>(area.h);
  const int rim = patch.rim, width = w - 2 * rim, height = h - 2 * rim;
  const auto part = [&](int px, int py, int pw, int ph) {
    const SDL_Rect from{px, py, pw, ph}, to{x + px, y + py, pw, ph};
    if (pw > 0 && ph > 0 && SDL_HasIntersection(&to, &clip)) SDL_RenderCopy(&renderer_, patch.texture, &from, &to);
  };
  part(0, 0, w, rim);
  part(0, rim, rim, height);
  part(rim + width, rim, rim, height);
  part(0, rim + height, w, rim);
  SDL_SetTextureBlendMode(patch.texture, SDL_BLENDMODE_NONE);
  part(rim, rim, width, height);
}
