#include "platform/aside.h"

#include <algorithm>
#include <utility>

#include "platform/game.h"

void Aside::exchange() {
  Game& game = Game::current();
  std::swap(game.world, world_);
  std::swap(game.schedule, schedule_);
  std::swap(game.tweens, tweens_);
  std::swap(game.contacts, contacts_);
}

Aside::Aside(const std::vector<Ref<Object>>& originals, const std::vector<const ComponentType*>& parts)
    : now_(Game::current().now_), awakeUntil_(Game::current().awakeUntil_), looks_(Game::current().looks) {
  std::vector<std::unique_ptr<Object>> made;
  {
    Cloning cloning(true);
    for (const Ref<Object>& original : originals) {
      cloning.prepare(*original);
      for (const ComponentType* part : parts)
        if (const Component* component = original->component(*part)) cloning.prepare(*component);
    }
    for (const Ref<Object>& original : originals) made.push_back(original->cloneAlone(parts));
  }
  std::vector<Vec2> places;
  for (const Ref<Object>& original : originals) places.push_back(original->worldPlace());
  exchange();
  Game& game = Game::current();
  game.scenes.elsewhere = game.world.root();
  for (size_t k = 0; k < made.size(); ++k) {
    made[k]->place = places[k];
    Object& copy = game.world.root().addChild(std::move(made[k]));
    game.world.enter(copy);
    copies.emplace_back(copy);
  }
}

Aside::~Aside() {
  exchange();
  Game& game = Game::current();
  game.scenes.elsewhere = {};
  game.now_ = now_;
  game.awakeUntil_ = awakeUntil_;
  game.looks = looks_;
}

void Aside::frame() {
  Game& game = Game::current();
  ++game.now_;
  game.live();
  game.world.deleteGone();
}
