// Which place of the map to attack today, and whether it takes bombs.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <utility>
#include <vector>

#include "campaign/chapters/attacks.h"
#include "campaign/chapters/country.h"
#include "campaign/run/node_controller.h"
#include "campaign/run/settlement.h"
#include "tests/quartermaster.h"

class Strategist {
 public:
  struct Attack {
    int node = -1;  // none
    float hope = 0;
    bool bombs = false;  // for its commander
  };

  // The story keeps some places hidden for a while.
  static bool shown(int number) {
    return std::ranges::any_of(findAll<NodeController>(), [number](const Ref<NodeController>& place) {
      return place->NodeTag == number && place->object().active();
    });
  }

  // Neither the arena nor a port, nor the capital of a friend, with which the war is lost.
  static bool canBeTaken(const chapters::Spot& spot) {
    return run::Node(spot.node).commander() != "HanQinHu" && !spot.event && !run::mustHold(spot.node);
  }

  // An enemy's capital, which has to fall.
  static bool isGoal(int node) {
    if (node == run::capital()) return false;
    for (int k = 0; k < run::goals; ++k)
      if (run::goal(k) == node) return true;
    return false;
  }

  // The place that promises most. Its stores are worth a fight, and its garrison will only grow.
  // With a whim, any of those that he dares.
  Attack choose(Random* whim = nullptr) const {
    const auto hostile = [enemy = run::Node(attacks::capital(0)).power().get()](int place) {
      return run::Node(place).power() == enemy;
    };
    // He strikes only where he has a border with the player.
    const auto fronts = std::ranges::count_if(
        country(), [&](const chapters::Spot& spot) { return hostile(spot.node) && run::anyOurs(spot.roads); });
    const Strength army = Muster().strength();
    const int next = nextOnTheWay(army);
    Attack best;
    float most = 0;
    for (const chapters::Spot& spot : country()) {
      const run::Node node(spot.node);
      if (node.ours() || !run::anyOurs(spot.roads) || !open(spot)) continue;
      const bool last = isGoal(spot.node), lastFront = fronts == 1 && hostile(spot.node);
      const bool firstGround = drill::standsAt(spot.node) && !needs::canDrill();
      if (!needs::canFeed(node, last)) continue;
      if (needs::marches() ? !due(spot, next) : waits(spot, next)) continue;
      const float least = leastHope(last, fronts == 0, firstGround);
      Attack attack{spot.node, hopeFor(army, node, false), last};
      const bool hard = attack.hope < 0.8f || node.terrain() == "城";
      if ((last || (spot.node == next && hard)) && bombs::fell(node))
        attack = {spot.node, hopeFor(army, node, true), true};
      const float stores =
          0.5f * static_cast<float>(node.funds()) + 0.08f * static_cast<float>(std::min<int>(node.grain(), 400000));
      const bool road = thrifty() && thrift().road > 0 && spot.node == next;
      const float more = last          ? 100000.0f
                         : road        ? thrift().road
                         : lastFront   ? 60000.0f
                         : firstGround ? 30000.0f
                                       : 5000.0f;
      const float quiet = thrifty() && run::day() < 10 && strikes(node) ? thrift().quiet : 0;
      const float loss = later() ? static_cast<float>(needs::recruitFee()) : 3000;
      const float cost = thrifty() ? thrift().toll : 0;
      const float worth =
          whim ? whim->between(1.0f, 2.0f) : attack.hope * (stores + more + quiet) - (1 - attack.hope) * loss - cost;
      if (attack.hope < least || worth <= most) continue;
      best = attack;
      most = worth;
    }
    return best;
  }

  void lostAt(int node) { defeats_.emplace_back(node, run::day()); }

 private:
  static const std::vector<chapters::Spot>& country() { return chapters::country(run::chapter()); }
  // In the chapters between, the officers are stronger than they look; in the last one the goal is near.
  static bool later() { return run::chapter() > 0 && run::chapter() < 4; }

  static bool open(const chapters::Spot& spot) { return shown(spot.node) && canBeTaken(spot); }

  // On a march he takes only what lies on his way, brings money or food, or would keep a war going at home; in the last
  // chapter, once somebody attacks him, only what lies on his way. Where a war begins or ends, he goes himself, and well
  // prepared.
  static bool due(const chapters::Spot& spot, int next) {
    const run::Node node(spot.node);
    const bool thorn = spot.roads.size() == 1 && node.power() == attacks::power(1).get();
    const bool pays = node.tradeLimit() >= 30 || node.farmingLimit() >= 60 || thorn;
    if (spot.node != next && (!pays || (run::chapter() == 4 && attacks::possible()))) return false;
    const bool rested = roster::Member(0).action() != roster::acted;
    if (isGoal(spot.node)) return rested && needs::readyFor(node);
    return !opensWar(spot) || (rested && needs::readyForWar());
  }

