// A window that got another shape shows every page as one that always had it. Only a battle's panels may differ: they
// give way to units.
#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <vector>

#include "platform/controls.h"
#include "platform/drawing.h"
#include "platform/object.h"
#include "tests/campaign.h"
#include "tests/player.h"
#include "tests/seeds.h"

namespace {

constexpr Vec2 shapes[] = {{1280, 720}, {1680, 720}, {960, 720}};

// By an object's way through the tree; what moves stands somewhere else each time.
using Places = std::map<std::vector<size_t>, Spot>;

std::vector<size_t> wayTo(const Object& object) {
  std::vector<size_t> way;
  for (const Object* at = &object; at->parent(); at = at->parent()) {
    const auto& around = at->parent()->children();
    way.push_back(static_cast<size_t>(std::ranges::find(around, at, &std::unique_ptr<Object>::get) - around.begin()));
  }
  return way;
}

std::string nameAt(std::vector<size_t> way) {
  const Object* at = &Game::current().world.root();
  std::string name;
  for (; !way.empty(); way.pop_back()) {
    at = at->children()[way.back()].get();
    name += "/" + at->name();
  }
  return name;
}

Places placesOf(const Game& game) {
  const auto moves = [](const Object* object) {
    while (object && !object->moving()) object = object->parent();
    return object != nullptr;
  };
  std::vector<Drawn> list;
  listDrawn(game.world.root(), list);
  Places places;
  for (const Drawn& drawn : list) {
    if (drawn.level.panel == 0 || moves(drawn.object)) continue;
    Spot spot = spotOf(drawn, game.view());
    if (drawn.window >= 0) spot.middle = {};  // how far the player can scroll depends on the shape
    places[wayTo(*drawn.object)] = spot;
  }
  return places;
}

class Visitor : public Player {
 public:
  Visitor(uint64_t seed, Vec2 shape) : shape_(shape) {
    game.screen = shape;
    beginNewGame();
    if (seed % 3 == 0) seeTown();
    if (seed % 3 == 1) beginDungeon(3);
    if (seed % 3 == 2) beginRichRun(static_cast<int>(seed / 3 % 5));
    game.random.reseed(seed);
    open("senceB");
    wait(2);
  }

  // What can be pressed at its middle.
  std::vector<Ref<Button>> buttons() const {
    std::vector<Ref<Button>> found;
    for (const Ref<Button>& button : findAll<Button>())
      if (button->object().active() && button->interactable && game.pointer.at(middle(*button)) == button->object())
        found.push_back(button);
    return found;
  }
  void pressAndWait(const Button& button) {
    click(middle(button));
    wait(0.7f);
  }
  // The page in another shape, for a moment.
  Places in(Vec2 shape) {
    const auto take = [this](Vec2 size) {
      game.screen = size;
      wait(0.05f);
    };
    take(shape);
    const Places places = placesOf(game);
    take(shape_);
    return places;
  }

 private:
  Vec2 middle(const Button& button) const { return game.view().toScreen(button.object().worldPlace()); }
  Vec2 shape_;
};

struct Step {
  std::vector<size_t> button;
  std::string does;
  Places after;
};

// Presses here and there.
std::vector<Step> play(uint64_t seed, Vec2 shape, Vec2 other) {
  Random chance(seed);
  Visitor visitor(seed, shape);
  std::vector<Step> steps;
  for (int press = 0; press < 40 && !visitor.game.scenes.isLoaded("scene2"); ++press) {
    const std::vector<Ref<Button>> buttons = visitor.buttons();
    if (buttons.empty()) break;
    const Ref<Button> button = chance.pick(buttons);
    Step step{wayTo(button->object()), button->actions.list.empty() ? "" : button->actions.list.front().source, {}};
    visitor.pressAndWait(*button);
    step.after = visitor.in(other);
    steps.push_back(std::move(step));
  }
  return steps;
}

}  // namespace

TEST(Shape, AnOpenPageFollowsTheWindow) {
  playSeeds(12, [](uint64_t seed) {
    const Vec2 before = shapes[seed / 2 % 3], after = shapes[(seed / 2 + 1 + seed % 2) % 3];
    const std::vector<Step> steps = play(seed, before, after);
    Visitor visitor(seed, after);
    std::string pressed;
    for (const Step& step : steps) {
      const std::vector<Ref<Button>> buttons = visitor.buttons();
      const auto same = std::ranges::find_if(buttons, [&](const auto& b) { return wayTo(b->object()) == step.button; });
      if (same == buttons.end()) return;  // out of sight in this shape
      pressed += " " + step.does;
      visitor.pressAndWait(**same);
      for (const auto& [way, always] : visitor.in(after)) {
        const auto changed = step.after.find(way);
        if (changed == step.after.end()) continue;
        const Vec2 aside = changed->second.middle - always.middle, larger = changed->second.size - always.size;
        for (const float far : {aside.x, aside.y, larger.x, larger.y})
          ASSERT_LT(std::abs(far), 4) << nameAt(way) << ", " << before.x << " to " << after.x << " after" << pressed;
      }
    }
  });
}
