#include "platform/sdl/canvas.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <vector>

#include "platform/log.h"
#include "platform/sdl/painted.h"
#include "platform/theme.h"

namespace {

constexpr Color white{255, 255, 255, 255};
constexpr Uint32 format = SDL_PIXELFORMAT_ARGB8888;
constexpr uint32_t longUnseen = 600;  // pictures

[[noreturn]] void fail(const char* what) { throw std::runtime_error(std::string(what) + ": " + SDL_GetError()); }

int pixels(float length) { return static_cast<int>(std::lround(std::clamp(length, 0.0f, 8192.0f))); }

// The nearest edge between two pixels. Halves are common, and their rounding errors must not part neighbours.
int edge(float place) { return static_cast<int>(std::floor(std::clamp(place, -16384.0f, 16384.0f) + 0.51f)); }

SDL_Rect between(Vec2 from, Vec2 to) {
  const int left = edge(from.x), top = edge(from.y);
  return {left, top, std::max(0, edge(to.x) - left), std::max(0, edge(to.y) - top)};
}

// A little more than the exact size, so that neighbours on a grid leave no gap.
int filling(float length) { return pixels(std::ceil(length - 0.05f)); }

// The bytes of plain values and texts in a row: equal keys mean equal sheets. The text is used again for each key.
template <class... Values>
std::string& keyOf(char kind, const Values&... values) {
  static thread_local std::string key;
  key.assign(1, kind);
  const auto add = [](const auto& value) {
    if constexpr (std::is_convertible_v<decltype(value), std::string_view>) {
      key.append(value);
    } else {
      static_assert(std::is_trivially_copyable_v<std::remove_cvref_t<decltype(value)>>);
      key.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
  };
  (add(values), ...);
  return key;
}

Bitmap tinted(Bitmap picture, Color tint) {
  for (int y = 0; y < picture.height(); ++y) {
    Color* row = picture.row(y);
    for (int x = 0; x < picture.width(); ++x) row[x] = row[x] * tint;
  }
  return picture;
}

// How far from its edges a picture has pixels through which something shows.
int rimOf(const Bitmap& picture) {
  const int w = picture.width(), h = picture.height();
  int rim = 0;
  for (int y = 0; y < h; ++y) {
    const Color* row = picture.row(y);
    const int fromEdge = std::min(y, h - 1 - y);
    for (int x = 0; x < w && fromEdge >= rim; ++x) {
      if (row[x].a != 255) rim = std::max(rim, 1 + std::min({fromEdge, x, w - 1 - x}));
    }
  }
  return rim;
}

}  // namespace

SdlCanvas::SdlCanvas(SDL_Renderer& renderer) : renderer_(&renderer) {
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(renderer_, &info);
  software_ = (info.flags & SDL_RENDERER_SOFTWARE) != 0;
  clip(nullptr);
}

SdlCanvas::SdlCanvas(int width, int height)
    : memory_(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, format)),
      renderer_(memory_ ? SDL_CreateSoftwareRenderer(memory_) : nullptr),
      software_(true) {
  if (!renderer_) {
    SDL_FreeSurface(memory_);
    fail("there is no memory to draw on");
  }
  clip(nullptr);
  patience = std::chrono::hours(1);  // nobody waits for it
}

SdlCanvas::~SdlCanvas() {
  forget();
  if (!memory_) return;
  SDL_DestroyRenderer(renderer_);
  SDL_FreeSurface(memory_);
}

