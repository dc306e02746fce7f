#include "platform/pictures/emblem.h"

#include "platform/utf8.h"

Emblem emblemOf(std::string_view kind, std::initializer_list<std::string_view> words) {
  Emblem emblem;
  emblem.kind = kind;
  std::string_view name;
  for (const std::string_view word : words) {
    if (word.empty()) continue;
    if (!emblem.shape.empty()) emblem.shape += ' ';
    emblem.shape += word;
    name = word;
  }
  uint32_t hash = 2166136261u;
  for (const char c : name) hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
  emblem.variant = static_cast<int>(hash >> 8);
  if (!name.empty()) emblem.sign = utf8(takeCharacter(name));
  return emblem;
}
