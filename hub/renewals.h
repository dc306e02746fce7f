// What the town renews by the clock on the wall: goods, quests, the sign-in, and the time of whatever begins with the
// first visit. What only begins needs nothing but its lines in renewals.cpp. What comes again is also named here, and the
// town's clock has to run() it (scene_b/clock.cpp).
#pragma once

#include <string_view>

#include "store/stamp.h"

struct Renewal {
  // Draws what is needed and sets the stamp: at the first visit, and whenever the time is up.
  using Draw = void (*)(const Stamp& stamp);
  Renewal(std::string_view stamp, double minutes, bool includes, Draw begin, Draw renew);
  Renewal(const Renewal&) = delete;

  std::string_view stamp;
  double minutes;  // how long it lasts; 0: it is never renewed
  bool includes;   // due at that minute already, and not only after it
  Draw begin, renew;

  // Renews it when it is due; returns the minutes that had passed by then.
  double run() const;
};

namespace renewals {

extern const Renewal playTime, exchangeGoods, dailyQuests, arenaGoods, signInDay;

// Begins everything whose time has no beginning in the save yet.
void begin();

}  // namespace renewals
