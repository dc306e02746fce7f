#include "campaign/events/fights.h"

#include "hub/event.h"
#include "store/battle.h"
#include "store/run.h"

namespace fights {
namespace {

constexpr int underWay = 999;  // the stage of an event whose army is out

enum Outcome { open, victory, defeat };

SavedInt outcome(int event) { return SavedInt("ShiJian", run::chapter() + 1, "_", event, "_ShengLi"); }
SavedInt before(int event) { return SavedInt("ShiJian", run::chapter() + 1, "_", event, "_ZhiQian"); }
bool waits(int event) { return run::event(event) == underWay; }

}  // namespace

void begin(int event) {
  if (!waits(event)) before(event) = run::event(event);
  run::event(event) = underWay;
  outcome(event) = open;
  battle::progress() = battle::begun;  // whatever was fought before is no longer the last battle
}

void callOff(int event) {
  if (waits(event)) run::event(event) = before(event);
}

void giveUp(int event) {
  if (waits(event)) outcome(event) = defeat;
}

void takeNote() {
  // Older saves say "over" also while the army still lines up: only the result tells that somebody has fought.
  const std::string result = battle::result();
  const bool decided = battle::progress() == battle::over && (result == battle::won || result == battle::lost);
  for (const int event : run::events()) {
    if (!waits(event)) {
      outcome(event) = open;
    } else if (outcome(event) == open && !decided) {
      callOff(event);
    } else if (outcome(event) == open) {
      outcome(event) = result == battle::won ? victory : defeat;
      Event::unanswered() = "";
    }
  }
}

bool over(int event) { return waits(event) && outcome(event) != open; }
bool won(int event) { return outcome(event) == victory; }

}  // namespace fights
