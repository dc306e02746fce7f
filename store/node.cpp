#include "store/node.h"

#include <algorithm>

#include "store/battle.h"

namespace run {

Node::Men Node::men() const {
  Men men{battle::reinforcements() ? int{soldiers()} : std::min<int>(soldiers(), battle::soldiersAtOnce)};
  const auto stands = [](const std::string& unit) { return !unit.empty() && unit != "空"; };
  men.atLeast += stands(commander());
  for (int k = 1; k <= 4; ++k) men.atLeast += stands(officer(k));
  for (const int chance : battle::standardBearers(terrain().get(), commander().get(), level())) {
    men.atLeast += chance == 100;
    men.maybeMore |= chance > 0 && chance < 100;
  }
  return men;
}

bool Node::allied() const {
  return power() == guardedPower(0).get() || power() == guardedPower(1).get();
}

bool anyOurs(std::span<const int> nodes) {
  return std::ranges::any_of(nodes, [](int node) { return Node(node).ours(); });
}

bool goalsTaken() {
  for (int k = 0; k < neededGoals(); ++k)
    if (const int node = goal(k); node >= 0 && !Node(node).ours()) return false;
  return true;
}

bool protectedNodeLost() {
  const auto lost = [](int k) { return Node(guarded(k)).power() != guardedPower(k).get(); };
  return lost(0) || (guarded(1) != -99 && lost(1));
}

}  // namespace run
