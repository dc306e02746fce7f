#include "campaign/map/formation.h"

#include <algorithm>
#include <vector>

#include "combat/attributes/calculator.h"
#include "store/account.h"
#include "store/bands.h"
#include "store/battle.h"
#include "store/run.h"
#include "store/warehouse.h"

namespace formation {

using Hero = roster::Member;

static bool canLead(const Hero& member) { return !isPet(member.tag()) && member.action() != roster::acted; }

bool adviserAllowed() { return run::trained(run::trainings::adviser); }

int positionOf(int place) {
  return firstSlot(roster::formationPlaces, [place](int position) { return roster::formation(position) == place; });
}

void withdraw(int place) {
  if (const int position = positionOf(place); position >= 0) roster::formation(position) = roster::nobody;
}

void tidy() {
  for (int position = 0; position < roster::formationPlaces; ++position) {
    const int place = roster::formation(position);
    if (place == roster::nobody) continue;
    const Hero member(place);
    const bool right = isPet(member.tag()) == (position == pet);
    if (!member.here() || !right || member.action() == roster::acted) roster::formation(position) = roster::nobody;
  }
}

void onlyLeader() {
  for (int position = 1; position < roster::formationPlaces; ++position) roster::formation(position) = roster::nobody;
  const Hero first(roster::formation(leader));
  if (!first.here() || first.action() == roster::acted) roster::formation(leader) = roster::nobody;
}

void onlyDuellist() {
  for (int position = 0; position < roster::formationPlaces; ++position) roster::formation(position) = roster::nobody;
  roster::formation(leader) = int{battle::duellist()};
}

int pointsUsed() {
  int points = 0;
  for (const Hero member : roster::inFormation()) points += member.record().integer("TSD");
  return points;
}

int pointsOf(int place) {
  const Record who = Hero(place).record();
  int sum = 0;
  for (const char* attribute : {"MHP", "ATK", "INT", "DEF", "MAC"}) sum += who.integer(attribute);
  constexpr float trained[] = {0, 35, 70, 105, 150};
  JueSeShuXingGuanLi numbers;
  numbers.HuoQuZuiDaZhaungTai(place);
  const float base = static_cast<float>(sum) * 0.3f;
  return account::talentLevel("ChuShiTongShuai") + numbers.JS_EWaiTongShuaiDian +
         whole(base + trained[run::stepsLearned(run::trainings::command)] +
               base * static_cast<float>(Hero(place).level()) / 35);
}

int pointsOfAll() {
  int points = 0, animal = 0;
  for (const Hero member : roster::members()) {
    const int cost = member.record().integer("TSD");
    if (isPet(member.tag())) animal = std::max(animal, cost);
    else points += cost;
  }
  return points + animal;
}

int pointsToLead() {
  if (const int first = roster::formation(leader); first != roster::nobody) return pointsOf(first);
  int most = 0;
  for (const Hero member : roster::members())
    if (!isPet(member.tag())) most = std::max(most, pointsOf(member.place()));
  return most;
}

int roomForMore() {
  if (roster::formation(leader) == roster::nobody) return 0;
  std::vector<int> prices;  // of those who could come
  for (const Hero member : roster::members())
    if (canLead(member) && positionOf(member.place()) < 0) prices.push_back(member.record().integer("TSD"));
  std::ranges::sort(prices);
  int free = 0;
  for (int position = 0; position < roster::formationPlaces; ++position)
    free +=
        position != pet && (position != adviser || adviserAllowed()) && roster::formation(position) == roster::nobody;
  int points = pointsOf(roster::formation(leader)) - pointsUsed(), more = 0;
  while (more < free && more < static_cast<int>(prices.size()) && prices[static_cast<size_t>(more)] <= points)
    points -= prices[static_cast<size_t>(more++)];
  return more;
}

int grainUsed() {
  int sum = 0;
  JueSeShuXingGuanLi numbers;
  for (const Hero member : roster::inFormation()) {
    numbers.HuoQuZuiDaZhaungTai(member.place());
    sum += numbers.JS_MHP;
  }
  return partOf(sum, 1 - account::talent("LiangCaoGuanLi"));
}

bool anyLeaderLeft() { return std::ranges::any_of(roster::members(), canLead); }

bool roomForLoot() { return warehouse::freeCell() >= 0; }

}  // namespace formation
