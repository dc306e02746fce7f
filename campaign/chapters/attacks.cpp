#include "campaign/chapters/attacks.h"

#include <algorithm>
#include <set>

#include "campaign/events/stages.h"
#include "campaign/map/formation.h"
#include "campaign/run/node.h"
#include "data/tables.h"
#include "platform/random.h"
#include "store/bands.h"
#include "store/battle_kind.h"
#include "store/catalogue.h"
#include "store/formulas.h"
#include "store/legion.h"
#include "store/record.h"
#include "store/roster.h"
#include "store/run.h"
#include "store/trial.h"

namespace attacks {

// Whoever lives in place 0 stays at home, also when the player leads somebody else in the last chapter.
static bool attacking(int enemy) { return capital(enemy) != 0; }

std::optional<chapters::Threat> threat(int enemy) { return chapters::threatOf(run::chapter(), power(enemy)); }

std::optional<chapters::Threat> coming(int enemy) {
  return state(enemy) == marching && formation::anyLeaderLeft() ? threat(enemy) : std::nullopt;
}

bool possible() {
  return std::ranges::any_of(std::array{0, 1}, [](int enemy) { return attacking(enemy) && threat(enemy); });
}

bool underway() {
  return std::ranges::any_of(std::array{0, 1}, [](int enemy) { return state(enemy) == marching && threat(enemy); });
}

std::string lured(int place) {
  for (const int enemy : {0, 1}) {
    if (!attacking(enemy)) continue;
    const Trial trial;
    // Outposts can be taken first, and all behind them. If his capital falls with that, the war is there already.
    while (const auto now = threat(enemy)) run::Node(now->from).power() = run::ourPower();
    run::Node(place).power() = run::ourPower();
    if (threat(enemy) && !run::Node(capital(enemy)).ours()) return power(enemy);
  }
  return "";
}

std::string_view today() { return coming(0) || coming(1) ? kinds::defence : kinds::attack; }

void finish(bool lost) {
  state(met() == 1 ? 1 : 0) = quiet;
  if (lost && state(0) != marching && state(1) != marching) countdown() = rng().between(1, 4);
}

int giveUp() {
  const int lost = target(met() == 1 ? 1 : 0);
  run::occupy(run::Node(lost));
  finish(true);
  return lost;
}

std::string Generals::next(bool commander) {
  const int bound = 1000 - 200 * drawn;
  const int lot = bound > 0 ? rng().below(0, bound) : bound < 0 ? rng().between(bound + 1, 0) : 0;
  if (lot < run::enemyStrength() || pool.empty()) return rng().pick(officers);
  const std::string general = rng().take(pool);
  ++drawn;
  if (rng().below(0, 100) > 50) return general;
  const std::string hero = YuZhiShuju::HuoQuSuiJiYingXiong();
  // No hero is free. Without a commander nobody could defeat the army, so it keeps its general.
  if (hero.empty()) return commander ? general : "";
  roster::setHired(hero, roster::hiredByEnemy);
  return hero;
}

namespace {

std::vector<std::string> listOf(const Record& row, std::string_view field) {
  std::vector<std::string> list;
  for (int k = 0; row.has(field, k); ++k) list.push_back(row.text(field, k));
  return list;
}

// Who leads an army, by the day: the commander and up to four others. "G" is an officer, "N" a named general, "P" the
// next general, anything else a unit.
struct Leaders {
  int upTo;  // day
  std::array<std::string_view, 5> tags;
  std::string_view troops;
};

constexpr Leaders firstChapters[] = {{9, {"G"}, "章军队低级"},
                                     {22, {"G", "CanMou", "ShuShi"}, "章军队中级"},
                                     {26, {"P", "G", "G", "GaoJiFaShi", "ShengZhiZhe"}, "章军队高级"},
                                     {0, {"P", "P", "P", "G", "G"}, "章军队高级"}};
constexpr Leaders lastChapters[] = {{9, {"G"}, "章军队低级"},
                                    {22, {"N", "G", "G"}, "章军队中级"},
                                    {26, {"N", "G", "G", "G", "G"}, "章军队高级"},
                                    {0, {"P", "P", "P", "G", "G"}, "章军队高级"}};

Record forceOf(int chapter, int enemy) {
  // In the last chapter the player chooses his side, so any power may be the enemy.
  if (chapter == 4) {
    const Record power(Key(chapter, "_", attacks::power(enemy).get()), records("attack_forces"));
    return power.has("Name") ? power : Record("4_东军", records("attack_forces"));
  }
  const Record force(Key(chapter, "_", enemy), records("attack_forces"));
  return force.has("Name") ? force : Record(Key(chapter, "_", 0), records("attack_forces"));
}

Leaders leadersOf(int chapter, int day) {
  if (chapter >= 3) return bandOf(lastChapters, day);
  Leaders leaders = bandOf(firstChapters, day);
  // A strong legion meets better ones.
  if (leaders.upTo == 22 && legion::level() >= 12) leaders.tags = {"P", "GaoJiFaShi", "ShengZhiZhe"};
  if (leaders.upTo == 26 && legion::level() >= 18) leaders.tags[1] = "P";
  return leaders;
}

}  // namespace

void compose(int chapter, int enemy, Generals& generals) {
  const Record force = forceOf(chapter, enemy);
  generals.named = listOf(force, "generals");
  generals.officers = listOf(force, "officers");
  generals.pool.insert(generals.pool.end(), generals.named.begin(), generals.named.end());

  const int day = run::day();
  const run::Node army = run::enemyArmy();
  army.name() = force.text("Name");
  army.power() = force.text("ShiLi");
  army.music() = 1;
  const Leaders leaders = leadersOf(chapter, day);
  for (size_t k = 0; k < leaders.tags.size(); ++k) {
    const std::string_view tag = leaders.tags[k];
    const std::string who = tag == "G"   ? rng().pick(generals.officers)
                            : tag == "N" ? rng().pick(generals.named)
                            : tag == "P" ? generals.next(k == 0)
                                         : std::string(tag);
    (k == 0 ? army.commander() : army.officer(static_cast<int>(k))) = who;
  }
  army.troops() = std::to_string(force.integer("troops")) + std::string(leaders.troops);
  army.level() = std::min<int>(day, legion::level());
  army.soldiers() = day / 2 + 1;
  // The eastern general comes with more men when his demand was refused.
  const bool angry = chapter == 2 && enemy == 1 && run::event(2) == story::Letter::refused;
  if (angry && army.soldiers() <= 18) army.soldiers() += 2;
}

namespace {

// Where each attacker's army waits while somebody else stands in record 99.
run::Node ownArmy(int enemy) { return run::Node(991 + enemy); }

void copyArmy(const run::Node& from, const run::Node& to) {
  run::copyForce(from, to);
  to.name() = from.name();
  to.soldiers() = from.soldiers();
}

// An attack that is over has no army any more. Heroes whom the enemy has hired, and who serve in none of his armies and
// places, can be hired again.
void dismiss() {
  std::set<std::string> serving;
  const auto count = [&serving](const run::Node& force) {
    serving.insert(force.commander());
    for (int k = 1; k <= 4; ++k) serving.insert(force.officer(k));
  };
  for (const int enemy : {0, 1}) {
    const run::Node army = ownArmy(enemy);
    if (state(enemy) == marching && threat(enemy)) count(army);
    else if (!army.commander().empty()) army.commander() = "";
  }
  for (const chapters::Spot& spot : chapters::country(run::chapter()))
    if (const run::Node place(spot.node); !place.ours()) count(place);
  for (const std::string& hero : GuDingShuJuHuoQu::SuoYouYingXiongTagHuoQu())
    if (roster::hired(hero) == roster::hiredByEnemy && !serving.contains(hero)) roster::setHired(hero, roster::unhired);
}

}  // namespace

void lead(int chapter, int enemy, Generals& generals) {
  const run::Node own = ownArmy(enemy), army = run::enemyArmy();
  if (!own.commander().empty()) return copyArmy(own, army);
  compose(chapter, enemy, generals);
  copyArmy(army, own);
}

void tick() {
  dismiss();
  if (countdown() >= 1) return;
  for (const int enemy : {0, 1}) state(enemy) = attacking(enemy) ? marching : quiet;
  countdown() = rng().between(2, run::rule(run::rules::attacks) == 0 ? 4 : 3);
}

void fillCommands(int chapter) {
  for (const int enemy : {0, 1}) {
    const Record force = forceOf(chapter, enemy);
    for (const chapters::Spot& spot : chapters::country(chapter)) {
      const run::Node place(spot.node);
      if (place.commander() == "" && place.power() == force.text("ShiLi"))
        place.commander() = rng().pick(listOf(force, "officers"));
    }
  }
}

void setGarrison(int number) {
  struct Band {
    int upTo;  // level
    int least, most, lessMore, mostMore;
  };
  static constexpr Band bands[] = {{2, 2, 2, 1, 2},  {3, 2, 3, 2, 3},  {6, 3, 4, 3, 4},  {10, 3, 5, 4, 5},  {15, 4, 6, 5, 6},
                                   {20, 4, 7, 6, 7}, {25, 5, 8, 7, 8}, {30, 5, 9, 8, 9}, {0, 6, 9, 10, 10}};
  const run::Node node(number);
  const Band& band = bandOf(bands, node.level());
  const int soldiers = rng().between(band.least, band.most);
  node.soldiers() = soldiers + rng().between(band.lessMore, band.mostMore) * run::enemyStrength() / 500;
}

}  // namespace attacks
