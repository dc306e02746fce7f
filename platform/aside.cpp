#include "platform/aside.h"

#include <memory>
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
    for (const Ref<Object>& original : originals) {
      made.push_back(original->cloneAlone(parts));
      made.back()->place = original->worldPlace();
    }
  }
  exchange();
  Game& game = Game::current();
  game.scenes.elsewhere = game.world.root();
  for (std::unique_ptr<Object>& each : made) {
    Object& copy = game.world.root().addChild(std::move(each));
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
