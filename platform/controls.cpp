#include "platform/controls.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/game.h"
#include "platform/numbers.h"
#include "platform/utf8.h"

// --- Actions ------------------------------------------------------------------------------------------------------

void Actions::run(const Argument& given) const {
  const std::vector<Action> steps = list;  // a call may destroy or change the control
  for (const Action& step : steps) {
    if (step.kind != Action::Kind::call) {
      if (step.object) step.object->show(step.kind == Action::Kind::show);
    } else if (Component* component = step.component.get()) {
      component->call(step.operation, step.argument.index() == 0 ? given : step.argument);
    }
  }
}

bool Actions::contains(std::string_view binding) const {
  return std::ranges::any_of(list, [binding](const Action& action) {
    if (action.source == binding) return true;
    const size_t dot = binding.find('.');
    const Component* component = action.component.get();
    return component && dot != std::string_view::npos && component->type().name == binding.substr(0, dot) &&
           action.operation == binding.substr(dot + 1);
  });
}

// --- Looks --------------------------------------------------------------------------------------------------------

namespace {

// Pixels for one unit of the object that is drawn; its box tells.
float pixels(const Object& object, const Spot& spot) {
  return object.size.y > 0 ? spot.size.y / object.size.y : ratio(spot.size.x, object.size.x);
}

// Frames keep their rounding and borders in theme units, whatever units their panel has.
float themeUnit() { return pageHeight(Game::current().screen) / Theme::height; }

void drawFrame(Canvas& canvas, std::string_view look, const Spot& spot, Color tint) {
  canvas.frame(Game::current().theme.frame(look), spot, tint, themeUnit());
}

// Where the number or the grade begins that a text names; 0 when nothing stands before it.
size_t afterLabel(std::string_view text) {
  const size_t colon = text.find(':');
  if (colon == text.npos) {
    const size_t number = text.find_first_of("0123456789");
    return number == text.npos ? 0 : number;
  }
  constexpr std::string_view end = "</color>";
  const size_t number = colon + 1 + (text.substr(colon + 1).starts_with(end) ? end.size() : 0);
  return std::min(text.find_first_not_of(' ', number), text.size());
}

}  // namespace

TextLook Text::look(float unit) const { return {size * unit, color, across, down, wrap, shrink, outline}; }

void Text::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  if (text.empty()) return;
  const float unit = pixels(object(), spot);
  const TextLook whole = look(unit);
  const size_t number = label > 0 ? afterLabel(text) : 0;
  if (number == 0) return canvas.text(text, whole, spot, opacity);
  TextLook small = whole;
  small.size = label * unit;
  const float above = 1.25f * small.size, below = 1.15f * whole.size;
  const auto part = [&](float top, float height) {
    const Vec2 aside{0, top + (height - above - below) / 2};
    return Spot{spot.middle + turned(aside, spot.turn), {spot.size.x, height}, spot.turn};
  };
  canvas.text(std::string_view(text).substr(0, number), small, part(0, above), opacity * 0.75f);
  canvas.text(std::string_view(text).substr(number), whole, part(above, below), opacity);
}

void Image::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  if (!picture) return;
  Spot box = spot;
  if (whole) box.size.x = box.size.y = std::min(spot.size.x, spot.size.y);
  canvas.picture(picture, box, tint.faded(opacity));
}

void Frame::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  drawFrame(canvas, look, spot, tint.faded(opacity));
}

// --- Button -------------------------------------------------------------------------------------------------------

void Button::press() const {
  if (interactable) actions.run();
}

void Button::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  const Game& game = Game::current();
  // A label of another colour keeps it.
  if (label && label->color == game.theme.color(interactable ? "text-off" : "text")) {
    label->color = game.theme.color(interactable ? "text" : "text-off");
  }
  if (look.empty()) return;
  std::string frame = look;
  const char* state = !interactable ? "-off" : game.pointer.holds(object()) ? "-held" : "";
  if (game.theme.frames.contains(look + state)) {
    frame += state;
  } else if (*state) {
    frame = std::string("button") + state;
  }
  drawFrame(canvas, frame, spot, Color().faded(opacity));
}

// --- Slider -------------------------------------------------------------------------------------------------------

void Slider::setValue(float value) {
  if (std::isnan(value)) value = lowest;
  value = std::clamp(value, lowest, std::max(lowest, highest));
  if (wholeNumbers) value = std::round(value) > highest ? std::floor(value) : std::round(value);
  if (value == value_) return;
  value_ = value;
  actions.run(value);
}

void Slider::setRange(float low, float high) {
  lowest = low;
  highest = high;
  setValue(value_);
}

