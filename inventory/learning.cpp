#include "inventory/learning.h"

#include "store/cost.h"
#include "store/record.h"

namespace books {
namespace {

bool hold(int slot) { return skill(slot) != 0 && count(slot) >= 1; }

// What a character is born with cannot be replaced. The player's own character is born without passives.
bool isOwn(std::string_view who, std::string_view kind, int place) {
  if (kind == active) return SavedInt(who, "_SKILL_", place) != 0;
  return who != "PLAYEY" && SavedInt(who, "_BeiDong_", place) != 0;
}

}  // namespace

std::string nameOf(int skill, std::string_view kind) {
  if (skill == 0) return {};
  return kind == active ? SkillRecord(skill).name() : std::string(passiveName(skill));
}

int placeOf(int skill, std::string_view who, std::string_view kind) {
  for (int place = 0; place < places(kind); ++place)
    if (known(who, kind, place) == skill) return place;
  return -1;
}

bool learn(int slot, std::string_view who, int place) {
  const std::string of = kind(slot).get();
  if (!hold(slot) || place < 0 || place >= places(of) || placeOf(skill(slot), who, of) >= 0 || isOwn(who, of, place))
    return false;
  known(who, of, place) = skill(slot);
  level(who, of, place) = 0;
  count(slot) -= 1;
  return true;
}

Rise rise(int slot, std::string_view who) {
  const std::string of = kind(slot).get();
  if (of != active) return Rise::passive;
  const int place = hold(slot) ? placeOf(skill(slot), who, of) : -1;
  if (place < 0) return Rise::unknown;
  if (level(who, of, place) >= highestLevel) return Rise::highest;
  level(who, of, place) += 1;
  count(slot) -= 1;
  return Rise::done;
}

bool growsByLevels(int skill) { return SkillRecord(skill).number("SCOPE") > 0; }

bool exchange(int slot, int number) {
  if (number < 1 || number > count(slot)) return false;
  count(slot) -= number;
  SavedInt(money::skillPoints) += pointsForOne * number;
  return true;
}

}  // namespace books
