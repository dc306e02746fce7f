#include "inventory/quality.h"

#include <array>

namespace {
const std::array<Worth, 9> worths = {{{{128, 128, 128, 255}, "垃圾"},
                                      {{255, 255, 255, 255}, "普通"},
                                      {{0, 255, 0, 255}, "精良"},
                                      {Color::hsv(0.52f, 1, 1), "高级"},
                                      {{0, 0, 255, 255}, "稀有"},
                                      {Color::hsv(0.778f, 1, 1), "罕见"},
                                      {{255, 235, 4, 255}, "史诗"},
                                      {{255, 0, 0, 255}, "传承"},
                                      {Color::hsv(0.875f, 1, 1), "神器"}}};
}  // namespace

const Worth& worthOf(int grade) { return worths[grade > 0 && grade < 9 ? static_cast<size_t>(grade) : 0]; }

Worth worthOf(std::string_view quality, float refine) {
  for (int precious = 6; precious < 9; ++precious)
    if (worthOf(precious).word == quality) return worthOf(precious);
  int grade = 0;
  for (const float limit : {70, 90, 100, 120, 135}) grade += refine > limit;
  return worthOf(grade);
}
