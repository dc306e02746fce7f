#include "platform/sdl/canvas.h"

#include <SDL.h>
#include <png.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <vector>

#include "platform/log.h"
#include "platform/scene/theme.h"
#include "platform/sdl/painted.h"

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

// The part of a picture on which there is something.
SDL_Rect inked(const Bitmap& picture) {
  int left = picture.width(), top = picture.height(), right = 0, bottom = 0;
  for (int y = 0; y < picture.height(); ++y) {
    const Color* row = picture.row(y);
    int first = 0, end = picture.width();
    while (first < end && row[first].a == 0) ++first;
    if (first == end) continue;
    while (row[end - 1].a == 0) --end;
    left = std::min(left, first), right = std::max(right, end), top = std::min(top, y), bottom = y + 1;
  }
  return {left, top, std::max(0, right - left), std::max(0, bottom - top)};
}

size_t bytesOf(const Leaf& leaf) { return static_cast<size_t>(leaf.width) * static_cast<size_t>(leaf.height) * 4; }

}  // namespace

SdlCanvas::SdlCanvas(SDL_Window& window, SDL_Renderer* card) : window_(&window), card_(card) {
  if (!card && !SDL_GetWindowSurface(&window)) fail("the window cannot be drawn on");
  page_.emplace(card);
  renew();
}

SdlCanvas::SdlCanvas(int width, int height) : width_(width), height_(height) {
  page_.emplace(nullptr);
  renew();
  patience = std::chrono::hours(1);  // nobody waits for it
}

SdlCanvas::~SdlCanvas() {
  for (auto& [key, sheet] : sheets_) drop(sheet);
}

Vec2 SdlCanvas::size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }

void SdlCanvas::renew() {
  if (card_) {
    SDL_GetRendererOutputSize(card_, &width_, &height_);
  } else if (window_) {
    if (const SDL_Surface* surface = SDL_GetWindowSurface(window_)) width_ = surface->w, height_ = surface->h;
  }
  page_->renew(width_, height_);
  clip(nullptr);
}

void SdlCanvas::clear(Color color) {
  steps_.clear();
  clip(nullptr);
  steps_.push_back({nullptr, nullptr, {size() / 2, size()}, color, clip_});
}

void SdlCanvas::clip(const Spot* box) {
  clipStart_ = box ? box->middle - box->size / 2 : Vec2{};
  clipEnd_ = box ? box->middle + box->size / 2 : size();
  clip_ = between(clipStart_, clipEnd_);
}

bool SdlCanvas::outside(const Spot& spot, float margin) const {
  Vec2 reach = spot.size / 2 + Vec2{margin, margin};
  if (spot.turn != 0) reach = {reach.length(), reach.length()};
  const Vec2 from = spot.middle - reach, to = spot.middle + reach;
  return !(to.x > clipStart_.x && to.y > clipStart_.y && from.x < clipEnd_.x && from.y < clipEnd_.y);
}

void SdlCanvas::fill(const Spot& spot, Color color) {
  if (color.a != 0 && !outside(spot, 1)) steps_.push_back({nullptr, nullptr, spot, color, clip_});
}

void SdlCanvas::picture(Picture picture, const Spot& spot, Color tint) {
  const int width = filling(spot.size.x), height = filling(spot.size.y);
  if (!picture || tint.a == 0 || width == 0 || height == 0 || outside(spot, 1)) return;
  const PictureSource* source = picture.source();
  if (const std::optional<Color> color = source->plain()) return fill(spot, *color * tint);
  show(keyOf('p', source, width, height), width, height, spot, tint, source,
       [this, source, width, height] { return paintPicture(*source, width, height, fonts_); });
}

void SdlCanvas::frame(const FrameLook& look, const Spot& spot, Color tint, float unit) {
  const int width = pixels(spot.size.x), height = pixels(spot.size.y);
  if (tint.a == 0 || width == 0 || height == 0 || outside(spot, look.shadowSize * unit * 2 + 1)) return;
  Spot part = spot;
  int across = width;
  if (spot.turn == 0 && !spot.mirrored) across = std::min(width, leastFrame(look, height, unit));
  if (across < width) {
    part.size.x = static_cast<float>(across);
    part.middle.x += (part.size.x - spot.size.x) / 2;
  }
  show(keyOf('f', look, across, height, unit), across, height, part, tint, nullptr,
       [=] { return paintFrame(look, across, height, unit); }, width - across);
}

