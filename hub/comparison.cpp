#include "hub/comparison.h"

#include <algorithm>
#include <array>

#include "combat/attributes/calculator.h"
#include "platform/scene/markup.h"
#include "store/formulas.h"
#include "store/trial.h"

void Comparison::set(const std::vector<Change>& changes) {
  labels->text.clear();
  before->text.clear();
  after->text.clear();
  for (const Change& change : changes) {
    const int best = std::max(change.after, change.most);
    const bool better = change.cost ? change.after < change.before : best > change.before;
    const char* color = best == change.before ? "grey" : better ? "green" : "red";
    labels->text += change.label + "\n";
    before->text += std::to_string(change.before) + "\n";
    const std::string range = change.most > change.after ? "~" + std::to_string(change.most) : "";
    after->text += colored(color, "→ " + std::to_string(change.after) + range) + "\n";
  }
}

std::vector<Change> gearChanges(const Piece& now, const Piece& then, const Piece& best) {
  static constexpr std::array labels = {"物攻", "魔攻", "物防", "魔防", "暴击", "生命", "法力", "移动"};
  const auto numbersOf = [](const Piece& piece) {
    return YuZhiShuju::ZhuangBeiShuZhiZhuanHuan(piece.tag, piece.enhance, static_cast<float>(piece.refine));
  };
  const auto before = numbersOf(now), after = numbersOf(then), most = numbersOf(best);
  std::vector<Change> changes;
  for (size_t k = 0; k < labels.size(); ++k)
    if (before[k] != most[k]) changes.push_back({labels[k], before[k], after[k], false, most[k]});
  return changes;
}

std::vector<Change> whatIf(const std::function<void(JueSeShuXingGuanLi&)>& measure, const std::function<void()>& act,
                           bool all) {
  static constexpr std::array labels = {"生命", "法力", "物攻", "魔攻", "物防", "魔防", "暴击", "移动"};
  const auto numbersNow = [&measure]() -> std::array<int, labels.size()> {
    JueSeShuXingGuanLi of;
    measure(of);
    return {of.JS_MHP, of.JS_MMP, of.JS_ATK, of.JS_INT, of.JS_DEF, of.JS_MAC, of.luck(), of.steps()};
  };
  const auto before = numbersNow();
  const Trial trial;
  act();
  const auto after = numbersNow();
  std::vector<Change> changes;
  for (size_t k = 0; k < labels.size(); ++k)
    if (all || before[k] != after[k]) changes.push_back({labels[k], before[k], after[k]});
  return changes;
}

COMPONENT(Comparison, labels, before, after)
