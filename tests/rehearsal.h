// Lets the army of a run meet any enemy, to see how strong it is. The run goes on as if nothing had been.
#pragma once

#include <string>

#include "campaign/map/formation.h"
#include "store/battle.h"
#include "store/run.h"
#include "tests/lineup.h"
#include "tests/player.h"
#include "tests/save_copy.h"
#include "tests/tactician.h"

class Rehearsal {
 public:
  explicit Rehearsal(Player& player) : player_(player), chance_(rng()) {}
  ~Rehearsal() {
    before_.restore();
    player_.open("senceB");
    rng() = chance_;
  }
  Rehearsal(const Rehearsal&) = delete;

  // A battle with everybody rested and fed, in the open field unless another land is named; says whether it was won.
  bool wins(const battle::Force& enemy, uint64_t seed, const std::string& land = "野战_草地", int stores = 500000) {
    lineUp();
    rng().reseed(seed);
    run::grain() = 500000;
    run::weather() = "阴天";
    battle::Request{.kind = kinds::attack, .enemy = enemy, .funds = 5000, .grain = stores, .place = 4, .land = land}
        .write();
    player_.open("scene2");
    player_.wait(1);
    if (player_.canPress("hide lesson")) player_.press("hide lesson");
    player_.pressText("开始战斗");
    Tactician hand(seed, land == "城");
    return hand.play() && hand.move().IfWin;
  }

 private:
  // The protagonist, and the best whom he can lead.
  static void lineUp() {
    for (int position = 0; position < roster::formationPlaces; ++position) roster::formation(position) = roster::nobody;
    int next = 0;
    for (const int place : lineup(true))
      roster::formation(formation::isPet(roster::Member(place).tag()) ? formation::pet : next++) = place;
    if (const int wise = adviser(true); wise >= 0) roster::formation(formation::adviser) = wise;
  }

  Player& player_;
  const Random chance_;
  const SaveCopy before_;
};
