#include "tests/player.h"

#include <gtest/gtest.h>

#include "platform/controls.h"
#include "platform/drawing.h"
#include "platform/markup.h"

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

namespace {

const Actions* actionsOf(const Object& object) {
  if (const auto button = object.get<Button>()) return &button->actions;
  if (const auto slider = object.get<Slider>()) return &slider->actions;
  return nullptr;
}

std::string textOn(const Object& object) {
  if (const auto text = object.get<Text>()) return withoutMarkup(text->text);
  for (const auto& child : object.children()) {
    if (!child->shown()) continue;
    if (std::string found = textOn(*child); !found.empty()) return found;
  }
  return {};
}

}  // namespace

Object* Player::find(std::string_view what, bool byText) const {
  std::vector<Drawn> list;
  listDrawn(game.world.root(), list);
  for (auto drawn = list.rbegin(); drawn != list.rend(); ++drawn) {
    const auto button = drawn->object->get<Button>();
    if (!button || !button->interactable || !button->enabled) continue;
    if (byText ? textOn(*drawn->object) == what : actionsOf(*drawn->object)->contains(what)) return drawn->object;
  }
  return nullptr;
}

Vec2 Player::screenPlace(const Object& object) const { return game.view().toScreen(object.worldPlace()); }

void Player::click(Vec2 screen) {
  game.input.movePointer(screen);
  game.input.button(0, true);
  game.frame();
  game.input.button(0, false);
  game.frame();
}

bool Player::pressOn(Object* object, std::string_view what) {
  if (!object) {
    ADD_FAILURE() << "no shown, pressable control for \"" << what << "\"";
    return false;
  }
  game.scenes.fitPanels();
  for (Object* list = object->parent(); list; list = list->parent()) {  // what is out of sight is scrolled to
    if (const Ref<ScrollView> view = list->get<ScrollView>()) {
      const float at = list->toLocal(object->worldPlace()).y, room = std::max(0.0f, (list->size.y - object->size.y) / 2);
      view->scroll(std::clamp(at, -room, room) - at);
    }
  }
  const Vec2 place = screenPlace(*object);
  const Ref<Object> hit = game.pointer.at(place);
  if (hit.get() != object) {
    ADD_FAILURE() << "\"" << what << "\" is covered by " << (hit ? "\"" + hit->name() + "\"" : "nothing: off the screen?");
    return false;
  }
  click(place);
  return true;
}

bool Player::press(std::string_view binding) { return pressOn(find(binding, false), binding); }
bool Player::pressText(std::string_view text) { return pressOn(find(text, true), text); }
bool Player::pressObject(std::string_view name) { return pressOn(findObject(name).get(), name); }
bool Player::canPress(std::string_view binding) const { return find(binding, false) != nullptr; }

void Player::type(std::string_view field, std::string_view text) {
  const Ref<Object> object = findObject(field);
  if (!pressOn(object.get(), field)) return;
  game.input.type(text);
  game.frame();
}

void Player::slide(std::string_view name, float value) {
  const Ref<Object> object = findObject(name);
  const auto slider = object ? object->get<Slider>() : Ref<Slider>();
  if (!slider || !object->active() || !slider->interactable) {
    ADD_FAILURE() << "no shown slider \"" << name << "\" that can be moved";
    return;
  }
  const float part = (value - slider->lowest) / std::max(1e-6f, slider->highest - slider->lowest) - 0.5f;
  click(game.view().toScreen(object->toWorld({part * object->size.x, 0})));
}

void Player::drag(Vec2 from, Vec2 to, float seconds) {
  game.input.movePointer(from);
  game.input.button(0, true);
  const int frames = static_cast<int>(framesIn(seconds));
  for (int i = 0; i <= frames; ++i) {
    game.input.movePointer(from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames)));
    game.frame();
  }
  game.input.button(0, false);
  game.frame();
}

std::vector<std::string> Player::texts() const {
  std::vector<Drawn> list;
  listDrawn(game.world.root(), list);
  std::vector<std::string> texts;
  for (const Drawn& drawn : list) {
    if (const auto text = drawn.object->get<Text>(); text && !text->text.empty()) texts.push_back(withoutMarkup(text->text));
  }
  return texts;
}

bool Player::sees(std::string_view text) const {
  for (const std::string& shown : texts()) {
    if (shown.find(text) != std::string::npos) return true;
  }
  return false;
}

std::string Player::text(std::string_view object) const {
  const Ref<Object> found = findObject(object);
  return found ? textOn(*found) : std::string();
}
