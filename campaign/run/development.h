// What a stronghold grows into for war funds: its trade, its farming, and the military skill of the whole realm.
#pragma once

#include <vector>

#include "hub/comparison.h"
#include "store/saved.h"

namespace development {

inline constexpr int highestSkill = 100;
inline SavedInt militarySkill() { return SavedInt("JunShi_Zhi"); }

enum class Work { trade, farming, military };

struct State {
  int value, limit, price;
  bool complete() const { return value >= limit; }
};
// How far the work at this node is, and what its next step costs. Military skill is the same everywhere.
State state(Work work, int node);

// Each hero of the roster can see to one work a day, if the run has that rule.
bool needsHeroes();
int stepsADay();
inline SavedInt stepsToday() { return SavedInt("JinRiYiJinXingShengJi"); }
int stepsLeft();

enum class Answer { done, complete, noFunds, noHero };
struct Step {
  Answer answer;
  int gain = 0;
};
Step take(Work work, int node);
// Whether a step can be paid and taken now.
bool possible(Work work, int node);
// What a step would bring: the work itself, and what the whole realm earns in a day.
std::vector<Change> preview(Work work, int node);

}  // namespace development
