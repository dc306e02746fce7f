// A price in war funds as every house shows it: red when the funds do not reach.
#pragma once

#include <string>

#include "campaign/run/run.h"
#include "platform/controls.h"
#include "platform/game.h"

inline void showPrice(Text& text, int price) {
  text.set(std::to_string(price));
  text.color = Game::current().theme.color(run::funds() < price ? "bad" : "gold");
}
