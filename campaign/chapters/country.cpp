#include "campaign/chapters/country.h"

#include <algorithm>
#include <map>

#include "campaign/chapters/attacks.h"
#include "campaign/events/stages.h"
#include "data/rows.h"
#include "data/tables.h"
#include "platform/content.h"
#include "platform/numbers.h"
#include "platform/random.h"
#include "store/battle.h"
#include "store/dungeon.h"
#include "store/node.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"

namespace chapters {
namespace {

std::string mapName(int chapter) { return "chapter" + std::to_string(chapter + 1) + "_map"; }

std::vector<Spot> readCountry(int chapter) {
  std::vector<Spot> spots;
  const std::string name = mapName(chapter);
  if (!std::filesystem::exists(contentFile("data/" + name + ".tsv"))) return spots;
  for (const std::string_view tag : table(name).tags()) {
    const Record row(tag, records(name));
    if (!row.has("x")) continue;  // no place: an army on the march
    Spot& spot = spots.emplace_back();
    spot.node = numberIn<int>(tag).value_or(0);
    spot.place = {static_cast<float>(row.integer("x")), static_cast<float>(row.integer("y"))};
    for (int k = 0; row.has("roads", k); ++k) spot.roads.push_back(row.integer("roads", k));
    spot.look = row.text(row.has("look") ? "look" : "Node_DiTuTag");
    if (row.has("event")) spot.event = row.integer("event");
    if (row.has("mark")) spot.mark = row.integer("mark");
  }
  return spots;
}

Record setup(int chapter) { return Record(chapter, records("campaigns")); }

std::string drawFrom(int chapter, const std::string& list) {
  if (list == "rift") {  // who comes through the rift
    if (dungeon::unlocked() != 1) return "Vennor";
    return run::difficulty() > 499 ? "HeiYiJianKe_Boss" : "MengDuZhiZhu";
  }
  std::vector<std::string> entries;
  for (int k = 0; setup(chapter).has(list, k); ++k) entries.push_back(setup(chapter).text(list, k));
  return rng().pick(entries);
}

// What a cell of the map says: a number, "from~to", "?list", or a plain text.
void write(int chapter, std::string_view key, const std::string& cell) {
  if (cell.starts_with('?')) return store().setString(key, drawFrom(chapter, cell.substr(1)));
  std::string_view last = cell;
  const auto from = numberIn<int>(cutOff(last, '~')), to = last.empty() ? from : numberIn<int>(last);
  if (!from || !to) return store().setString(key, cell);
  store().setInt(key, rng().between(*from, *to));
}

struct Range {
  int from, to;
  int draw() const { return rng().between(from, to); }
};

// What stands at the beginning in each kind of place; "more" counts by the strength of the enemy.
struct Garrison {
  std::string_view terrain;
  int level;
  Range soldiers, funds, moreFunds, grain, moreGrain;
};

constexpr Garrison garrisons[] = {
    {"城", 5, {5, 7}, {30000, 49999}, {18000, 19999}, {280000, 299999}, {280000, 299999}},
    {"军营", 3, {3, 4}, {16000, 19999}, {8000, 9999}, {180000, 199999}, {180000, 199999}},
    {"碉堡", 2, {1, 2}, {13000, 14999}, {8000, 9999}, {150000, 179999}, {150000, 179999}},
    {"瞭望塔", 2, {1, 2}, {8000, 9999}, {8000, 9999}, {100000, 149999}, {100000, 149999}},
    {"", 1, {0, 1}, {5000, 7999}, {5000, 7999}, {80000, 99999}, {80000, 99999}},
};

}  // namespace

const std::vector<Spot>& country(int chapter) {
  static std::map<int, std::vector<Spot>> all;
  const auto found = all.find(chapter);
  return found != all.end() ? found->second : all[chapter] = readCountry(chapter);
}

// What earlier runs have changed for good: who has joined the player waits nowhere else.
static void recall(int chapter) {
  using roster::recruited;
  if (chapter == 1) {
    run::event(1) = recruited("YanShiSi") == 1;
    run::event(2) = recruited("YuTianXueNai") == 1;
    if (recruited("OuYangQiLin") == 0) return;
    const run::Node shrine(16);
    shrine.power() = "东军";
    shrine.commander() = "LiuShengYuJian";
    shrine.level() = rng().between(34, 35);
    for (int k = 1; k <= 4; ++k) shrine.officer(k) = k <= 2 ? "TieJiaQiBing" : "AnYing";
    shrine.troops() = "2章势力单位";
  }
  if (chapter == 2 && SavedInt("ShiJian_OuYangQiLin") == story::General::spared && recruited("OuYangQiLin") == 0) {
    const run::Node sakura(7);
    sakura.power() = "未知";
    sakura.commander() = "OuYangQiLin";
    sakura.officer(2) = "HuaZhiJianJi";
    sakura.level() = 40;
    sakura.soldiers() = 20;
  }
}

void writeMap(int chapter) {
  const Record start = setup(chapter);
  const auto begin = [&start](const SavedInt& node, const SavedText& power) {
    node = start.integer(node.key());
    power = start.text(power.key());
  };
  run::title() = start.text(run::title().key());
  begin(run::goal(0), run::goalPower(0));
  begin(run::goal(1), run::goalPower(1));
  run::goal(2) = -99;
  run::goalPower(2) = "";
  run::capital() = 0;
  run::ourPower() = run::guardedPower(0) = "赵军";
  begin(run::guarded(1), run::guardedPower(1));
  attacks::state(0) = attacks::state(1) = attacks::quiet;
  run::dayLimit() = run::rule(run::rules::days);
  kind::word() = kinds::attack;
  for (const int event : run::events()) run::event(event) = 0;
  for (const Spot& spot : country(chapter)) {
    const run::Node node(spot.node);
    battle::fought(spot.node) = node.barracksRest() = node.funds() = node.grain() = 0;
  }

  for (const Table::Entry& entry : table(mapName(chapter)).entries()) {
    if (!entry.column.starts_with("{}_Node_") || !entry.value) continue;
    if (const auto* number = std::get_if<int32_t>(&*entry.value)) {
      store().setInt(entry.key, *number);
    } else {
      write(chapter, entry.key, std::get<std::string>(*entry.value));
    }
  }
  recall(chapter);
}

void drawGarrisons(int chapter) {
  const int strength = run::enemyStrength();
  const auto share = [strength](int most) { return whole(static_cast<float>(most * strength) / 500); };
  // By their numbers from 0: special places, with higher ones, keep what the map gives them.
  for (int number = 0; number < static_cast<int>(country(chapter).size()); ++number) {
    const run::Node node(number);
    const Garrison* kind = garrisons;
    while (!kind->terrain.empty() && node.terrain() != kind->terrain) ++kind;
    node.level() = kind->level;
    node.soldiers() = kind->soldiers.draw() + strength / 100;
    const int funds = kind->funds.draw();
    node.funds() = funds + share(kind->moreFunds.draw());
    const int grain = kind->grain.draw();
    node.grain() = grain + share(kind->moreGrain.draw());
  }
}

std::optional<Threat> threatOf(int chapter, std::string_view power) {
  std::optional<Threat> threat;
  if (power.empty() || power == run::ourPower().get()) return threat;  // a damaged save may name the player
  for (const Spot& spot : country(chapter)) {
    if (run::Node(spot.node).power() != power) continue;
    const auto target = std::ranges::find_if(spot.roads, [](int node) { return run::Node(node).ours(); });
    if (target != spot.roads.end()) threat = Threat{spot.node, *target};
  }
  return threat;
}

}  // namespace chapters
