#include "platform/sdl/notice.h"

#include <cmath>

#include "platform/camera.h"

namespace {
constexpr Vec2 box{1100, 520}, buttonSize{320, 96};
}  // namespace

Spot Notice::button(Answer answer, Vec2 screen) const {
  const float unit = pageHeight(screen) / Theme::height;
  const float aside = !choice_ ? 0 : answer == Answer::goOn ? -200.0f : 200.0f;
  return {screen / 2 + Vec2{aside, box.y / 2 - 90} * unit, buttonSize * unit};
}

void Notice::draw(Canvas& canvas, const std::string& text) const {
  const Vec2 screen = canvas.size();
  const float unit = pageHeight(screen) / Theme::height;
  canvas.fill({screen / 2, screen}, theme_.color("night").faded(0.6f));
  canvas.frame(theme_.frame("panel"), {screen / 2, box * unit}, {}, unit);
  TextLook look;
  look.color = theme_.color("text");
  look.size = theme_.type("body") * unit;
  canvas.text(text, look, {screen / 2 - Vec2{0, 70} * unit, (box - Vec2{120, 240}) * unit}, 1);
  look.size = theme_.type("button") * unit;
  const auto drawButton = [&](Answer answer, const char* frame, const char* label) {
    const Spot spot = button(answer, screen);
    canvas.frame(theme_.frame(frame), spot, {}, unit);
    canvas.text(label, look, spot, 1);
  };
  drawButton(Answer::goOn, choice_ ? "button" : "main", choice_ ? "继续游戏" : "知道了");
  if (choice_) drawButton(Answer::leave, "main", "退出游戏");
}

std::optional<Notice::Answer> Notice::answer(const Input& input, Vec2 screen) const {
  const auto pressed = [&](Answer answer) {
    const Spot spot = button(answer, screen);
    const auto within = [&spot](Vec2 place) {
      const Vec2 way = place - spot.middle;
      return std::abs(way.x) <= spot.size.x / 2 && std::abs(way.y) <= spot.size.y / 2;
    };
    return input.released() && within(input.pressedAt()) && within(input.pointer());
  };
  if (pressed(Answer::goOn)) return Answer::goOn;
  if (choice_ && pressed(Answer::leave)) return Answer::leave;
  if (input.pressed(InputKey::enter) || input.pressed(InputKey::space)) return choice_ ? Answer::leave : Answer::goOn;
  return std::nullopt;
}
