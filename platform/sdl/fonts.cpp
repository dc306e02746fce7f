#include "platform/sdl/fonts.h"

#include <SDL_ttf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <map>
#include <stdexcept>
#include <string>

#include "platform/content.h"
#include "platform/log.h"
#include "platform/utf8.h"

namespace fs = std::filesystem;

namespace {

constexpr int measured = 1000;  // pixels at which advances are read
constexpr size_t room = 24 << 20;

constexpr std::u32string_view chinese = U"战剑药术";  // letters that no other language writes like this

// For Chinese, and for signs: of each list, the first that is installed.
constexpr std::array<std::string_view, 3> systemFonts[] = {
    {"wqy-microhei.ttc", "NotoSansCJK-Regular.ttc", "wqy-zenhei.ttc"},
    {"Symbola_hint.ttf", "Symbola.ttf", "Symbola.otf"},
};

// Every distribution keeps them in folders of its own.
std::vector<fs::path> fontFiles(const fs::path& installed) {
  std::vector<fs::path> files;
  std::error_code missing;
  for (const auto& entry : fs::directory_iterator(contentFile("assets/fonts"), missing)) {
    const fs::path ending = entry.path().extension();
    if (ending == ".ttf" || ending == ".ttc" || ending == ".otf") files.push_back(entry.path());
  }
  std::ranges::sort(files);
  std::map<std::string, fs::path> found;
  constexpr auto options = fs::directory_options::skip_permission_denied;
  for (fs::recursive_directory_iterator entry(installed, options, missing), end; entry != end;
       entry.increment(missing)) {
    found.emplace(entry->path().filename(), entry->path());
  }
  for (const auto& names : systemFonts) {
    const auto name =
        std::ranges::find_if(names, [&](std::string_view each) { return found.contains(std::string(each)); });
    if (name != names.end()) files.push_back(found[std::string(*name)]);
  }
  return files;
}

// The solid star of the main font is far easier to read than the small hollow one that other fonts have.
char32_t drawnAs(char32_t c) { return c == U'⭐' ? U'★' : c; }

Mask grown(const Mask& letter, float width) {
  const int reach = static_cast<int>(std::ceil(width));
  Mask result{letter.x - reach, letter.y - reach, letter.width + 2 * reach, letter.height + 2 * reach, {}};
  result.cover.resize(static_cast<size_t>(result.width * result.height));
  for (int dy = -reach; dy <= reach; ++dy) {
    for (int dx = -reach; dx <= reach; ++dx) {
      const float inside = width + 0.5f - Vec2{static_cast<float>(dx), static_cast<float>(dy)}.length();
      const int part = static_cast<int>(std::clamp(inside, 0.0f, 1.0f) * 256);
      if (part == 0) continue;
      for (int y = 0; y < letter.height; ++y) {
        const uint8_t* from = letter.cover.data() + y * letter.width;
        uint8_t* to = result.cover.data() + (y + dy + reach) * result.width + dx + reach;
        for (int x = 0; x < letter.width; ++x) to[x] = std::max(to[x], static_cast<uint8_t>(from[x] * part >> 8));
      }
    }
  }
  return result;
}

}  // namespace

Fonts::Fonts(const fs::path& installed) {
  if (TTF_Init() != 0) throw std::runtime_error(std::string("the fonts cannot be used: ") + TTF_GetError());
  for (const fs::path& file : fontFiles(installed)) {
    if (!open(file)) diary::note(file.string() + " cannot be read as a font: " + TTF_GetError());
  }
  if (std::ranges::all_of(chinese, [this](char32_t letter) { return find(letter) != fonts_.end(); })) return;
  close();
  throw std::runtime_error(
      "no font with Chinese letters was found: install WenQuanYi Micro Hei (on Debian the package fonts-wqy-microhei), "
      "or put a .ttf file with them into assets/fonts");
}

Fonts::~Fonts() { close(); }

