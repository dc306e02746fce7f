// The tree of what the player's troops can learn: 46 trainings for war funds, points and military skill.
// Whether one is learned is run::trained(number).
#pragma once

#include <array>
#include <vector>

#include "hub/comparison.h"
#include "store/saved.h"

namespace training {

inline constexpr int count = 46;
inline constexpr int none = -1;

// What military skill opens each tier of the tree.
inline constexpr std::array skills = {10, 30, 60, 100};
// The military skill that it needs, and the training that has to come before it.
int skillFor(int training);
int before(int training);
int price(int training);
// Whether both are there; funds and points may still be missing.
bool open(int training);

// Each level of the legion brings a point, and each training takes one.
inline SavedInt pointsUsed() { return SavedInt("KeJiDianYiShiYong"); }
int pointsLeft();

// Why it cannot be learned; `allowed` when it can.
enum class Answer { allowed, learned, noPoints, noFunds, noSkill, notYet };
Answer ask(int training);
// Learns it and pays, if it can be learned.
Answer learn(int training);
// Whether there is anything that the player could learn now.
bool anyAllowed();
// Every number of the run that it would change.
std::vector<Change> preview(int training);

}  // namespace training
