// When the story of a chapter goes on: an ordered list of steps. The first event that is due is offered to the player.
//
//   {taken<12, 7>, 20, "ShiJian2_7"},  // once place 12 is his, unless event 7 is done
//   {fought<5>, afterTheBeast},        // no event: something happens, and the list goes on
#pragma once

#include <span>
#include <string_view>

class ZhanYiJieDianGuanLi;

namespace schedule {

// What a look at the story returns, beside a chapter's own numbers for its events.
inline constexpr int theEnd = 99;     // the enemy's capital has fallen: opens at once
inline constexpr int anyEvent = 999;  // a random event; the day may end without it
inline constexpr int nothing = 9999;

struct Step {
  using Due = bool (*)();
  using Act = void (*)(ZhanYiJieDianGuanLi&);
  constexpr Step(Due due, int tag, std::string_view event) : due(due), tag(tag), event(event) {}
  constexpr Step(Due due, Act act) : due(due), act(act) {}

  Due due;
  int tag = -1;                 // names the offer within its chapter: no other one has it
  std::string_view event = {};  // its script, by name
  Act act = nullptr;
};

// Empty for a chapter whose story is not written yet.
std::span<const Step> stepsOf(int chapter);
// The events that may come by chance.
std::span<const std::string_view> randomEvents(int chapter);

// The assassins of chapter 4 open only on their day. When something else has happened on it, they come a day later.
bool assassinsCome();

}  // namespace schedule