// Each letter is read from several places of the file: it stands in memory, or every one would ask the system.
bool Fonts::open(const fs::path& file) {
  const int handle = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
  if (handle < 0) return false;
  struct stat state {};
  const size_t bytes = fstat(handle, &state) == 0 ? static_cast<size_t>(state.st_size) : 0;
  void* start = bytes > 0 ? mmap(nullptr, bytes, PROT_READ, MAP_PRIVATE, handle, 0) : MAP_FAILED;
  ::close(handle);
  if (start == MAP_FAILED) return false;
  TTF_Font* font = TTF_OpenFontRW(SDL_RWFromConstMem(start, static_cast<int>(bytes)), 1, measured);
  if (!font) {
    munmap(start, bytes);
    return false;
  }
  TTF_SetFontHinting(font, TTF_HINTING_LIGHT);
  fonts_.push_back({font, measured, start, bytes});
  return true;
}

void Fonts::close() {
  for (const Font& font : fonts_) {
    TTF_CloseFont(font.font);
    munmap(font.file, font.bytes);
  }
  TTF_Quit();
}

std::vector<Fonts::Font>::iterator Fonts::find(char32_t character) {
  const auto has = [&](const Font& font) { return TTF_GlyphIsProvided32(font.font, character) != 0; };
  return std::ranges::find_if(fonts_, has);
}

// The first font draws a box for what none has: whoever typed it sees that it is missing.
TTF_Font* Fonts::fontOf(char32_t character, int pixels) {
  const auto found = find(character);
  Font& font = found == fonts_.end() ? fonts_.front() : *found;
  if (font.pixels != pixels) TTF_SetFontSize(font.font, font.pixels = pixels);
  return font.font;
}

float Fonts::advance(char32_t character) {
  const std::scoped_lock lock(mutex_);
  character = drawnAs(character);
  const auto [entry, isNew] = advances_.try_emplace(character);
  if (isNew && !unseen(character)) {
    int pixels = 0;
    TTF_GlyphMetrics32(fontOf(character, measured), character, nullptr, nullptr, nullptr, nullptr, &pixels);
    entry->second = static_cast<float>(pixels) / measured;
  }
  return entry->second;
}

const Mask& Fonts::letter(char32_t character, int pixels) { return edge(character, pixels, 0); }

const Mask& Fonts::edge(char32_t character, int pixels, float width) {
  const std::scoped_lock lock(mutex_);
  character = drawnAs(character);
  pixels = std::clamp(pixels, 1, 2000);
  const auto tenths = static_cast<uint64_t>(std::clamp(width, 0.0f, 100.0f) * 10);
  const auto [entry, isNew] = letters_.try_emplace(character | static_cast<uint64_t>(pixels) << 32 | tenths << 48);
  Mask& mask = entry->second;
  if (!isNew || unseen(character)) return mask;
  if (tenths > 0) {
    mask = grown(letter(character, pixels), width);
  } else {
    TTF_Font* font = fontOf(character, pixels);
    SDL_Surface* drawn = TTF_RenderGlyph32_Blended(font, character, {255, 255, 255, 255});
    if (!drawn) return mask;  // a space
    int left = 0, top = 0;
    TTF_GlyphMetrics32(font, character, &left, nullptr, nullptr, &top, nullptr);
    mask = {std::min(left, 0), -std::max(TTF_FontAscent(font), top), drawn->w, drawn->h, {}};
    mask.cover.reserve(static_cast<size_t>(drawn->w * drawn->h));
    for (int y = 0; y < drawn->h; ++y) {
      const auto* row = reinterpret_cast<const uint32_t*>(static_cast<const uint8_t*>(drawn->pixels) + y * drawn->pitch);
      for (int x = 0; x < drawn->w; ++x) mask.cover.push_back(static_cast<uint8_t>(row[x] >> 24));
    }
    SDL_FreeSurface(drawn);
    mask = mask.trimmed();
  }
  bytes_ += mask.cover.size() + sizeof(Mask);
  return mask;
}

Mask Fonts::sign(std::string_view character, int pixels) {
  if (character.empty()) return {};
  const std::scoped_lock lock(mutex_);
  Mask mask = letter(takeCharacter(character), pixels);
  mask.x = mask.y = 0;
  return mask;
}

void Fonts::tidy() {
  const std::scoped_lock lock(mutex_);
  if (bytes_ < room) return;
  letters_.clear();
  bytes_ = 0;
}
