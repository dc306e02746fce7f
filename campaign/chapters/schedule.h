// When the story of a chapter goes on: a list of steps. What asks nobody happens as soon as it is due, also while an
// event further up waits for its answer. Of the events, the player is offered the first one that is due, and the
// chapter's last one only when no other is.
//
//   {taken<12>, "ShiJian2_7"},                   // once place 12 is his, unless this event has been
//   {fights::over, "ShiJian2_7", afterTheRaid},  // its battle is over: something happens
#pragma once

#include <span>
#include <string_view>

class ZhanYiJieDianGuanLi;

namespace schedule {

// What a look at the story returns, beside a chapter's own numbers for its events.
inline constexpr int theSide = 98;    // whom the player leads: opens at once, since others keep what he did before
inline constexpr int theEnd = 99;     // the enemy's capital has fallen: opens at once
inline constexpr int anyEvent = 999;  // a random event; the day may end without it
inline constexpr int nothing = 9999;

// 4 for "ShiJian1_4". Those that come by chance count as the first.
constexpr int numberOf(std::string_view event) {
  int number = 0;
  for (const char digit : event.substr(event.rfind('_') + 1)) {
    if (digit < '0' || digit > '9') return 0;
    number = 10 * number + digit - '0';
  }
  return number;
}

struct Step {
  // Both are told the number of the event, under which its stage is kept.
  using Due = bool (*)(int event);
  using Act = void (*)(ZhanYiJieDianGuanLi&, int event);
  constexpr Step(Due due, std::string_view event) : Step(due, event, numberOf(event)) {}
  constexpr Step(Due due, std::string_view event, int tag) : due(due), event(event), tag(tag) {}
  constexpr Step(Due due, std::string_view event, Act act) : due(due), event(event), act(act) {}

  Due due;
  std::string_view event;  // its script, by name
  int number = numberOf(event);
  int tag = -1;  // names the offer within its chapter: the event's number, unless another offer has that
  Act act = nullptr;
};

// Empty for a chapter whose story is not written yet.
std::span<const Step> stepsOf(int chapter);
// The last event of the run's chapter is due, though others may still come before it.
bool goalReached();
// The events that may come by chance.
std::span<const std::string_view> randomEvents(int chapter);

// The assassins of chapter 4 open only on their day. When something else has happened on it, they come a day later.
bool assassinsCome();

}  // namespace schedule
