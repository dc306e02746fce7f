#include "campaign/map/place_advice.h"

#include <algorithm>
#include <vector>

#include "campaign/chapters/attacks.h"
#include "campaign/chapters/country.h"
#include "campaign/run/income.h"
#include "campaign/run/settlement.h"
#include "campaign/shops/drill_ground.h"
#include "combat/star_soul.h"
#include "data/tables.h"
#include "store/battle.h"
#include "store/record.h"

namespace {

bool starves(const run::Node& node) { return starSoul::starves(Record(node.commander().get())); }

// Whether a fight there only arms the last capital, which decides chapters 4 and 5: there is no harvest. What leads to
// an attacker lies on the way. So do the places of the second attacker, who falls first, and what leads to the bandits
// of chapter 4, who come back for ever.
bool onlyArmsThem(const run::Node& node) {
  if (run::chapter() < 3 || !run::garrisonsFollowLegion() || node.ours() || node.arena()) return false;
  const std::string& power = node.power();
  const bool robs = run::chapter() == 3 && power == "山贼";
  const run::Yield yield = run::incomeOf(node);
  if (yield.funds + yield.grain > 0) return false;
  return power != attacks::power(1).get() && !robs && attacks::lured(node.number()).empty();
}

// Whether the only road to it leads through such a place: two battles arm them for one harvest.
bool takesTwoBattles(const run::Node& node) {
  const std::vector<chapters::Spot>& country = chapters::country(run::chapter());
  const auto spot = std::ranges::find(country, node.number(), &chapters::Spot::node);
  if (node.ours() || spot == country.end() || spot->roads.size() != 1) return false;
  return onlyArmsThem(run::Node(spot->roads.front()));
}

// What to have done before this enemy comes, as the adviser says on the first day; "" where waiting wins nothing.
std::string deedBefore(const std::string& enemy) {
  const int number = enemy == attacks::power(0).get() ? 0 : 1;
  if (attacks::possible()) return run::chapter() == 4 && number == 0 ? "占完" + attacks::power(1).get() + "的据点" : "";
  if (!run::garrisonsFollowLegion() || run::day() + 20 > run::dayLimit()) return "";  // the war takes twenty days
  if (starves(run::Node(attacks::capital(number)))) return "备足炸弹和90回合的军粮";
  const int bombs = Record(int{run::chapter()}, records("chapters")).integer("bombs");
  const int ready = ItemRecord("HongTianLei").owned() + ItemRecord("LiangChanZhaDan").owned();
  return ready >= bombs ? "" : "攒" + std::to_string(bombs) + "颗炸弹，手搓的不算";
}

}  // namespace

std::string worthOf(const run::Node& node) {
  const run::Yield yield = run::incomeOf(node);
  const bool drills = drill::standsAt(node.number());
  if (yield.funds + yield.grain == 0)
    return drills ? "这里有训练场" : onlyArmsThem(node) ? "没有收成，越打敌人越强：只打去敌军主城必经的" : "这里没有收成";
  const char* more = drills ? "  有训练场" : takesTwoBattles(node) ? "：敌人会更强，别打" : "";
  return "每天带来  军资" + std::to_string(yield.funds) + "  军粮" + std::to_string(yield.grain) + more;
}

Garrison garrisonOf(const run::Node& node) {
  const std::string next = attacks::lured(node.number()), war = "拿下就有" + next + "来抢";
  const std::string deed = next.empty() ? "" : deedBefore(next);
  if (!deed.empty()) return {"", war + "：先" + deed + "！"};  // no room for more; the map has the number of men, too

  const run::Node::Men men = node.men();
  const std::string count = (men.maybeMore ? "守军至少" : "守军共") + std::to_string(men.atLeast) + "人";
  const std::string towers = battle::towers(node.terrain().get()) ? "，还有工事" : "";
  if (!next.empty()) return {count, towers + "。" + war + "！"};
  if (starves(node)) return {count, towers + "，带足炸弹和90回合的军粮！"};
  const bool lord = run::chapter() < 3 && run::isGoal(node.number());  // bombs fell him, towers or not
  if (lord) return {count, towers + "，多带些人和炸弹！"};
  return {count, towers.empty() ? "" : towers + "，多带些人！"};
}