Vec2 SdlCanvas::size() const {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(renderer_, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

void SdlCanvas::clear(Color color) {
  SDL_SetRenderDrawColor(renderer_, color.r, color.g, color.b, color.a);
  SDL_RenderClear(renderer_);
}

void SdlCanvas::clip(const Spot* box) {
  clipStart_ = {0, 0};
  clipEnd_ = size();
  if (box) {
    clipStart_ = box->middle - box->size / 2;
    clipEnd_ = box->middle + box->size / 2;
    const SDL_Rect area = between(clipStart_, clipEnd_);
    SDL_RenderSetClipRect(renderer_, &area);
  } else {
    SDL_RenderSetClipRect(renderer_, nullptr);
  }
}

bool SdlCanvas::outside(const Spot& spot, float margin) const {
  Vec2 reach = spot.size / 2 + Vec2{margin, margin};
  if (spot.turn != 0) reach = {reach.length(), reach.length()};
  const Vec2 from = spot.middle - reach, to = spot.middle + reach;
  return !(to.x > clipStart_.x && to.y > clipStart_.y && from.x < clipEnd_.x && from.y < clipEnd_.y);
}

void SdlCanvas::fill(const Spot& spot, Color color) {
  if (color.a == 0 || outside(spot, 1)) return;
  const Vec2 half = spot.size / 2, from = spot.middle - half, to = spot.middle + half;
  SDL_SetRenderDrawBlendMode(renderer_, color.a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
  if (spot.turn == 0) {
    // Neighbours share the rounded edge between them.
    const SDL_Rect area = between(from, to);
    SDL_SetRenderDrawColor(renderer_, color.r, color.g, color.b, color.a);
    SDL_RenderFillRect(renderer_, &area);
    return;
  }
  SDL_Vertex corners[4];
  const Vec2 ways[] = {{-half.x, -half.y}, {half.x, -half.y}, {half.x, half.y}, {-half.x, half.y}};
  for (size_t i = 0; i < 4; ++i) {
    const Vec2 corner = spot.middle + turned(ways[i], spot.turn);
    corners[i] = {{corner.x, corner.y}, {color.r, color.g, color.b, color.a}, {0, 0}};
  }
  const int triangles[] = {0, 1, 2, 0, 2, 3};
  SDL_RenderGeometry(renderer_, nullptr, corners, 4, triangles, 6);
}

void SdlCanvas::picture(Picture picture, const Spot& spot, Color tint) {
  const int width = filling(spot.size.x), height = filling(spot.size.y);
  if (!picture || tint.a == 0 || width == 0 || height == 0 || outside(spot, 1)) return;
  const PictureSource* source = picture.source();
  show(keyOf('p', source, width, height), width, height, spot, tint, source,
       [&] { return paintPicture(*source, width, height, fonts_); });
}

void SdlCanvas::frame(const FrameLook& look, const Spot& spot, Color tint, float unit) {
  const int width = pixels(spot.size.x), height = pixels(spot.size.y);
  if (tint.a == 0 || width == 0 || height == 0 || outside(spot, look.shadowSize * unit * 2 + 1)) return;
  show(keyOf('f', look, width, height, unit), width, height, spot, tint, nullptr,
       [&] { return paintFrame(look, width, height, unit); });
}

void SdlCanvas::text(std::string_view markup, const TextLook& look, const Spot& spot, float opacity) {
  // A text that keeps to its spot need not be laid out when the spot is out of sight.
  if (markup.empty() || opacity <= 0 || (look.shrink && spot.size.x > 0 && outside(spot, look.size))) return;
  const int width = pixels(spot.size.x), height = pixels(spot.size.y);
  Sheet& sheet = sheets_[keyOf('t', look.size, look.color, look.outline, look.across, look.down, look.wrap, look.shrink, width,
                            height, markup)];
  if (sheet.asked == 0) fill(sheet, paintText(markup, look, width, height, fonts_), width, height);
  sheet.asked = now_;
  Spot upright = spot;
  upright.mirrored = false;
  put(sheet, upright, white.faded(opacity));
}

Vec2 SdlCanvas::measure(std::string_view markup, const TextLook& look, float width) {
  return measureText(markup, look, width, fonts_);
}

void SdlCanvas::show(std::string& key, int width, int height, const Spot& spot, Color tint, const PictureSource* source,
                     const Paint& paint) {
  // A graphics card tints while it draws. In software, a copy with a lasting tint is kept.
  if (software_ && tint != white) {
    const size_t plain = key.size();
    key.append(reinterpret_cast<const char*>(&tint), sizeof tint);
    Sheet& colored = sheets_[key];
    key.resize(plain);
    const bool lasts = colored.asked + 1 == now_;
    colored.asked = now_;
    if (!colored.texture && lasts) {
      Painted painted = paint();
      painted.pixels = tinted(std::move(painted.pixels), tint);
      fill(colored, painted, width, height);
    }
    if (colored.texture) return put(colored, spot, white);
  }

  Sheet& exact = sheets_[key];
  const bool lasts = exact.asked + 1 == now_;
  exact.asked = now_;
  if (!exact.texture) {
    // While a picture grows or shrinks, its last copy is stretched; a new one is painted when the size stays.
    Sheet* newest = source && !lasts ? newest_[source] : nullptr;
    if (newest) {
      const float across = static_cast<float>(width) / static_cast<float>(newest->spotWidth);
      const float down = static_cast<float>(height) / static_cast<float>(newest->spotHeight);
      if (across > 0.4f && across < 1.6f && std::abs(across / down - 1) < 0.05f) {
        newest->asked = now_;
        return put(*newest, spot, tint);
      }
    }
    if (source && painting_ > patience) return;
    const auto start = std::chrono::steady_clock::now();
    fill(exact, paint(), width, height);
    painting_ += std::chrono::steady_clock::now() - start;
    exact.source = source;
    if (source && exact.texture) newest_[source] = &exact;
  }
  put(exact, spot, tint);
}

void SdlCanvas::fill(Sheet& sheet, const Painted& painted, int width, int height) {
  const Bitmap& picture = painted.pixels;
  sheet.spotWidth = width;
  sheet.spotHeight = height;
  if (picture.width() == 0 || picture.height() == 0) return;
  sheet.width = picture.width();
  sheet.height = picture.height();
  sheet.left = painted.left;
  sheet.top = painted.top;
  sheet.rim = rimOf(picture);
  sheet.texture = SDL_CreateTexture(renderer_, format, SDL_TEXTUREACCESS_STATIC, sheet.width, sheet.height);
  if (!sheet.texture) return diary::error(std::string("no room for a picture: ") + SDL_GetError());
  std::vector<uint32_t> rows(picture.pixels().size());
  std::ranges::transform(picture.pixels(), rows.begin(), [](Color c) {
    return static_cast<uint32_t>(c.a) << 24 | static_cast<uint32_t>(c.r) << 16 | static_cast<uint32_t>(c.g) << 8 | c.b;
  });
  SDL_UpdateTexture(sheet.texture, nullptr, rows.data(), sheet.width * 4);
  SDL_SetTextureScaleMode(sheet.texture, SDL_ScaleModeLinear);
  bytes_ += rows.size() * 4;
}

void SdlCanvas::drop(Sheet& sheet) {
  if (!sheet.texture) return;
  SDL_DestroyTexture(sheet.texture);
  bytes_ -= static_cast<size_t>(sheet.width) * static_cast<size_t>(sheet.height) * 4;
  if (const auto newest = newest_.find(sheet.source); newest != newest_.end() && newest->second == &sheet) {
    newest_.erase(newest);
  }
}

void SdlCanvas::put(const Sheet& sheet, const Spot& spot, Color tint) {
  if (!sheet.texture) return;
  SDL_SetTextureColorMod(sheet.texture, tint.r, tint.g, tint.b);
  SDL_SetTextureAlphaMod(sheet.texture, tint.a);
  SDL_SetTextureBlendMode(sheet.texture, SDL_BLENDMODE_BLEND);
  const Vec2 painted{static_cast<float>(sheet.spotWidth), static_cast<float>(sheet.spotHeight)};
  const bool exact = std::abs(painted.x - spot.size.x) < 1.01f && std::abs(painted.y - spot.size.y) < 1.01f;
  const Vec2 stretch = exact ? Vec2{1, 1} : Vec2{spot.size.x / painted.x, spot.size.y / painted.y};
  const int left = spot.mirrored ? sheet.spotWidth - sheet.left - sheet.width : sheet.left;
  const SDL_RendererFlip flip = spot.mirrored ? SDL_FLIP_HORIZONTAL : SDL_FLIP_NONE;
  const Vec2 shift = Vec2{static_cast<float>(left), static_cast<float>(sheet.top)} * stretch;
  const Vec2 size = Vec2{static_cast<float>(sheet.width), static_cast<float>(sheet.height)} * stretch;

  if (spot.turn != 0) {
    const Vec2 corner = spot.middle - painted * stretch / 2 + shift, pivot = spot.middle - corner;
    const SDL_FRect area{corner.x, corner.y, size.x, size.y};
    const SDL_FPoint around{pivot.x, pivot.y};
    SDL_RenderCopyExF(renderer_, sheet.texture, nullptr, &area, spot.turn, &around, flip);
    return;
  }
  // On whole pixels, edges stay sharp.
  const Vec2 corner = spot.middle - spot.size / 2;
  const int x = edge(corner.x) + edge(shift.x), y = edge(corner.y) + edge(shift.y);
  const SDL_Rect area{x, y, pixels(size.x), pixels(size.y)};
  const int rim = sheet.rim, width = sheet.width - 2 * rim, height = sheet.height - 2 * rim;
  if (!software_ || !exact || spot.mirrored || tint.a != 255 || width < 16 || height < 16) {
    SDL_RenderCopyEx(renderer_, sheet.texture, nullptr, &area, 0, nullptr, flip);
    return;
  }
  // What hides everything below is copied as it is, which takes a twentieth of the time; only the rim is blended.
  const auto part = [&](int px, int py, int w, int h) {
    if (w <= 0 || h <= 0) return;
    const SDL_Rect from{px, py, w, h}, to{x + px, y + py, w, h};
    SDL_RenderCopy(renderer_, sheet.texture, &from, &to);
  };
  part(0, 0, sheet.width, rim);
  part(0, rim, rim, height);
  part(rim + width, rim, rim, height);
  part(0, rim + height, sheet.width, rim);
  SDL_SetTextureBlendMode(sheet.texture, SDL_BLENDMODE_NONE);
  part(rim, rim, width, height);
}

void SdlCanvas::finish() {
  SDL_RenderPresent(renderer_);
  ++now_;
  painting_ = {};
  if (bytes_ <= limit && now_ % 64 != 0) return;
  uint32_t keep = longUnseen;
  do {
    for (auto entry = sheets_.begin(); entry != sheets_.end();) {
      const bool unseen = now_ - entry->second.asked > keep;
      if (unseen) drop(entry->second);
      entry = unseen ? sheets_.erase(entry) : std::next(entry);
    }
    keep /= 4;
  } while (bytes_ > limit && keep > 0);
}

void SdlCanvas::forget() {
  for (auto& [key, sheet] : sheets_) drop(sheet);
  sheets_.clear();
}

Bitmap SdlCanvas::read() {
  const Vec2 all = size();
  Bitmap picture(static_cast<int>(all.x), static_cast<int>(all.y));
  if (SDL_RenderReadPixels(renderer_, nullptr, SDL_PIXELFORMAT_RGBA32, picture.row(0), picture.width() * 4) != 0) {
    fail("the canvas cannot be read");
  }
  return picture;
}

void SdlCanvas::savePng(const std::filesystem::path& file) {
  Bitmap picture = read();
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(picture.row(0), picture.width(), picture.height(), 32,
                                                            picture.width() * 4, SDL_PIXELFORMAT_RGBA32);
  const bool saved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
  SDL_FreeSurface(surface);
  if (!saved) fail(file.c_str());
}
