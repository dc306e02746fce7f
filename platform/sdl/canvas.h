// Draws with SDL: into a window, or into memory, which needs no display.
//
// Pictures, frames and texts are painted once, in the size and colours in which they are shown, and kept as finished
// sheets until they have not been seen for a while. Only what changed since the last picture is drawn (platform/sdl/page.h).
#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <future>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/canvas.h"
#include "platform/sdl/fonts.h"
#include "platform/sdl/page.h"
#include "platform/sdl/workers.h"

struct Painted;

class SdlCanvas : public Canvas {
 public:
  // In a window, with its graphics card or without one. Both have to live longer.
  SdlCanvas(SDL_Window& window, SDL_Renderer* card);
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

  // Everything is drawn: shows it, and lets go of what was not seen for long. False when pictures are still being
  // painted; they come with the next ones. What has to appear as a whole is only shown when nothing is missing.
  bool finish(bool whole = false);
  // Whether the last picture was the same as the one before.
  bool still() const { return still_; }
  // The window has another size, or lost its picture: all of it is drawn again.
  void renew();
  // The device lost its pictures: all are painted anew.
  void forget();

  // What stands on the canvas; anew: after all of it was drawn again.
  Bitmap read(bool anew = false);
  void savePng(const std::filesystem::path& file);

  // Bytes of finished sheets; the longest unseen go when there are more than the limit.
  size_t kept() const { return bytes_; }
  size_t limit = size_t{256} << 20;
  // Pictures are painted beside the game, which waits for them no longer than this.
  std::chrono::milliseconds patience{30};

 private:
  struct Sheet {
    Leaf leaf;
    uint32_t number = 0;  // none: there is nothing on it
    int spotWidth = 0, spotHeight = 0;
    uint32_t asked = 0;
    Color tint;
    bool painted = false;
    const PictureSource* source = nullptr;
    std::future<Leaf> coming;
  };
  struct Step {
    const Sheet* sheet;  // none: a plain colour
    const Sheet* other;  // to be stretched when the sheet is not there
    Spot spot;
    Color color;
    SDL_Rect clip;
    int missing = 0;  // columns of a frame that is wider than its sheet
  };

  std::pair<Sheet&, bool> ask(const std::string& key, int width, int height, const PictureSource* source);
  template <class Paint>
  void show(std::string& key, int width, int height, const Spot& spot, Color tint, const PictureSource* source,
            const Paint& paint, int missing = 0);
  void order(Sheet& sheet, std::function<Painted()> paint, Color tint);
  static Leaf prepare(const std::function<Painted()>& paint, Color tint);
  void fill(Sheet& sheet, Leaf leaf);
  void drop(Sheet& sheet);
  void collect();
  const std::vector<SDL_Rect>& draw();
  std::optional<Patch> place(const Step& step) const;
  void lay(Patch patch, int missing);
  void present(const std::vector<SDL_Rect>& changed);
  void tidy();
  bool outside(const Spot& spot, float margin) const;

  SDL_Window* window_ = nullptr;
  SDL_Renderer* card_ = nullptr;
  std::optional<Page> page_;
  int width_ = 0, height_ = 0;
  Fonts fonts_;
  Vec2 clipStart_, clipEnd_;
  SDL_Rect clip_{};
  std::vector<Step> steps_;
  std::vector<Patch> patches_;  // kept for its memory
  std::unordered_map<std::string, Sheet> sheets_;
  std::unordered_map<const PictureSource*, Sheet*> newest_;  // of each picture, without a tint
  std::vector<Sheet*> coming_;
  uint32_t now_ = 1;  // counts finished pictures
  uint32_t sheetsMade_ = 0;
  size_t bytes_ = 0;
  bool still_ = false;
  Workers<Leaf> workers_;  // the last member: they end first
};
