#include "store/battle.h"

#include <algorithm>

#include "platform/log.h"
#include "store/node.h"
#include "store/record.h"
#include "store/roster.h"

namespace battle {
namespace {

struct Row {
  std::string_view word;
  Rules rules;
};

std::vector<Row>& rows() {
  static std::vector<Row> list;
  return list;
}

// Those of the kind that is on. There are few, and a battle seldom asks.
template <class Do>
void eachRule(Do&& act) {
  for (const Row& row : rows())
    if (kind::is(row.word)) act(row.rules);
}

}  // namespace

SavedText placeName() { return run::Node(place()).name(); }

bool reinforcements() { return run::rule(run::rules::reinforcements) == 1; }

bool towers(std::string_view land) {
  constexpr std::string_view fortified[] = {"城", "瞭望塔", "军营", "碉堡", "关隘"};
  return run::rule(run::rules::engines) == 0 && std::ranges::find(fortified, land) != std::end(fortified);
}

std::array<int, 2> standardBearers(std::string_view land, std::string_view commander, int level) {
  constexpr std::string_view beasts[] = {"DongWu", "GuaiWu", "ShiLaiMu", "WangLing"};
  if (level < 10 || std::ranges::find(beasts, Record(commander).text("PRO")) != std::end(beasts)) return {};
  const bool city = land == "城", camp = land == "军营", fort = land == "瞭望塔" || land == "碉堡" || land == "关隘";
  return {city ? 100 : camp || fort ? 49 : 19, level < 20 ? 0 : city ? 100 : camp ? 49 : 19};
}

Kind::Kind(std::initializer_list<std::string_view> words, Rules rules) {
  for (const std::string_view word : words) rows().push_back({word, rules});
}

void Request::write() const {
  if (!kind.empty()) kind::word() = kind;
  if (!kind::any()) diary::error("store/battle_kind.h knows no \"" + kind::word().get() + "\": nobody takes the field");
  for (int position = firstFit; position <= lastFit; ++position) roster::formationState(position) = fates::fit;
  if (enemy) {
    commander() = enemy->commander;
    power() = enemy->power;
    level() = enemy->level;
    soldiers() = enemy->soldiers;
    if (enemy->soldiersLevel) SavedInt("E_ShiBingLv") = *enemy->soldiersLevel;
    if (enemy->troops) troops() = *enemy->troops;
    for (int k = 1; k <= 4; ++k) officer(k) = enemy->officers[static_cast<size_t>(k - 1)];
  }
  if (funds) battle::funds() = *funds;
  if (grain) battle::grain() = *grain;
  if (duellist) battle::duellist() = *duellist;
  if (duelAgainst) battle::duelAgainst() = *duelAgainst;
  if (dungeonCell) battle::dungeonCell() = *dungeonCell;
  if (namedFoes) {
    for (size_t k = 0; k < 5; ++k) namedFoe(static_cast<int>(k)) = k < namedFoes->size() ? (*namedFoes)[k] : "";
  }
  if (place) battle::place() = *place;
  wanted() = namedFoes ? 2 : 1;
  battle::music() = music;
  battle::land() = land;
  progress() = begun;
  stage() = left;
}

bool ask(int place) {
  Request (*request)(int) = nullptr;
  eachRule([&](const Rules& rules) {
    if (rules.ask) request = rules.ask;
  });
  if (request) request(place).write();
  return request;
}

void decide(End& end) {
  eachRule([&](const Rules& rules) {
    if (rules.decided) rules.decided(end);
  });
  progress() = over;
  result() = end.IfWin ? won : lost;
}

void settle(End& end) {
  eachRule([&](const Rules& rules) {
    if (rules.settled) rules.settled(end);
  });
}

}  // namespace battle
