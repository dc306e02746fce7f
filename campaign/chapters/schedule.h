// When the story of a chapter goes on: an ordered list of steps. The first one that is due counts.
#pragma once

#include <span>

class ZhanYiJieDianGuanLi;

namespace schedule {

struct Step {
  bool (*due)();
  int tag = -1;       // the event that is offered
  int dialogue = -1;  // its place among the chapter's templates
  void (*act)(ZhanYiJieDianGuanLi&) = nullptr;  // instead of an event: something happens, and the list goes on
};

// Empty for a chapter whose story is not written yet.
std::span<const Step> stepsOf(int chapter);

}  // namespace schedule
