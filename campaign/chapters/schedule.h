// When the story of a chapter goes on: an ordered list of steps. The first one that is due counts.
#pragma once

#include <span>
#include <string_view>

class ZhanYiJieDianGuanLi;

namespace schedule {

struct Step {
  bool (*due)();
  int tag = -1;                 // names the offer within its chapter: no other one has it
  std::string_view event = {};  // its script, by name
  void (*act)(ZhanYiJieDianGuanLi&) = nullptr;  // instead of an event: something happens, and the list goes on
};

// Empty for a chapter whose story is not written yet.
std::span<const Step> stepsOf(int chapter);
// The events that may come by chance.
std::span<const std::string_view> randomEvents(int chapter);

// The assassins of chapter 4 open only on their day. When something else has happened on it, they come a day later.
bool assassinsCome();

}  // namespace schedule
