#include "campaign/run/development.h"

#include <algorithm>
#include <array>
#include <utility>

#include "campaign/run/income.h"
#include "platform/random.h"
#include "store/node.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/trial.h"

namespace development {
namespace {

SavedInt valueOf(Work work, int node) {
  if (work == Work::military) return militarySkill();
  return work == Work::trade ? run::Node(node).trade() : run::Node(node).farming();
}

// The least and the most that a step brings.
std::pair<int, int> gainOf(Work work) { return work == Work::military ? std::pair(2, 5) : std::pair(3, 7); }

// Why no step can be taken now; `done` when one can.
Answer ask(const State& now) {
  if (run::funds() < now.price) return Answer::noFunds;
  if (now.complete()) return Answer::complete;
  return stepsLeft() < 1 ? Answer::noHero : Answer::done;
}

void raise(Work work, int node, int gain) {
  valueOf(work, node) = std::min(valueOf(work, node) + gain, state(work, node).limit);
}

}  // namespace

State state(Work work, int node) {
  const int value = valueOf(work, node);
  if (work == Work::military) return {value, highestSkill, value * 28 + 300};
  const int limit = work == Work::trade ? run::Node(node).tradeLimit() : run::Node(node).farmingLimit();
  return {value, limit, value * limit / 10 + 120};
}

bool needsHeroes() { return run::rule(run::rules::development) == 1; }

int stepsADay() {
  if (!needsHeroes()) return 99;
  return static_cast<int>(std::ranges::count_if(roster::members(), [](auto who) { return isHero(who.record()); }));
}

int stepsLeft() { return std::max(0, stepsADay() - stepsToday()); }  // a hero may have left after his work

Step take(Work work, int node) {
  const State now = state(work, node);
  if (const Answer answer = ask(now); answer != Answer::done) return {answer};
  const auto [least, most] = gainOf(work);
  const int gain = rng().between(least, most);
  raise(work, node, gain);
  run::funds() -= now.price;
  stepsToday() += 1;
  return {Answer::done, gain};
}

bool possible(Work work, int node) { return ask(state(work, node)) == Answer::done; }

std::vector<Change> preview(Work work, int node) {
  static constexpr std::array names = {"商业", "农业", "军事"};
  const auto after = [&](int gain) {
    const Trial trial;
    raise(work, node, gain);
    const run::Income day = run::bookIncome();
    return std::array{int{valueOf(work, node)}, day.funds, day.grain};
  };
  const auto [least, most] = gainOf(work);
  const auto now = after(0), low = after(least), high = after(most);
  const std::array labels = {names[size_t(work)], "全境每日军资", "全境每日军粮"};
  std::vector<Change> changes;
  for (size_t k = 0; k < now.size(); ++k)
    if (low[k] != now[k]) changes.push_back({.label = labels[k], .before = now[k], .after = low[k], .most = high[k]});
  return changes;
}

}  // namespace development
