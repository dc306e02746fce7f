#include "hub/renewals.h"

#include "hub/arena_stock.h"
#include "hub/exchange_stock.h"
#include "hub/idle_team.h"
#include "hub/quests.h"
#include "hub/sign_in.h"

namespace {

constexpr int boostsOfATeam = 3;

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

}  // namespace

using namespace renewals;

const Renewal renewals::playTime{"YouXiShiChang", 0, false, stampOnly, nullptr};
const Renewal renewals::exchangeGoods{"ShangChengGengXin", 180, true, drawAndStamp<exchange::restock>,
                                      drawAndStamp<exchange::restock>};
// New quests come when the player asks for them; their time begins then.
const Renewal renewals::dailyQuests{"MeiRiRenWuGengXin", 360, false, drawAndStamp<quests::beginDay>,
                                    [](const Stamp&) { quests::renewable() = 1; }};
const Renewal renewals::arenaGoods{"JingJiChangGengXin", 1440, true, drawAndStamp<arenaShop::restock>,
                                   drawAndStamp<arenaShop::restock>};
// The adventure team sets out when it is told to, the logistics team at once. Until it does, each visit of the town
// counts as its first.
const Renewal renewals::adventure{"MaoXianDui", 0, false,
                                  [](const Stamp&) {
                                    const SavedInt boosts = adventureTeam.boosts();
                                    if (!store().has(boosts.key())) boosts = boostsOfATeam;
                                  },
                                  nullptr};
const Renewal renewals::logistics{"HouQinDui", 0, false,
                                  [](const Stamp& stamp) {
                                    logisticsTeam.boosts() = boostsOfATeam;
                                    stamp.set();
                                  },
                                  nullptr};
const Renewal renewals::signInDay{"QianDaoGengXin", 1440, false, beginSignIn, openSignIn};

double Renewal::run() const {
  const Stamp started(stamp);
  const double passed = started.minutesOf(minutes);
  if (passed > minutes || (includes && passed == minutes)) renew(started);
  return passed;
}

void renewals::begin() {
  for (const Renewal* row :
       {&playTime, &exchangeGoods, &dailyQuests, &arenaGoods, &adventure, &logistics, &signInDay}) {
    if (const Stamp stamp(row->stamp); stamp.empty()) row->begin(stamp);
  }
}
