// What heroes learn in a campaign: the pages of data/lessons.tsv, by weapon.
#pragma once

#include <string>
#include <vector>

#include "store/cost.h"
#include "store/roster.h"

namespace lessons {

struct Lesson {
  int skill = 0, level = 0, funds = 0, books = 0;
  int after = 0;           // a skill that has to be known; 0: none
  std::string profession;  // the class that it is for; "": any
  int row = 0;             // its path on the page

  Cost cost() const { return Cost().add(money::warFunds, funds).item("JiNengShu", books); }
};

// The columns of a page.
inline constexpr std::array levels = {1, 4, 8, 14, 22};
inline constexpr int pages = 8, noPage = 99;
// Which page a unit of this record learns from. It stays the same when he changes his class.
int pageFor(const Record& unit);
std::vector<Lesson> onPage(int page);

bool knows(const roster::Member& member, int skill);
// Nobody knows more than twelve skills, but a stronger form can always take the place of a weaker one.
bool hasRoom(const roster::Member& member, int skill);
// Something that has grown out of it is known, even if the forms between are gone: nobody pays for the first one again.
bool outgrown(const roster::Member& member, int skill);
// Why he does not take the lesson, in his own words; "" when he can.
std::string objection(const roster::Member& member, const Lesson& lesson);
// How many lessons he could take right now.
int inReach(const roster::Member& member);
// Whether any member could take one.
bool anyInReach();

struct Outcome {
  bool learned;
  std::string says;
};
// Writes the skill where it belongs, if there is room, whatever it costs.
void put(const roster::Member& member, int skill);
// Pays and learns, or leaves all as it is.
Outcome learn(const roster::Member& member, const Lesson& lesson);

// What a new class brings: takes the place of its weaker form, and is left out when it is settled.
void give(const roster::Member& member, int skill);
// It is known, or its next form is. Whoever has gone further gets it back.
bool settled(const roster::Member& member, int skill);

}  // namespace lessons