void SdlCanvas::text(std::string_view markup, const TextLook& look, const Spot& spot, float opacity) {
  // A text that keeps to its spot need not be laid out when the spot is out of sight.
  if (markup.empty() || opacity <= 0 || (look.shrink && spot.size.x > 0 && outside(spot, look.size))) return;
  const int width = pixels(spot.size.x), height = pixels(spot.size.y);
  const auto [sheet, lasts] = ask(keyOf('t', look.size, look.color, look.outline, look.across, look.down, look.wrap,
                                        look.shrink, width, height, markup), width, height, nullptr);
  if (!sheet.painted) {
    order(sheet, [this, given = std::string(markup), look, width, height] {
      return paintText(given, look, width, height, fonts_);
    }, white);
  }
  Spot upright = spot;
  upright.mirrored = false;
  steps_.push_back({&sheet, nullptr, upright, white.faded(opacity), clip_});
}

Vec2 SdlCanvas::measure(std::string_view markup, const TextLook& look, float width) {
  return measureText(markup, look, width, fonts_);
}

// The sheet, and whether the last picture had it too.
std::pair<SdlCanvas::Sheet&, bool> SdlCanvas::ask(const std::string& key, int width, int height, const PictureSource* source) {
  Sheet& sheet = sheets_[key];
  const bool lasts = sheet.asked + 1 == now_;
  sheet.asked = now_;
  sheet.spotWidth = width;
  sheet.spotHeight = height;
  sheet.source = source;
  return {sheet, lasts};
}

template <class Paint>
void SdlCanvas::show(std::string& key, int width, int height, const Spot& spot, Color tint, const PictureSource* source,
                     const Paint& paint, int missing) {
  // A graphics card tints while it draws. In software, a copy with a lasting tint is kept.
  if (!card_ && tint != white) {
    const size_t plain = key.size();
    key.append(reinterpret_cast<const char*>(&tint), sizeof tint);
    const auto [colored, lasts] = ask(key, width, height, source);
    key.resize(plain);
    if (lasts && !colored.painted) order(colored, paint, tint);
    if (colored.painted) return steps_.push_back({&colored, nullptr, spot, white, clip_, missing});
  }

  const auto [exact, lasts] = ask(key, width, height, source);
  Sheet* other = nullptr;
  if (!exact.painted && source) {
    // While a picture grows or shrinks, its last copy is stretched; a new one is painted when the size stays.
    if (const auto newest = newest_.find(source); newest != newest_.end()) {
      const float across = static_cast<float>(width) / static_cast<float>(newest->second->spotWidth);
      const float down = static_cast<float>(height) / static_cast<float>(newest->second->spotHeight);
      if (across > 0.4f && across < 1.6f && std::abs(across / down - 1) < 0.05f) other = newest->second;
    }
    if (other) other->asked = now_;
  }
  if (!exact.painted && (!other || lasts)) order(exact, paint, white);
  steps_.push_back({&exact, other, spot, tint, clip_, missing});
}

// Texts and frames are quickly painted, and a press that shows them wants to see them: pictures wait for them.
void SdlCanvas::order(Sheet& sheet, std::function<Painted()> paint, Color tint) {
  if (sheet.coming.valid()) return;
  sheet.tint = tint;
  sheet.coming = workers_.add([paint = std::move(paint), tint] { return prepare(paint, tint); }, !sheet.source);
  coming_.push_back(&sheet);
}

Leaf SdlCanvas::prepare(const std::function<Painted()>& paint, Color tint) {
  const Painted painted = paint();
  const SDL_Rect part = inked(painted.pixels);
  Leaf leaf{{}, nullptr, part.w, part.h, painted.left + part.x, painted.top + part.y, true};
  leaf.pixels.reserve(static_cast<size_t>(part.w) * static_cast<size_t>(part.h));
  for (int y = 0; y < part.h; ++y) {
    const Color* row = painted.pixels.row(part.y + y) + part.x;
    for (int x = 0; x < part.w; ++x) {
      const Color c = tint == white ? row[x] : row[x] * tint;
      leaf.solid = leaf.solid && c.a == 255;
      leaf.pixels.push_back(packed(c));
    }
  }
  return leaf;
}

