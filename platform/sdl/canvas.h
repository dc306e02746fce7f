// Draws with SDL: into a window, or into memory, which needs no display.
//
// Pictures, frames and texts are painted once, in the size and colours in which they are shown, and kept as finished
// sheets until they have not been seen for a while.
#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <unordered_map>

#include "platform/canvas.h"
#include "platform/sdl/fonts.h"

struct Painted;
struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Texture;

class SdlCanvas : public Canvas {
 public:
  // On a window's renderer, which has to live longer.
  explicit SdlCanvas(SDL_Renderer& renderer);
  // In memory.
  SdlCanvas(int width, int height);
  ~SdlCanvas() override;
  SdlCanvas(const SdlCanvas&) = delete;
  SdlCanvas& operator=(const SdlCanvas&) = delete;

  Vec2 size() const override;
  void clear(Color color) override;
  void clip(const Spot* box) override;
  void fill(const Spot& spot, Color color) override;
  void picture(Picture picture, const Spot& spot, Color tint) override;
  void frame(const FrameLook& look, const Spot& spot, Color tint, float unit) override;
  void text(std::string_view markup, const TextLook& look, const Spot& spot, float opacity) override;
  Vec2 measure(std::string_view markup, const TextLook& look, float width) override;

  // Everything is drawn: shows it, and lets go of what was not seen for long.
  void finish();
  // The device lost its pictures: all are painted anew.
  void forget();

  // What stands on the canvas.
  Bitmap read();
  void savePng(const std::filesystem::path& file);

  // Bytes of finished sheets; the longest unseen go when there are more than the limit.
  size_t kept() const { return bytes_; }
  size_t limit = size_t{256} << 20;
  // Painting does not hold up the game for longer than this: what is still missing comes with the next pictures.
  std::chrono::milliseconds patience{30};

 private:
  struct Sheet {
    SDL_Texture* texture = nullptr;
    int width = 0, height = 0, left = 0, top = 0;
    int spotWidth = 0, spotHeight = 0;
    int rim = 0;  // inside of it, every pixel hides what is below
    uint32_t asked = 0;
    const PictureSource* source = nullptr;
  };
  using Paint = std::function<Painted()>;

  void show(std::string& key, int width, int height, const Spot& spot, Color tint, const PictureSource* source,
            const Paint& paint);
  void fill(Sheet& sheet, const Painted& painted, int width, int height);
  void drop(Sheet& sheet);
  void put(const Sheet& sheet, const Spot& spot, Color tint);
  bool outside(const Spot& spot, float margin) const;

  SDL_Surface* memory_ = nullptr;
  SDL_Renderer* renderer_;
  bool software_;
  Fonts fonts_;
  Vec2 clipStart_, clipEnd_;
  std::unordered_map<std::string, Sheet> sheets_;
  std::unordered_map<const PictureSource*, Sheet*> newest_;  // of each picture, without a tint
  uint32_t now_ = 1;  // counts finished pictures
  size_t bytes_ = 0;
  std::chrono::steady_clock::duration painting_{};  // for this picture
};