  // Two enemies at once wear an army out: the second one has to wait for a capital to fall, though not for ever.
  static bool waits(const chapters::Spot& spot, int next) {
    if (!thrifty() || !thrift().oneWar || !opensWar(spot)) return false;
    const bool alone = attacks::possible() && run::day() < 14 && !anyCapitalTaken();
    return alone || spot.node != next;
  }
  static bool anyCapitalTaken() {
    return std::ranges::any_of(std::array{0, 1}, [](int enemy) {
      return isGoal(attacks::capital(enemy)) && run::Node(attacks::capital(enemy)).ours();
    });
  }

  // Whether this place belongs to somebody who sends armies.
  static bool strikes(const run::Node& node) {
    return std::ranges::any_of(std::array{0, 1},
                               [&node](int enemy) { return node.power() == attacks::power(enemy).get(); });
  }

  static bool opensWar(const chapters::Spot& spot) {
    return std::ranges::any_of(std::array{0, 1}, [&spot](int enemy) {
      const std::string& power = attacks::power(enemy).get();
      if (run::chapter() == 4 && !needs::hasMarshal(run::Node(attacks::capital(enemy)))) return false;  // a short one
      return !chapters::threatOf(run::chapter(), power) &&
             std::ranges::any_of(spot.roads, [&](int node) { return run::Node(node).power() == power; });
    });
  }

  // Some are stronger than they look.
  float hopeFor(const Strength& army, const run::Node& node, bool withBombs) const {
    const auto lost = std::ranges::count_if(defeats_, [&node](const std::pair<int, int>& defeat) {
      return defeat.first == node.number() && defeat.second > run::day() - 10;
    });
    float chance = chanceToTake(army, node, withBombs);
    // Cities hold out more often than it says.
    if (thrifty() && node.terrain() == "城") chance /= chance + thrift().walls * (1 - chance);
    return chance * std::pow(0.7f, static_cast<float>(lost));
  }

  static float leastHope(bool last, bool peace, bool firstGround) {
    // Who can't replace an army at once does not risk it.
    const bool poor = needs::dailyYield().funds < 3500;
    if (peace && needs::marches() && run::day() > 6) return 0.75f;
    if (peace) return firstGround ? 0.35f : poor ? 0.7f : 0.5f;
    float least = later() ? 0.65f : poor ? 0.72f : 0.42f;
    if (headCount() > 19) least -= later() ? 0.2f : 0.15f;
    if (last) least -= thrifty() ? thrift().daring : 0.1f;
    // Who can replace his army at once, or has no time left, has little to lose.
    const bool bold = run::funds() > 10 * needs::recruitFee() || run::day() > run::dayLimit() - 8;
    return bold ? std::min(least, last ? 0.15f : 0.4f) : least;
  }

  // One after the other: in chapter 3 the East before the sect; in chapter 4 first the nests of the robbers, who take a
  // part of all stores every few days. In the last one whichever is nearest.
  static std::vector<int> goals() {
    std::vector<int> goals = run::chapter() == 2   ? std::vector{2, 1}
                             : run::chapter() == 3 ? std::vector{12, 8, 1}
                                                   : std::vector<int>{run::goal(0), run::goal(1), run::goal(2)};
    std::erase_if(goals, [](int node) { return node < 0 || node == run::capital() || run::Node(node).ours(); });
    if (run::chapter() < 4 && goals.size() > 1) goals.resize(1);
    return goals;
  }

  // The first place of the easiest way to the goal.
  int nextOnTheWay(const Strength& army) const {
    std::map<int, float> toll, way;  // of each place, and from there on
    for (const chapters::Spot& spot : country())
      if (const run::Node node(spot.node); !node.ours() && open(spot))
        toll[spot.node] = 3 - 2 * hopeFor(army, node, false);
    for (const int goal : goals())
      if (toll.contains(goal)) way[goal] = toll[goal];
    for (bool shorter = true; std::exchange(shorter, false);)
      for (const chapters::Spot& spot : country())
        for (const int beyond : spot.roads) {
          if (!toll.contains(spot.node) || !way.contains(beyond)) continue;
          const float length = toll[spot.node] + way[beyond];
          if (way.contains(spot.node) && way[spot.node] <= length) continue;
          way[spot.node] = length;
          shorter = true;
        }
    int next = -1;
    for (const chapters::Spot& spot : country())
      if (way.contains(spot.node) && run::anyOurs(spot.roads) && (next < 0 || way[spot.node] < way[next]))
        next = spot.node;
    return next;
  }

  std::vector<std::pair<int, int>> defeats_;  // which place was not taken, and on which day
};
