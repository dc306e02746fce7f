#include "platform/input/pointer.h"

#include <algorithm>
#include <utility>

#include "platform/contacts.h"
#include "platform/drawing.h"
#include "platform/game.h"
#include "platform/scene/markup.h"

namespace {

// A line around something, with nothing in it.
bool outline(const Frame& frame) {
  const FrameLook& look = Game::current().theme.frame(frame.look);
  return look.borderWidth > 0 && look.top.a == 0 && look.bottom.a == 0;
}

// A picture as high as the screen, through which nothing is seen: the ground of a page, or the curtain.
bool hidesAll(const Drawn& drawn, const View& view) {
  const Ref<Image> image = drawn.object->get<Image>();
  if (!image || !image->enabled || !image->picture) return false;
  const std::optional<Color> plain = image->picture.source()->plain();
  const float opacity = drawn.opacity * (plain ? static_cast<float>(plain->a) / 255 : 1);
  return opacity > 0.5f && spotOf(drawn, view).size.y > 0.99f * view.screenSize.y;
}

bool takesPresses(const Drawn& drawn, const View& view) {
  const Object& object = *drawn.object;
  const bool onPanel = drawn.level.panel != 0;
  if (const Ref<Frame> frame = object.get<Frame>(); frame && !object.get<Button>()) {
    // Over the field, a frame is a sign: who stands behind it is meant.
    if (!onPanel || outline(*frame)) return false;
  }
  const auto is = [&object](const ComponentType& type) {
    const Component* component = object.component(type);
    return component && component->enabled;
  };
  return is(typeOf<Button>()) || is(typeOf<Frame>()) || is(typeOf<Slider>()) || is(typeOf<InputField>()) ||
         is(typeOf<ScrollView>()) || (onPanel && hidesAll(drawn, view));
}

template <class T>
Ref<T> above(const Object* object) {
  for (; object; object = object->parent()) {
    if (const Ref<T> found = object->get<T>()) return found;
  }
  return {};
}

void collectTexts(const Object& object, bool numbers, std::set<std::string>& texts) {
  if (const Ref<Text> text = object.get<Text>()) {
    constexpr std::string_view digits = "0123456789.-";
    std::string words = withoutMarkup(text->text);
    if (!numbers) std::erase_if(words, [&](char letter) { return digits.find(letter) != digits.npos; });
    if (!words.empty()) texts.insert(std::move(words));
  }
  for (const auto& child : object.children())
    if (child->shown()) collectTexts(*child, numbers, texts);
}

// What somebody reads who is about to press a button: all that stands on it, and the words of its page. The numbers there
// he only watches, such as those that a + makes larger.
std::set<std::string> readAt(const Button& button) {
  std::set<std::string> texts;
  collectTexts(button.object(), true, texts);
  const Ref<Panel> page = above<Panel>(&button.object());
  if (page && !button.twice) collectTexts(page->object(), false, texts);
  return texts;
}

// From the beginning of one tap to that of the next. Who turns page after page takes 0.3 s for each.
constexpr double pauseBetween = 0.28;
// Whoever taps on for longer has seen what came up meanwhile, and wants to get ahead.
constexpr double longestBurst = 0.7;
// How far apart two taps of one finger land, as a part of the screen's height: on a phone, 10 mm.
constexpr float fingerWidth = 0.15f;
// Nobody presses sooner what has just come up, even if he knows its place by heart.
constexpr float glance = 0.1f;

}  // namespace

Vec2 Pointer::screen() const { return Game::current().input.pointer(); }
Vec2 Pointer::world() const { return Game::current().view().toWorld(screen()); }

Ref<Object> Pointer::at(Vec2 screen) const {
  const Game& game = Game::current();
  const View view = game.view();
  const Vec2 world = view.toWorld(screen);
  std::vector<Drawn> list;
  listDrawn(game.world.root(), list);
  for (auto drawn = list.rbegin(); drawn != list.rend(); ++drawn) {
    const Object& object = *drawn->object;
    if (covers(list, *drawn, world) && takesPresses(*drawn, view)) {
      // What only shows something on a button, such as the frame around a portrait, is a part of it.
      const Ref<Slider> slider = object.get<Slider>();
      const bool shows = object.get<Frame>() || object.get<Image>() || (slider && !slider->interactable);
      const Ref<Button> button = shows ? above<Button>(drawn->object) : Ref<Button>();
      return button && button->enabled ? button->object() : object;
    }
    const Ref<BoxCollider> collider = object.get<BoxCollider>();
    if (collider && collider->enabled && collider->contains(world)) return object;
  }
  return {};
}

