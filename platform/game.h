// One running game: everything that scenes and rules share. The newest one is the current one while it exists.
#pragma once

#include "platform/random.h"
#include "platform/store.h"

class Game {
 public:
  Game();
  ~Game();
  Game(const Game&) = delete;
  Game& operator=(const Game&) = delete;
  static Game& current();

  Store store;
  Random random;  // all draws of rules
  Random looks;   // sounds, flicker, anything that no rule depends on

 private:
  Game* before_;
};

// The current game's source of chance for rules.
Random& rng();
