// Characters of a text. Broken bytes read as the replacement character, one each.
#pragma once

#include <string>
#include <string_view>

// Takes the first character off a text that is not empty.
constexpr char32_t takeCharacter(std::string_view& text) {
  const auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
  const unsigned char first = byte(0);
  const size_t length = first < 0x80 ? 1 : first < 0xc2 ? 0 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : first < 0xf5 ? 4 : 0;
  char32_t character = length < 2 ? first : first & (0xff >> (length + 1));
  bool sound = length > 0 && length <= text.size();
  for (size_t i = 1; sound && i < length; ++i) {
    sound = (byte(i) & 0xc0) == 0x80;
    character = character << 6 | (byte(i) & 0x3f);
  }
  constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
  sound = sound && character >= least[length] && character <= 0x10ffff && (character < 0xd800 || character > 0xdfff);
  text.remove_prefix(sound ? length : 1);
  return sound ? character : U'\uFFFD';
}

// Control characters, and what shows nothing itself but joins others, turns a line around, breaks it or hides in it.
constexpr bool unseen(char32_t character) {
  constexpr char32_t all[][2] = {{0, 0x1f},        {0x7f, 0x9f},     {0xad, 0xad},     {0x200b, 0x200f},
                                 {0x2028, 0x202e}, {0x2060, 0x206f}, {0xfe00, 0xfe0f}, {0xfeff, 0xfeff},
                                 {0xe0000, 0xe0fff}};
  for (const auto& [first, last] : all)
    if (character >= first && character <= last) return true;
  return false;
}

inline std::string utf8(char32_t character) {
  const auto part = [&](int shift, int mark) { return static_cast<char>(mark | (character >> shift & 0x3f)); };
  if (character < 0x80) return {static_cast<char>(character)};
  if (character < 0x800) return {static_cast<char>(0xc0 | character >> 6), part(0, 0x80)};
  if (character < 0x10000) return {static_cast<char>(0xe0 | character >> 12), part(6, 0x80), part(0, 0x80)};
  return {static_cast<char>(0xf0 | character >> 18), part(12, 0x80), part(6, 0x80), part(0, 0x80)};
}
