#include "hub/comparison.h"

#include <algorithm>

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
    after->text += std::string("<color=") + color + ">→ " + std::to_string(change.after) +
                   (change.most > change.after ? "~" + std::to_string(change.most) : "") + "</color>\n";
  }
}

COMPONENT(Comparison, labels, before, after)
