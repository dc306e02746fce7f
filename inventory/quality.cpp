#include "inventory/quality.h"

Worth worthOf(std::string_view quality, float refine) {
  if (quality == "史诗") return {{255, 235, 4, 255}, "史诗"};
  if (quality == "传承") return {{255, 0, 0, 255}, "传承"};
  if (quality == "神器") return {Color::hsv(0.875f, 1, 1), "神器"};
  if (refine <= 70) return {{128, 128, 128, 255}, "垃圾"};
  if (refine <= 90) return {{255, 255, 255, 255}, "普通"};
  if (refine <= 100) return {{0, 255, 0, 255}, "精良"};
  if (refine <= 120) return {Color::hsv(0.52f, 1, 1), "高级"};
  if (refine <= 135) return {{0, 0, 255, 255}, "稀有"};
  return {Color::hsv(0.778f, 1, 1), "罕见"};
}
