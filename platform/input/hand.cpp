#include "platform/input/hand.h"

#include <algorithm>

#include "platform/controls.h"
#include "platform/drawing.h"
#include "platform/scene/markup.h"

// --- Finding ------------------------------------------------------------------------------------------------------

template <class Fits>
Ref<Object> Hand::button(Fits&& fits) const {
  std::vector<Drawn> list;
  listDrawn(game_.world.root(), list);
  for (auto drawn = list.rbegin(); drawn != list.rend(); ++drawn) {
    const Ref<Button> button = drawn->object->get<Button>();
    if (button && button->interactable && button->enabled && fits(*button) && game_.pointer.answers(*drawn->object)) {
      return *drawn->object;
    }
  }
  return {};
}

Ref<Object> Hand::boundTo(std::string_view binding) const {
  return button([binding](const Button& button) { return button.actions.contains(binding); });
}

Ref<Object> Hand::labelled(std::string_view text) const {
  return button([text](const Button& button) { return textOn(button.object()) == text; });
}

std::string Hand::textOn(const Object& object) {
  if (const Ref<Text> text = object.get<Text>()) return withoutMarkup(text->text);
  for (const auto& child : object.children()) {
    if (!child->shown()) continue;
    if (std::string found = textOn(*child); !found.empty()) return found;
  }
  return {};
}

std::vector<std::string> Hand::texts() const {
  std::vector<Drawn> list;
  listDrawn(game_.world.root(), list);
  std::vector<std::string> texts;
  for (const Drawn& drawn : list) {
    const Ref<Text> text = drawn.object->get<Text>();
    if (text && !text->text.empty()) texts.push_back(withoutMarkup(text->text));
  }
  return texts;
}

// --- Pressing -----------------------------------------------------------------------------------------------------

void Hand::click(Vec2 screen) {
  game_.pointer.trustNext();
  game_.input.movePointer(screen);
  game_.input.button(0, true);
  game_.frame();
  game_.input.button(0, false);
  game_.frame();
}

void Hand::reveal(const Object& object) {
  game_.scenes.fitPanels();
  for (const Object* list = object.parent(); list; list = list->parent()) {
    if (const Ref<ScrollView> view = list->get<ScrollView>()) view->reveal(object);
  }
}

std::string Hand::press(Ref<Object> object) {
  if (!object) return "no shown control that can be pressed";
  reveal(*object);
  const Vec2 place = game_.view().toScreen(object->worldPlace());
  const Ref<Object> hit = game_.pointer.at(place);
  if (!(hit == object)) return hit ? "covered by \"" + hit->name() + "\"" : "not to be hit: off the screen?";
  if (!game_.pointer.answers(*hit)) return "the screen takes no presses now";
  click(place);
  return {};
}

std::string Hand::slide(Ref<Object> object, float value) {
  const Ref<Slider> slider = object ? object->get<Slider>() : Ref<Slider>();
  if (!slider || !object->active() || !slider->interactable) return "no shown slider that can be moved";
  const float part = (value - slider->lowest) / std::max(1e-6f, slider->highest - slider->lowest) - 0.5f;
  click(game_.view().toScreen(object->toWorld({part * object->size.x, 0})));
  return {};
}

void Hand::drag(Vec2 from, Vec2 to, float seconds) {
  game_.pointer.trustNext();
  game_.input.movePointer(from);
  game_.input.button(0, true);
  const int frames = static_cast<int>(framesIn(seconds));
  for (int i = 0; i <= frames; ++i) {
    game_.input.movePointer(from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames)));
    game_.frame();
  }
  game_.input.button(0, false);
  game_.frame();
}