bool Pointer::answers(const Object& object) const {
  const Game& game = Game::current();
  for (const Object* page = &object; page; page = page->parent())
    if (const Ref<Animator> clips = page->get<Animator>(); clips && clips->hides()) return false;
  return !game.scenes.leaving() && game.schedule.lets(object);
}

bool Pointer::wasRead() {
  const Game& game = Game::current();
  const bool trusted = std::exchange(trusted_, false);
  const double now = game.playerSeconds();
  const bool tapsOn = !trusted && tappedAt_ >= 0 && now - tappedAt_ <= pauseBetween && now - beganAt_ <= longestBurst &&
                      distance(screen(), pressedAt_) <= game.screen.y * fingerWidth;
  tappedAt_ = now;
  const Ref<Button> button = touched_ ? touched_->get<Button>() : Ref<Button>();
  if (!tapsOn) {
    beganAt_ = now;
    sawUntil_ = game.now() - std::min(game.now(), framesIn(glance) * static_cast<Tick>(game.speed()));
    first_ = button;
    onButton_ = static_cast<bool>(button);
    read_ = button ? readAt(*button) : std::set<std::string>();
    warned_ = false;
  }
  if (trusted) return true;
  if (warned_ || (button && touched_->activeSince() > sawUntil_)) return false;
  return !onButton_ || (button && button == first_ && std::ranges::includes(read_, readAt(*button)));
}

void Pointer::press() {
  touched_ = hit();
  scrolled_ = above<ScrollView>(touched_.get());
  const bool stops = gliding && gliding == scrolled_;  // and means nothing that comes along on the list
  gliding = {};
  stray_ = !wasRead() || (touched_ && (stops || !answers(*touched_)));
  held_ = stray_ ? Ref<Object>() : touched_;
  pressedAt_ = last_ = screen();
  scrolling_ = false;
  speed_ = 0;
  const Ref<InputField> field = held_ ? held_->get<InputField>() : Ref<InputField>();
  if (focus && !(focus == field)) focus->focus(false);
  if (field) field->focus(true);
}

void Pointer::drag() {
  const Game& game = Game::current();
  const Vec2 now = screen();
  if (held_) {
    const Ref<Slider> slider = held_->get<Slider>();
    if (slider && slider->interactable) {
      const float part = held_->toLocal(world()).x / std::max(1e-6f, held_->size.x) + 0.5f;
      slider->setValue(slider->lowest + (slider->highest - slider->lowest) * part);
      return;
    }
  }
  if (!scrolled_ || scrolled_->hidden() == 0) return;
  // A finger trembles: only a real way makes a scroll out of a press.
  if (!scrolling_ && std::abs(scrolled_->along(now - pressedAt_)) > game.screen.y / 60) {
    scrolling_ = true;
    held_ = {};
  }
  if (scrolling_) {
    const float units = game.view().scale * scrolled_->object().worldScale().y;
    const Vec2 way = last_ - now;  // on the screen y runs down
    const float step = scrolled_->along({way.x, -way.y}) / units;
    scrolled_->scroll(step);
    if (step != 0 || game.input.held()) speed_ = 0.6f * speed_ + 0.4f * step;
  }
  last_ = now;
}

void Pointer::release() {
  const Ref<Object> pressed = held_;
  held_ = {};
  if (scrolling_) {
    gliding = scrolled_;
    tappedAt_ = -1;  // that was no tap
  }
  scrolled_ = {};
  if (!pressed || !(hit() == pressed) || !answers(*pressed)) return;
  const Ref<Button> button = pressed->get<Button>();
  if (!button) return;
  leads_ = pressed;
  if (button->interactable) Game::current().schedule.turnBack();
  button->press();
}

void Pointer::glide() {
  const Ref<ScrollView> list = std::exchange(gliding, {});
  speed_ *= 0.95f;
  if (list && list->object().active() && std::abs(speed_) > 1 && list->scroll(speed_)) gliding = list;
}

void Pointer::run() {
  Game& game = Game::current();
  const Input& input = game.input;
  const bool letGo = !input.held() && !input.released();
  if (held_ && (letGo || !held_->active())) held_ = {};
  const bool anew = input.released() && input.held();  // let go and pressed again since the last frame
  if (anew) release();
  if (input.pressed()) press();
  if (input.held() || input.released()) drag();
  if (input.released() && !anew) release();
  if (leads_ && answers(*leads_)) leads_ = {};
  if (input.wheel() != 0) {
    if (const Ref<ScrollView> view = above<ScrollView>(hit().get())) {
      view->scroll(-input.wheel() * std::abs(view->along(view->object().size)) / 5);
    }
  }
  glide();
  if (focus && !focus->object().active()) focus->focus(false);
  game.display.typing = static_cast<bool>(focus);
}
