// The picture that is shown. Each time it is handed everything that is to be seen, and draws only where that has changed:
// while nothing moves, there is nothing to do.
#pragma once

#include <SDL.h>

#include <cstdint>
#include <span>
#include <vector>

#include "platform/geometry.h"

// A colour as the page's pixels are: 0xaarrggbb.
constexpr uint32_t packed(Color c) {
  return static_cast<uint32_t>(c.a) << 24 | static_cast<uint32_t>(c.r) << 16 | static_cast<uint32_t>(c.g) << 8 | c.b;
}

// Painted, and ready to be drawn as often as it is to be seen.
struct Leaf {
  std::vector<uint32_t> pixels;    // packed; none when a graphics card keeps them ...
  SDL_Texture* texture = nullptr;  // ... as this
  int width = 0, height = 0, left = 0, top = 0;
  bool solid = false;  // every pixel hides what is below
};

// A box of one colour, or a leaf.
struct Patch {
  const Leaf* leaf = nullptr;
  uint32_t contents = 0;  // another number for every leaf that was ever painted
  Color color;            // of the box, or a tint
  SDL_FRect area{};
  float turn = 0;  // clockwise around a point, counted from the area's corner
  SDL_RendererFlip flip = SDL_FLIP_NONE;
  SDL_FPoint around{};
  SDL_Rect clip{};
};

class Page {
 public:
  // Without a graphics card, it is drawn in memory.
  explicit Page(SDL_Renderer* card) : card_(card) {}
  ~Page() {
    if (texture_) SDL_DestroyTexture(texture_);
  }
  Page(const Page&) = delete;
  Page& operator=(const Page&) = delete;

  // A new size, or lost contents: everything is drawn again.
  void renew(int width, int height);
  // What is to be seen, from the lowest to the topmost; returns the boxes that were drawn anew.
  const std::vector<SDL_Rect>& draw(std::span<const Patch> patches);
  // Copies a part of it, as pixels of another format; false when it cannot be read.
  bool copy(const SDL_Rect& box, Uint32 format, void* to, int pitch) const;
  SDL_Texture* texture() const { return texture_; }

 private:
  void compare(std::span<const Patch> patches);
  void spread(SDL_Rect box);
  void draw(const Patch& patch, const SDL_Rect& clip);
  bool hidesAll(const Patch& patch) const;

  SDL_Renderer* card_;
  SDL_Texture* texture_ = nullptr;
  std::vector<uint32_t> pixels_;  // without a card
  int width_ = 0, height_ = 0, columns_ = 0;
  std::vector<Patch> drawn_;              // that were handed over last
  std::vector<SDL_Rect> boxes_;           // that each patch touches
  std::vector<uint64_t> shown_, wanted_;  // for each tile of the page, a sum of all patches that touch it
  std::vector<SDL_Rect> strips_;          // rows of tiles that changed
  std::vector<SDL_Rect> changed_;         // the same, joined to boxes that lie apart from each other
};