void SdlCanvas::fill(Sheet& sheet, Leaf leaf) {
  sheet.painted = true;
  if (leaf.pixels.empty()) return;
  if (card_) {
    leaf.texture = SDL_CreateTexture(card_, format, SDL_TEXTUREACCESS_STATIC, leaf.width, leaf.height);
    if (!leaf.texture) return diary::error(std::string("no room for a picture: ") + SDL_GetError());
    SDL_UpdateTexture(leaf.texture, nullptr, leaf.pixels.data(), leaf.width * 4);
    SDL_SetTextureScaleMode(leaf.texture, SDL_ScaleModeLinear);
    SDL_SetTextureBlendMode(leaf.texture, SDL_BLENDMODE_BLEND);
    leaf.pixels = {};
  }
  sheet.leaf = std::move(leaf);
  sheet.number = ++sheetsMade_;
  bytes_ += bytesOf(sheet.leaf);
}

void SdlCanvas::drop(Sheet& sheet) {
  if (sheet.number == 0) return;
  if (sheet.leaf.texture) SDL_DestroyTexture(sheet.leaf.texture);
  bytes_ -= bytesOf(sheet.leaf);
  if (const auto newest = newest_.find(sheet.source); newest != newest_.end() && newest->second == &sheet) {
    newest_.erase(newest);
  }
}

// Takes what the painters have done: all texts and frames, and pictures as long as there is patience, but one at least.
void SdlCanvas::collect() {
  const auto end = std::chrono::steady_clock::now() + patience;
  while (workers_.help()) {}
  bool some = false;
  std::erase_if(coming_, [&](Sheet* sheet) {
    if (sheet->source) {
      if (some && std::chrono::steady_clock::now() > end) return false;
      if (sheet->coming.wait_until(end) != std::future_status::ready) return false;
      some = true;
    }
    try {
      fill(*sheet, sheet->coming.get());
    } catch (const std::exception& fault) {
      sheet->painted = true;
      diary::error(std::string("a picture cannot be painted: ") + fault.what());
    }
    if (sheet->number != 0 && sheet->source && sheet->tint == white) newest_[sheet->source] = sheet;
    return true;
  });
}

// Where a step lies on the page, pixel for pixel.
std::optional<Patch> SdlCanvas::place(const Step& step) const {
  const Spot& spot = step.spot;
  const Vec2 corner = spot.middle - spot.size / 2;
  Patch patch;
  patch.clip = step.clip;
  patch.color = step.color;
  patch.turn = spot.turn;
  const auto onPixels = [&patch](const SDL_Rect& area) {
    patch.area = {static_cast<float>(area.x), static_cast<float>(area.y), static_cast<float>(area.w), static_cast<float>(area.h)};
  };
  if (!step.sheet) {
    patch.area = {corner.x, corner.y, spot.size.x, spot.size.y};
    patch.around = {spot.size.x / 2, spot.size.y / 2};
    if (spot.turn == 0) onPixels(between(corner, corner + spot.size));  // neighbours share the rounded edge between them
    return patch;
  }

  const Sheet* sheet = step.sheet->painted ? step.sheet : step.other;
  if (!sheet || sheet->number == 0) return std::nullopt;
  const Leaf& leaf = sheet->leaf;
  patch.leaf = &leaf;
  patch.contents = sheet->number;
  patch.flip = spot.mirrored ? SDL_FLIP_HORIZONTAL : SDL_FLIP_NONE;
  const Vec2 painted{static_cast<float>(sheet->spotWidth), static_cast<float>(sheet->spotHeight)};
  const bool exact = std::abs(painted.x - spot.size.x) < 1.01f && std::abs(painted.y - spot.size.y) < 1.01f;
  const Vec2 stretch = exact ? Vec2{1, 1} : Vec2{spot.size.x / painted.x, spot.size.y / painted.y};
  const int left = spot.mirrored ? sheet->spotWidth - leaf.left - leaf.width : leaf.left;
  const Vec2 shift = Vec2{static_cast<float>(left), static_cast<float>(leaf.top)} * stretch;
  const Vec2 size = Vec2{static_cast<float>(leaf.width), static_cast<float>(leaf.height)} * stretch;
  if (spot.turn != 0) {
    const Vec2 from = spot.middle - painted * stretch / 2 + shift;
    patch.area = {from.x, from.y, size.x, size.y};
    patch.around = {spot.middle.x - from.x, spot.middle.y - from.y};
    return patch;
  }
  // On whole pixels, edges stay sharp.
  onPixels({edge(corner.x) + edge(shift.x), edge(corner.y) + edge(shift.y), pixels(size.x), pixels(size.y)});
  return patch;
}

