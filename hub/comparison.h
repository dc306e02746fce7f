// What a purchase, a lesson or a stroke of the hammer would change: each number as it is, and as it would be. In a panel
// it is <comparison name="drill"/>, and the code has a Ref<Comparison>.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/controls.h"
#include "store/piece.h"

class JueSeShuXingGuanLi;

struct Change {
  std::string label;
  int before, after;
  bool cost = false;  // the less, the better
  int most = after;  // where chance has a say: `after` at least, this at most
};

class Comparison : public Component {
 public:
  Ref<Text> labels, before, after;

  // Better numbers are green, worse ones red.
  void set(const std::vector<Change>& changes);
  void clear() { set({}); }
};

// What changes in the numbers of a piece of gear that nobody wears: at least what `then` has, at most what `best` has.
std::vector<Change> gearChanges(const Piece& now, const Piece& then, const Piece& best);

// The numbers of a unit, which `measure` works out, now and after `act`, which is taken back. With `all`, also those that
// stay as they are.
std::vector<Change> whatIf(const std::function<void(JueSeShuXingGuanLi&)>& measure, const std::function<void()>& act,
                           bool all = true);
