// Places, boxes and colours.
#pragma once

#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

struct Vec2 {
  float x = 0, y = 0;

  friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vec2 operator*(Vec2 a, float f) { return {a.x * f, a.y * f}; }
  friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend constexpr Vec2 operator/(Vec2 a, float f) { return {a.x / f, a.y / f}; }
  friend constexpr bool operator==(Vec2 a, Vec2 b) = default;
  Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  float length() const { return std::sqrt(x * x + y * y); }
};

inline float distance(Vec2 a, Vec2 b) { return (a - b).length(); }
// Turned against the clock by an angle in degrees; right angles come out exactly. Hardly anything is turned.
Vec2 reallyTurned(Vec2 v, float degrees);
inline Vec2 turned(Vec2 v, float degrees) { return degrees == 0 ? v : reallyTurned(v, degrees); }

struct Color {
  uint8_t r = 255, g = 255, b = 255, a = 255;

  friend constexpr bool operator==(Color a, Color b) = default;
  // Each channel multiplied: white changes nothing.
  friend constexpr Color operator*(Color x, Color y) {
    return {static_cast<uint8_t>(x.r * y.r / 255), static_cast<uint8_t>(x.g * y.g / 255),
            static_cast<uint8_t>(x.b * y.b / 255), static_cast<uint8_t>(x.a * y.a / 255)};
  }
  Color faded(float opacity) const;
  // All three from 0 to 1.
  static Color hsv(float hue, float saturation, float value);
  // "#rrggbb", "#rrggbbaa" or a plain word such as "red".
  static std::optional<Color> parse(std::string_view text);
  std::string hex() const;  // "#rrggbb"
};

// From one colour (t = 0) to the other (t = 1).
Color mix(Color a, Color b, float t);
// The colour made lighter or darker, so that it can be read on the ground on which a text of the other colour can.
Color legible(Color color, Color text);