// A wide frame: its left end with the band in the middle, that band as often as it takes, and its right end.
void SdlCanvas::lay(Patch patch, int missing) {
  if (missing == 0) return patches_.push_back(patch);
  const SDL_Rect all = patch.clip;
  const int left = static_cast<int>(patch.area.x), width = static_cast<int>(patch.area.w);
  int done = std::min(left, all.x);
  for (int shift = 0;; shift = std::min(shift + frameBand, missing)) {
    const int end = left + shift + (shift == missing ? width : (width + frameBand) / 2);
    const SDL_Rect piece{done, all.y, end - done, all.h};
    patch.area.x = static_cast<float>(left + shift);
    if (SDL_IntersectRect(&piece, &all, &patch.clip)) patches_.push_back(patch);
    if (shift == missing) return;
    done = end;
  }
}

const std::vector<SDL_Rect>& SdlCanvas::draw() {
  patches_.clear();
  for (const Step& step : steps_) {
    if (const std::optional<Patch> patch = place(step)) lay(*patch, step.missing);
  }
  steps_.clear();
  return page_->draw(patches_);
}

bool SdlCanvas::finish(bool whole) {
  collect();
  const bool complete = coming_.empty();
  if (whole && !complete) {
    steps_.clear();
    return false;
  }
  present(draw());
  ++now_;
  tidy();
  return complete;
}

void SdlCanvas::present(const std::vector<SDL_Rect>& changed) {
  still_ = changed.empty();
  if (!window_ || changed.empty()) return;
  if (card_) {
    SDL_RenderCopy(card_, page_->texture(), nullptr, nullptr);
    SDL_RenderPresent(card_);
    return;
  }
  SDL_Surface* surface = SDL_GetWindowSurface(window_);
  if (!surface || surface->w != width_ || surface->h != height_) return;  // it has just changed
  for (const SDL_Rect& box : changed) {
    auto* corner = static_cast<uint8_t*>(surface->pixels) + box.y * surface->pitch + box.x * surface->format->BytesPerPixel;
    page_->copy(box, surface->format->format, corner, surface->pitch);
  }
  SDL_UpdateWindowSurfaceRects(window_, changed.data(), static_cast<int>(changed.size()));
}

void SdlCanvas::tidy() {
  if (coming_.empty()) fonts_.tidy();
  if (bytes_ <= limit && now_ % 64 != 0) return;
  uint32_t keep = longUnseen;
  do {
    for (auto entry = sheets_.begin(); entry != sheets_.end();) {
      const bool unseen = now_ - entry->second.asked > keep && !entry->second.coming.valid();
      if (unseen) drop(entry->second);
      entry = unseen ? sheets_.erase(entry) : std::next(entry);
    }
    keep /= 4;
  } while (bytes_ > limit && keep > 0);
}

void SdlCanvas::forget() {
  for (auto& [key, sheet] : sheets_) drop(sheet);
  sheets_.clear();
  coming_.clear();
  steps_.clear();
  page_.emplace(card_);
  renew();
}

Bitmap SdlCanvas::read(bool anew) {
  if (!steps_.empty()) {
    collect();
    draw();
  }
  if (anew) {
    page_->renew(width_, height_);
    page_->draw(patches_);
  }
  Bitmap picture(width_, height_);
  const SDL_Rect all{0, 0, width_, height_};
  if (!page_->copy(all, SDL_PIXELFORMAT_RGBA32, picture.row(0), width_ * 4)) fail("the canvas cannot be read");
  return picture;
}

void SdlCanvas::savePng(const std::filesystem::path& file) {
  const Bitmap picture = read();
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = static_cast<unsigned>(picture.width());
  png.height = static_cast<unsigned>(picture.height());
  png.format = PNG_FORMAT_RGBA;
  if (!png_image_write_to_file(&png, file.c_str(), 0, picture.row(0), 0, nullptr))
    throw std::runtime_error(file.string() + ": " + png.message);
}
