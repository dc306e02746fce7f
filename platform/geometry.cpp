#include "platform/geometry.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdio>
#include <utility>

Vec2 reallyTurned(Vec2 v, float degrees) {
  const float rest = std::fmod(std::fmod(degrees, 360.0f) + 360.0f, 360.0f);
  if (rest == 0.0f) return v;
  if (rest == 90.0f) return {-v.y, v.x};
  if (rest == 180.0f) return {-v.x, -v.y};
  if (rest == 270.0f) return {v.y, -v.x};
  const float angle = rest * 3.14159265f / 180.0f;
  const float c = std::cos(angle), s = std::sin(angle);
  return {v.x * c - v.y * s, v.x * s + v.y * c};
}

namespace {
uint8_t channel(float value) { return static_cast<uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255.0f + 0.5f); }
}  // namespace

Color Color::faded(float opacity) const {
  Color result = *this;
  result.a = static_cast<uint8_t>(static_cast<float>(a) * std::clamp(opacity, 0.0f, 1.0f) + 0.5f);
  return result;
}

Color Color::hsv(float hue, float saturation, float value) {
  const float h = (hue - std::floor(hue)) * 6.0f;
  const auto part = [&](float shift) {
    const float k = std::fmod(shift + h, 6.0f);
    return value - value * saturation * std::clamp(std::min(k, 4.0f - k), 0.0f, 1.0f);
  };
  return {channel(part(5)), channel(part(3)), channel(part(1)), 255};
}

std::string Color::hex() const {
  std::array<char, 8> text{};
  std::snprintf(text.data(), text.size(), "#%02x%02x%02x", r, g, b);
  return text.data();
}

std::optional<Color> Color::parse(std::string_view text) {
  static constexpr std::pair<std::string_view, Color> words[] = {
      {"white", {255, 255, 255, 255}}, {"black", {0, 0, 0, 255}},      {"red", {255, 0, 0, 255}},
      {"green", {0, 128, 0, 255}},     {"blue", {0, 0, 255, 255}},     {"yellow", {255, 235, 4, 255}},
      {"grey", {128, 128, 128, 255}},  {"gray", {128, 128, 128, 255}}, {"orange", {255, 165, 0, 255}},
      {"purple", {128, 0, 128, 255}},  {"cyan", {0, 255, 255, 255}},   {"magenta", {255, 0, 255, 255}},
      {"lime", {0, 255, 0, 255}},      {"brown", {165, 42, 42, 255}},  {"silver", {192, 192, 192, 255}},
      {"clear", {0, 0, 0, 0}},
  };
  for (const auto& [word, color] : words) {
    if (word == text) return color;
  }
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
  uint8_t channels[4] = {0, 0, 0, 255};
  for (size_t i = 0; i * 2 + 1 < text.size(); ++i) {
    const char* begin = text.data() + 1 + i * 2;
    if (std::from_chars(begin, begin + 2, channels[i], 16).ptr != begin + 2) return std::nullopt;
  }
  return Color{channels[0], channels[1], channels[2], channels[3]};
}

Color mix(Color a, Color b, float t) {
  const auto between = [t](uint8_t x, uint8_t y) {
    return static_cast<uint8_t>(static_cast<float>(x) + (static_cast<float>(y) - static_cast<float>(x)) * t + 0.5f);
  };
  return {between(a.r, b.r), between(a.g, b.g), between(a.b, b.b), between(a.a, b.a)};
}

Color legible(Color color, Color text) {
  if (color == text) return color;
  const auto brightness = [](Color c) {
    return (0.3f * static_cast<float>(c.r) + 0.59f * static_cast<float>(c.g) + 0.11f * static_cast<float>(c.b)) / 255;
  };
  constexpr float half = 0.5f, dark = 0.38f;  // paper is not as bright as panels are dark
  const float own = brightness(color);
  const auto towards = [color](uint8_t end, float t) { return mix(color, {end, end, end, color.a}, t); };
  if (brightness(text) > half) return own < half ? towards(255, (half - own) / (1 - own)) : color;
  return own > dark ? towards(0, 1 - dark / own) : color;
}
