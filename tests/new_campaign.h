// A campaign on its first day, with somebody who wants to win it.
#pragma once

#include <optional>

#include "programs/quick_run.h"
#include "startup/new_game.h"
#include "tests/campaign_player.h"
#include "tests/save_copy.h"

struct NewCampaign {
  // Without an account, for a new one to which all chapters are open.
  explicit NewCampaign(uint64_t seed, const CampaignPlayer::Setup& setup = {},
                       const std::optional<SaveCopy>& account = {})
      : hand(player, seed) {
    if (account) {
      account->restore();
    } else {
      beginNewGame();
      seeTown();
      openChapters();
    }
    SavedInt("YiDongSuDu") = 1;  // double speed
    player.game.random.reseed(seed);
    player.open("senceB");
    hand.interrupted = false;
    hand.profession = "ShuShi";  // who strikes from afar wins most
    hand.side = setup.side;
    hand.setOut(setup);
  }
  Player player;
  CampaignPlayer hand;
};
