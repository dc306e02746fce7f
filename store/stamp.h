// When something happened, by the device's clock: shops that restock, quests, teams on their way. It counts on while the
// game is closed.
//   const Stamp departure("MaoXianDui");
//   departure.set();
//   ...
//   if (departure.minutes() >= 30) pay();
#pragma once

#include <string_view>

#include "platform/calendar.h"
#include "platform/game.h"
#include "store/saved.h"

class Stamp {
 public:
  // The save keeps it as a text under SetTime_<name>.
  explicit Stamp(std::string_view name) : text_("SetTime_", name) {}

  bool empty() const { return text_.empty(); }
  bool readable() const { return Moment::parse(text_).has_value(); }
  void set() const { text_ = Game::current().calendar.now().text(); }
  // Since then; below 0 when the clock was set back in between. What has not happened yet stays so; a stamp that cannot
  // be read begins now.
  double minutes() const {
    if (empty()) return 0;
    const auto then = Moment::parse(text_);
    if (!then) return set(), 0;
    return minutesBetween(*then, Game::current().calendar.now());
  }
  // The same for what comes again after so many minutes. A stamp that lies further ahead than that was set by a clock
  // that went wrong, perhaps by years: it begins now.
  double minutesOf(double interval) const {
    const double passed = minutes();
    return passed < -interval ? set(), 0 : passed;
  }

 private:
  SavedText text_;
};
