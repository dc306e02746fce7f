// What the player has to know about the save, shown over the game until it is answered.
#pragma once

#include <optional>
#include <string>

#include "platform/canvas.h"
#include "platform/input/input.h"
#include "platform/scene/theme.h"

class Notice {
 public:
  enum class Answer { goOn, leave };

  // With a choice, the player had better leave the game, but may go on.
  Notice(const Theme& theme, bool choice) : theme_(theme), choice_(choice) {}

  void draw(Canvas& canvas, const std::string& text) const;
  std::optional<Answer> answer(const Input& input, Vec2 screen) const;

 private:
  Spot button(Answer answer, Vec2 screen) const;

  const Theme& theme_;
  bool choice_;
};
