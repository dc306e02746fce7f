#include "inventory/quality.h"

#include <array>

namespace {
// The theme's qualities, with steps between them.
const std::array<Worth, 9> worths = {{{{143, 135, 120, 255}, "垃圾"},
                                      {{243, 233, 210, 255}, "普通"},
                                      {{134, 179, 92, 255}, "精良"},
                                      {{108, 192, 196, 255}, "高级"},
                                      {{95, 159, 208, 255}, "稀有"},
                                      {{176, 124, 208, 255}, "罕见"},
                                      {{227, 162, 60, 255}, "史诗"},
                                      {{226, 88, 63, 255}, "传承"},
                                      {{224, 112, 184, 255}, "神器"}}};
}  // namespace

const Worth& worthOf(int grade) { return worths[grade > 0 && grade < 9 ? static_cast<size_t>(grade) : 0]; }

Worth worthOf(std::string_view quality, float refine) {
  for (int precious = 6; precious < 9; ++precious)
    if (worthOf(precious).word == quality) return worthOf(precious);
  int grade = 0;
  for (const float limit : {70, 90, 100, 120, 135}) grade += refine > limit;
  return worthOf(grade);
}
