#include "hub/wearers.h"

#include <algorithm>

#include "roster/portraits.h"
#include "store/cells.h"
#include "store/record.h"

namespace {

constexpr int shown = 5;

// Whoever fights with one kind of strength has no use for more of the other.
int strengthOf(const std::vector<Change>& changes, int Change::*side) {
  const auto number = [&](size_t k) { return changes[k].*side; };
  return number(0) / 4 + number(1) / 8 + std::max(number(2), number(3)) + number(4) + number(5) + number(6);
}

}  // namespace

Fitting::Fitting(int whose, std::string_view record, int hisLevel, std::vector<Change> all)
    : place(whose),
      who(record),
      level(hisLevel),
      changes(std::move(all)),
      gain(strengthOf(changes, &Change::after) - strengthOf(changes, &Change::before)) {}

std::vector<Fitting> best(std::vector<Fitting> all) {
  std::ranges::stable_sort(all, std::ranges::greater(), &Fitting::gain);
  return all;
}

void Wearer::choose() {
  among->choose(number);
}

void Wearers::show(const std::vector<Fitting>& all, const std::string& nobody) {
  whom = all;
  const int count = std::min(static_cast<int>(whom.size()), shown);
  rebuild(buttons, wearer, row, count, Cells{count, {0, 0}, {34, 0}}, [this](Wearer& button, int number) {
    const Fitting& fitting = whom[static_cast<size_t>(number)];
    button.number = number;
    button.among = *this;
    button.portrait->picture = portraitOf(fitting.who);
    button.gain->set(fitting.gain > 0 ? "<color=green>▲</color>" : fitting.gain < 0 ? "<color=red>▼</color>" : "");
  });
  if (count > 0) return choose(0);
  comparison->clear();
  name->set(nobody);
}

void Wearers::choose(int number) {
  const Fitting& fitting = whom.at(static_cast<size_t>(number));
  name->set(Record(fitting.who).text("NAME") + " Lv" + std::to_string(fitting.level) + (fitting.second ? " 副手" : ""));
  comparison->set(fitting.changes);
}

COMPONENT(Wearer, portrait, gain, choose)
COMPONENT(Wearers, wearer, row, name, comparison)