void Slider::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  const Theme& theme = Game::current().theme;
  const float part = std::clamp(ratio(value_ - lowest, highest - lowest), 0.0f, 1.0f);
  const float knob = interactable ? std::min(spot.size.y, 40 * themeUnit()) : 0;
  Spot groove = spot;
  groove.size.y = std::min(spot.size.y, theme.length("bar") * themeUnit());
  drawFrame(canvas, "bar", groove, Color().faded(opacity));
  const float left = groove.middle.x - (groove.size.x - knob) / 2;
  const float at = left + (groove.size.x - knob) * part;
  Spot fill = groove;
  fill.size = {at - (groove.middle.x - groove.size.x / 2) - 4, groove.size.y - 6 * themeUnit()};
  fill.middle.x = groove.middle.x - groove.size.x / 2 + fill.size.x / 2 + 2;
  if (fill.size.x >= 2) drawFrame(canvas, "fill", fill, theme.color("gold").faded(opacity));
  if (knob > 0) drawFrame(canvas, "knob", {{at, spot.middle.y}, {knob, knob}}, Color().faded(opacity));
}

// --- Input field --------------------------------------------------------------------------------------------------

namespace {
size_t letters(std::string_view text) {
  size_t count = 0;
  for (; !text.empty(); ++count) takeCharacter(text);
  return count;
}
// The first letters of a text, as many as there is room for.
std::string fitting(std::string_view text, size_t room) {
  std::string result;
  while (!text.empty() && room > 0) {
    const std::string_view before = text;
    if (unseen(takeCharacter(text))) continue;
    result += before.substr(0, before.size() - text.size());
    --room;
  }
  return result;
}
// Bytes of the letter that ends at `end`.
size_t letterBefore(const std::string& text, size_t end) {
  size_t begin = end;
  while (begin > 0 && (static_cast<unsigned char>(text[--begin]) & 0xc0) == 0x80) {
  }
  return end - begin;
}
size_t letterAfter(const std::string& text, size_t begin) {
  size_t end = begin + 1;
  while (end < text.size() && (static_cast<unsigned char>(text[end]) & 0xc0) == 0x80) ++end;
  return begin < text.size() ? end - begin : 0;
}
}  // namespace

bool InputField::focused() const { return Game::current().pointer.focus.get() == this; }

// Code may have given the field another text.
void InputField::holdCaret() {
  caret_ = std::min(caret_, text.size());
  while (caret_ < text.size() && (static_cast<unsigned char>(text[caret_]) & 0xc0) == 0x80) ++caret_;
}

size_t InputField::room(size_t taken) const {
  if (limit <= 0) return std::string::npos;
  return static_cast<size_t>(limit) - std::min(taken, static_cast<size_t>(limit));
}

void InputField::replace(std::string value) {
  if (value == text) return;
  text = std::move(value);
  changed.run(text);
  holdCaret();
}

void InputField::setText(const std::string& value) {
  std::string held = fitting(value, room(0));
  caret_ = held.size();
  replace(std::move(held));
}

void InputField::write(std::string_view typed) {
  holdCaret();
  const std::string held = fitting(typed, room(letters(text)));
  std::string value = text;
  value.insert(caret_, held);
  caret_ += held.size();
  replace(std::move(value));
}

void InputField::focus(bool on) {
  if (on == focused() || (on && !interactable)) return;
  Ref<InputField>& focus = Game::current().pointer.focus;
  if (on) {
    if (focus) focus->focus(false);
    focus = *this;
    caret_ = text.size();
  } else {
    // The input method drops the word that it still works on. The player has read it here: it stays.
    Input& input = Game::current().input;
    const std::string composed = input.composition();
    input.compose("");
    write(composed);
    focus = {};
    done.run(text);
  }
}

void InputField::onFrame() {
  if (!focused()) return;
  const Input& input = Game::current().input;
  write(input.typed());
  if (input.pressed(InputKey::left)) caret_ -= letterBefore(text, caret_);
  if (input.pressed(InputKey::right)) caret_ += letterAfter(text, caret_);
  if (input.pressed(InputKey::home)) caret_ = 0;
  if (input.pressed(InputKey::end)) caret_ = text.size();
  if (input.pressed(InputKey::backspace) && caret_ > 0) {
    const size_t length = letterBefore(text, caret_);
    caret_ -= length;
    std::string value = text;
    replace(value.erase(caret_, length));
  }
  if (input.pressed(InputKey::del)) {
    std::string value = text;
    replace(value.erase(caret_, letterAfter(text, caret_)));
  }
  if (input.pressed(InputKey::enter) || input.pressed(InputKey::escape)) focus(false);
}

void InputField::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  Game& game = Game::current();
  drawFrame(canvas, "input", spot, Color().faded(opacity));
  const float height = size * pixels(object(), spot);
  Spot inner = spot;
  inner.size.x -= height;
  TextLook look{height, game.theme.color("text"), Align::start, Align::middle, false, true, {0, 0, 0, 0}};
  std::string shown = text;
  if (focused()) {
    holdCaret();
    shown.insert(caret_, game.input.composition());
    const std::string before = shown.substr(0, caret_ + game.input.composition().size());
    const float width = std::min(canvas.measure(before, look, 1e6f).x, inner.size.x);
    const Vec2 caret{inner.middle.x - inner.size.x / 2 + width + 2, spot.middle.y};
    game.display.typingPlace = {caret.x, spot.middle.y + spot.size.y / 2};
    if (game.now() / 30 % 2 == 0) canvas.fill({caret, {std::max(2.0f, height / 14), height * 1.1f}}, game.theme.color("gold"));
  }
  if (shown.empty()) {
    look.color = game.theme.color("text-off");
    shown = hint;
  }
  canvas.text(shown, look, inner, opacity);
}

