// Reads the painter's text files word by word.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "platform/content.h"
#include "platform/geometry.h"

// The words of one line; the rest of the line can be taken as a path.
class Words {
 public:
  explicit Words(std::string_view line) : line_(line) {}

  std::string_view next() {
    skip();
    const size_t begin = place_;
    while (place_ < line_.size() && line_[place_] != ' ') ++place_;
    return line_.substr(begin, place_ - begin);
  }
  std::string_view peek() {
    const size_t before = place_;
    const std::string_view word = next();
    place_ = before;
    return word;
  }
  bool take(std::string_view word) {
    if (peek() != word) return false;
    next();
    return true;
  }
  float number() {
    const std::string_view word = next();
    if (const auto value = contentNumber(word)) return *value;
    throw std::invalid_argument("a number is needed, not \"" + std::string(word) + "\"");
  }
  // A size or a count: above zero, and not so much that it would never be drawn.
  float amount() {
    const std::string_view word = peek();
    const float value = number();
    if (value >= 0.1f && value <= 200) return value;
    throw std::invalid_argument("a number from 0.1 to 200 is needed, not \"" + std::string(word) + "\"");
  }
  std::string_view rest() {
    skip();
    return line_.substr(std::exchange(place_, line_.size()));
  }
  Color color() {
    const std::string_view word = next();
    if (const auto color = Color::parse(word)) return *color;
    throw std::invalid_argument("a colour is needed, not \"" + std::string(word) + "\"");
  }
  bool done() { return peek().empty(); }

 private:
  void skip() {
    while (place_ < line_.size() && line_[place_] == ' ') ++place_;
  }

  std::string_view line_;
  size_t place_ = 0;
};
