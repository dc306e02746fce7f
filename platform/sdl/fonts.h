// The letters of all texts. Each character comes from the first font that has it. Several threads may ask.
#pragma once

#include <SDL_ttf.h>

#include <filesystem>
#include <mutex>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/pictures/bitmap.h"

class Fonts {
 public:
  // Opens what lies in assets/fonts, then the fonts of the system; throws a std::runtime_error when none has Chinese
  // letters.
  explicit Fonts(const std::filesystem::path& installed = "/usr/share/fonts");
  ~Fonts();
  Fonts(const Fonts&) = delete;
  Fonts& operator=(const Fonts&) = delete;

  // How far the pen moves on, in parts of the type size.
  float advance(char32_t character);
  // The letter around a pen at 0, 0 on the base line.
  const Mask& letter(char32_t character, int pixels);
  // The same, wider all around.
  const Mask& edge(char32_t character, int pixels, float width);
  // One character by itself, for the painter.
  Mask sign(std::string_view character, int pixels);

  // Above the base line: where the middle of a letter lies, in parts of the type size.
  static constexpr float middle = 0.352f;

  // Lets go of letters when there are very many. No letter may be in use.
  void tidy();

 private:
  struct Font {
    TTF_Font* font;
    int pixels;
    void* file;  // where it stands in memory
    size_t bytes;
  };
  bool open(const std::filesystem::path& file);
  void close();
  std::vector<Font>::iterator find(char32_t character);
  TTF_Font* fontOf(char32_t character, int pixels);

  std::recursive_mutex mutex_;
  std::vector<Font> fonts_;
  std::unordered_map<char32_t, float> advances_;
  std::unordered_map<uint64_t, Mask> letters_;
  size_t bytes_ = 0;
};
