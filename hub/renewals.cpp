#include "hub/renewals.h"

#include <vector>

#include "hub/arena_stock.h"
#include "hub/exchange_stock.h"
#include "hub/idle_team.h"
#include "hub/quests.h"
#include "hub/sign_in.h"

namespace {

std::vector<const Renewal*>& all() {
  static std::vector<const Renewal*> list;
  return list;
}

template <void (*draw)()>
void drawAndStamp(const Stamp& stamp) {
  draw();
  stamp.set();
}

void stampOnly(const Stamp& stamp) { stamp.set(); }

void beginSignIn(const Stamp& stamp) {
  signIn::drawMonth();
  signIn::closed() = 0;
  stamp.set();
}

void openSignIn(const Stamp& stamp) {
  signIn::closed() = 0;
  stamp.set();
  if (signIn::daysClaimed() >= signIn::days) signIn::drawMonth();
}

// Twelve hours' work at once, three times: for the account, not for each visit of the town until a team sets out.
void giveBoosts(const IdleTeam& team) {
  const SavedInt boosts = team.boosts();
  if (!store().has(boosts.key())) boosts = 3;
}

}  // namespace

Renewal::Renewal(std::string_view stamp, double minutes, bool includes, Draw begin, Draw renew)
    : stamp(stamp), minutes(minutes), includes(includes), begin(begin), renew(renew) {
  all().push_back(this);
}

const Renewal renewals::playTime{"YouXiShiChang", 0, false, stampOnly, nullptr};
const Renewal renewals::exchangeGoods{"ShangChengGengXin", 180, true, drawAndStamp<exchange::restock>,
                                      drawAndStamp<exchange::restock>};
// New quests come when the player asks for them; their time begins then.
const Renewal renewals::dailyQuests{"MeiRiRenWuGengXin", 360, false, drawAndStamp<quests::beginDay>,
                                    [](const Stamp&) { quests::renewable() = 1; }};
const Renewal renewals::arenaGoods{"JingJiChangGengXin", 1440, true, drawAndStamp<arenaShop::restock>,
                                   drawAndStamp<arenaShop::restock>};
const Renewal renewals::signInDay{"QianDaoGengXin", 1440, false, beginSignIn, openSignIn};

namespace {

// The adventure team sets out when it is told to, the logistics team at once.
const Renewal adventurers{"MaoXianDui", 0, false, [](const Stamp&) { giveBoosts(adventureTeam); }, nullptr};
const Renewal workers{"HouQinDui", 0, false,
                      [](const Stamp& stamp) {
                        giveBoosts(logisticsTeam);
                        stamp.set();
                      },
                      nullptr};

}  // namespace

double Renewal::run() const {
  const Stamp started(stamp);
  const double passed = started.minutesOf(minutes);
  if (passed > minutes || (includes && passed == minutes)) renew(started);
  return passed;
}

void renewals::begin() {
  for (const Renewal* each : all())
    if (const Stamp stamp(each->stamp); stamp.empty()) each->begin(stamp);
}
