#include "platform/game.h"

#include <stdexcept>

namespace {
Game* currentGame = nullptr;
}

Game::Game() : before_(currentGame) { currentGame = this; }
Game::~Game() { currentGame = before_; }

Game& Game::current() {
  if (!currentGame) throw std::logic_error("no game is running");
  return *currentGame;
}

Store& store() { return Game::current().store; }
Random& rng() { return Game::current().random; }
