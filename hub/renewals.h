// What the town renews by the clock on the wall: goods, quests, the sign-in, and the time of whatever begins with the
// first visit. A new row needs nothing but its line in renewals.cpp.
#pragma once

#include <string_view>

#include "store/stamp.h"

struct Renewal {
  std::string_view stamp;
  double minutes;   // how long it lasts; 0: it is never renewed
  bool includes;    // due at that minute already, and not only after it
  // Draws what is needed and sets the stamp: at the first visit, and whenever the time is up.
  void (*begin)(const Stamp& stamp);
  void (*renew)(const Stamp& stamp);

  // Renews it when it is due; returns the minutes that had passed by then.
  double run() const;
};

namespace renewals {

extern const Renewal playTime, exchangeGoods, dailyQuests, arenaGoods, adventure, logistics, signInDay;

// Begins everything whose time has no beginning in the save yet.
void begin();

}  // namespace renewals
