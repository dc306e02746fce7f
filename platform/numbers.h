// Numbers as the rules count them: truncated toward zero, never undefined.
#pragma once

#include <charconv>
#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

// A value as a whole number: truncated toward zero, held at the ends of the range, 0 for "not a number".
constexpr int32_t whole(double value) {
  if (value != value) return 0;
  if (value >= 2147483647.0) return std::numeric_limits<int32_t>::max();
  if (value <= -2147483648.0) return std::numeric_limits<int32_t>::min();
  return static_cast<int32_t>(value);
}

// A part of a whole number, cut to a whole one.
constexpr int32_t partOf(int32_t number, float part) { return whole(static_cast<float>(number) * part); }

// A part in percent, to the nearest whole one.
inline int32_t percentOf(float part) { return whole(std::round(part * 100)); }

// A sum that stops at the ends of the range instead of wrapping around.
constexpr int32_t saturatingAdd(int64_t a, int64_t b) {
  const int64_t sum = a + b;
  if (sum > std::numeric_limits<int32_t>::max()) return std::numeric_limits<int32_t>::max();
  if (sum < std::numeric_limits<int32_t>::min()) return std::numeric_limits<int32_t>::min();
  return static_cast<int32_t>(sum);
}

// The number that a text is, from end to end; none when it is anything else.
template <class T>
std::optional<T> numberIn(std::string_view text) {
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

// As a player reads it: 2.5, 150, 0.1. Only a whole number has seven digits: they would tell how a float is stored, as in
// 0.09999999.
inline std::string shortest(float value) {
  char digits[48];
  const int most = value == std::trunc(value) ? 7 : 6;
  return {digits, std::to_chars(digits, digits + sizeof digits, value, std::chars_format::general, most).ptr};
}

inline std::string rounded(double value, int decimals) {
  char digits[64];
  return {digits, std::to_chars(digits, digits + sizeof digits, value, std::chars_format::fixed, decimals).ptr};
}

// A part of a whole; 0 when there is nothing below the line.
constexpr float ratio(float part, float all) { return all == 0.0f ? 0.0f : part / all; }
constexpr float ratio(int part, int all) { return ratio(static_cast<float>(part), static_cast<float>(all)); }
