#include "tests/player.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

// Nothing in the way is a success; anything else fails the test.
bool went(const std::string& trouble, std::string_view what) {
  if (!trouble.empty()) ADD_FAILURE() << "\"" << what << "\": " << trouble;
  return trouble.empty();
}

}  // namespace

Player::Player(std::string_view scene) {
  if (!scene.empty()) open(scene);
}

void Player::open(std::string_view scene) {
  if (scene.find('/') != std::string_view::npos) {
    game.scenes.loadPanel(scene);
  } else {
    game.scenes.load(scene);
    game.frame();
  }
  game.frame();
}

bool Player::waitForScene(std::string_view scene) {
  for (int frames = 0; frames < 1800 && !game.scenes.isLoaded(scene); ++frames) game.frame();
  game.frame();
  return game.scenes.isLoaded(scene);
}

bool Player::press(std::string_view binding) { return went(hand_.press(hand_.boundTo(binding)), binding); }
bool Player::pressText(std::string_view text) { return went(hand_.press(hand_.labelled(text)), text); }
bool Player::pressObject(std::string_view name) { return went(hand_.press(findObject(name)), name); }
bool Player::canPress(std::string_view binding) const { return static_cast<bool>(hand_.boundTo(binding)); }

std::string Player::pressAnything(Random& chance) {
  std::vector<Ref<Button>> buttons;
  game.scenes.fitPanels();
  const auto middle = [this](const Ref<Button>& button) { return game.view().toScreen(button->object().worldPlace()); };
  for (const Ref<Button>& button : findAll<Button>()) {
    if (!button->object().active() || !button->interactable || button->actions.empty()) continue;
    if (game.pointer.at(middle(button)) == Ref<Object>(button->object())) buttons.push_back(button);
  }
  if (buttons.empty()) return {};
  const Ref<Button> button = chance.pick(buttons);
  const std::string does = button->actions.list.front().source;
  click(middle(button));
  return does;
}

void Player::type(std::string_view field, std::string_view text) {
  if (!pressObject(field)) return;
  game.input.type(text);
  game.frame();
}

void Player::slide(std::string_view slider, float value) { went(hand_.slide(findObject(slider), value), slider); }

bool Player::sees(std::string_view text) const {
  const std::vector<std::string> shown = texts();
  return std::any_of(shown.begin(), shown.end(), [text](const auto& line) { return line.find(text) != std::string::npos; });
}

std::string Player::text(std::string_view object) const {
  const Ref<Object> found = findObject(object);
  return found ? Hand::textOn(*found) : std::string();
}
