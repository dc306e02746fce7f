#include "hub/comparison.h"

void Comparison::set(const std::vector<Change>& changes) {
  labels->text.clear();
  before->text.clear();
  after->text.clear();
  for (const Change& change : changes) {
    const bool better = change.cost ? change.after < change.before : change.after > change.before;
    const char* color = change.after == change.before ? "grey" : better ? "green" : "red";
    labels->text += change.label + "\n";
    before->text += std::to_string(change.before) + "\n";
    after->text += std::string("<color=") + color + ">→ " + std::to_string(change.after) + "</color>\n";
  }
}

COMPONENT(Comparison, labels, before, after)
