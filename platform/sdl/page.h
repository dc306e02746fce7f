// The picture that is shown. Each time it is handed everything that is to be seen, and draws only where that has changed:
// while nothing moves, there is nothing to do.
#pragma once

#include <SDL.h>

#include <cstdint>
#include <span>
#include <vector>

#include "platform/geometry.h"

// A box of one colour, or a texture.
struct Patch {
  SDL_Texture* texture = nullptr;
  uint64_t contents = 0;  // another number for every texture that was ever made
  SDL_FRect area{};
  float turn = 0;  // clockwise around a point, counted from the area's corner
  SDL_FPoint around{};
  SDL_RendererFlip flip = SDL_FLIP_NONE;
  SDL_Rect clip{};
  Color color;     // of the box, or a tint
  int rim = -1;    // inside of it, every pixel hides what is below; -1 when nothing does
};

class Page {
 public:
  // Without a graphics card it is quicker to copy what hides everything below than to blend it.
  Page(SDL_Renderer& renderer, bool card) : renderer_(renderer), card_(card) {}
  ~Page() { SDL_DestroyTexture(page_); }
  Page(const Page&) = delete;
  Page& operator=(const Page&) = delete;

  // A new size, or lost contents: everything is drawn again.
  void renew(int width, int height);
  // What is to be seen, from the lowest to the topmost; returns the boxes that were drawn anew.
  const std::vector<SDL_Rect>& draw(std::span<const Patch> patches);
  SDL_Texture* texture() const { return page_; }

 private:
  void compare(std::span<const Patch> patches);
  void spread(SDL_Rect box);
  void draw(const Patch& patch, const SDL_Rect& clip);

  bool hidesAll(const Patch& patch) const;

  SDL_Renderer& renderer_;
  bool card_;
  SDL_Texture* page_ = nullptr;
  int width_ = 0, height_ = 0, columns_ = 0;
  std::vector<SDL_Rect> boxes_;           // that each patch touches
  std::vector<uint64_t> shown_, wanted_;  // for each tile of the page, a sum of all patches that touch it
  std::vector<SDL_Rect> changed_;         // apart from each other
};
