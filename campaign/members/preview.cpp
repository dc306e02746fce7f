#include "campaign/members/preview.h"

#include <array>

#include "combat/attributes/calculator.h"
#include "store/trial.h"

namespace {

constexpr std::array labels = {"生命", "法力", "物攻", "魔攻", "物防", "魔防", "暴击", "移动"};

std::array<int, labels.size()> numbersOf(int place) {
  JueSeShuXingGuanLi of;
  of.HuoQuZuiDaZhaungTai(place);
  return {of.JS_MHP, of.JS_MMP, of.JS_ATK, of.JS_INT, of.JS_DEF, of.JS_MAC, of.JS_CS, of.JS_MOVE};
}

}  // namespace

std::vector<Change> whatIf(int place, const std::function<void()>& act, bool all) {
  const auto before = numbersOf(place);
  const Trial trial;
  act();
  const auto after = numbersOf(place);
  std::vector<Change> changes;
  for (size_t k = 0; k < labels.size(); ++k)
    if (all || before[k] != after[k]) changes.push_back({labels[k], before[k], after[k]});
  return changes;
}