// --- Scroll view --------------------------------------------------------------------------------------------------

namespace {
void farthestEdge(const ScrollView& view, const Object& object, Vec2 middle, Vec2 scale, float& farthest) {
  for (const auto& child : object.children()) {
    if (!child->shown() || child->destroyed()) continue;
    const Vec2 at = middle + child->place * scale, own = scale * child->scale;
    farthest = std::max(farthest, view.along(at) + std::abs(view.along(child->size * own)) / 2);
    if (!child->get<ScrollView>()) farthestEdge(view, *child, at, own, farthest);
  }
}
}  // namespace

float ScrollView::length() const {
  float farthest = 0;
  farthestEdge(*this, object(), {}, {1, 1}, farthest);
  return farthest - blank_;
}

float ScrollView::hidden() const { return std::max(0.0f, length() - std::abs(along(object().size))); }

// A text has a box for the longest that it can be; below its last line nobody needs to scroll.
float ScrollView::blankBelow(Canvas& canvas, const Spot& spot) const {
  const auto& children = object().children();
  const Ref<Text> text = children.size() == 1 ? children[0]->get<Text>() : nullptr;
  if (!text || text->down != Align::start) return 0;
  const float unit = pixels(object(), spot);
  const Vec2 box = text->object().size;
  const float lines = text->text.empty() ? 0 : canvas.measure(text->text, text->look(unit), box.x * unit).y / unit;
  return std::max(0.0f, box.y - lines);
}

float ScrollView::position() const { return 1 - ratio(scrolled_, hidden()); }
void ScrollView::setPosition(float position) { scroll(hidden() * (1 - position) - scrolled_); }

bool ScrollView::scroll(float units) {
  Ref<ScrollView>& gliding = Game::current().pointer.gliding;
  if (gliding.get() == this) gliding = {};
  const float before = std::exchange(scrolled_, scrolled_ + units);
  seen_ = Game::current().now();
  onFrame();
  return scrolled_ != before;
}

void ScrollView::reveal(const Object& inside) {
  const float at = along(object().toLocal(inside.worldPlace()));
  const float room = std::max(0.0f, (std::abs(along(object().size)) - std::abs(along(inside.size))) / 2);
  scroll(at - std::clamp(at, -room, room));
}

// Opened anew it begins at its top, and what it shows may have become shorter.
void ScrollView::onFrame() {
  const uint64_t now = Game::current().now(), before = std::exchange(seen_, now);
  scrolled_ = now > before + 1 ? 0 : std::clamp(scrolled_, 0.0f, hidden());
  const Vec2 half = object().size / 2;
  object().origin = sideways ? Vec2{-std::min(half.x, length() / 2) - scrolled_, 0} : Vec2{0, half.y + scrolled_};
}

void ScrollView::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  blank_ = blankBelow(canvas, spot);
  const float all = hidden();
  if (all <= 0) return;
  const float unit = themeUnit(), seen = std::abs(along(object().size)), length = std::abs(along(spot.size));
  const float mark = std::max(length * seen / (seen + all), 40 * unit), way = (length - mark) * (0.5f - position());
  Spot place = spot;
  place.size = sideways ? Vec2{mark, 8 * unit} : Vec2{8 * unit, mark};
  place.middle += sideways ? Vec2{way, spot.size.y / 2 + 12 * unit} : Vec2{spot.size.x / 2 + 12 * unit, way};
  drawFrame(canvas, "fill", place, Game::current().theme.color("gold-dark").faded(opacity));
}

// --- Bar ----------------------------------------------------------------------------------------------------------

void Bar::onDraw(Canvas& canvas, const Spot& spot, float opacity) {
  drawFrame(canvas, look, spot, Color().faded(opacity));
  const float part = value > 0 ? std::min(value, 1.0f) : 0;  // also for what is not a number
  const float edge = std::min(2 * themeUnit(), spot.size.y / 6);
  Spot fill = spot;
  fill.size = {(spot.size.x - 2 * edge) * part, spot.size.y - 2 * edge};
  fill.middle.x = spot.middle.x - spot.size.x / 2 + edge + fill.size.x / 2;
  if (fill.size.x >= 1) drawFrame(canvas, "fill", fill, color.faded(opacity));
}

COMPONENT(Text, text, size, label, color, across, down, wrap, shrink, outline, set)
COMPONENT(Image, picture, tint, whole)
COMPONENT(Frame, look, tint)
COMPONENT(Button, interactable, twice, look, label, press)
COMPONENT(Slider, lowest, highest, wholeNumbers, interactable, value_, setValue, step)
COMPONENT(InputField, text, hint, limit, size, interactable, setText)
COMPONENT(ScrollView, sideways, setPosition, toTop)
COMPONENT(Bar, value, color, look)
