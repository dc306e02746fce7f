// What the player sees of the battlefield.
#pragma once

#include <vector>

#include "platform/component.h"
#include "platform/object.h"

// Follows its anchor, but does not look past the field's edges.
class FieldCamera : public Component {
 public:
  Ref<Object> anchor;
  // What lies over the field as long as nobody is chosen, and what may do so while the player aims.
  std::vector<Ref<Object>> controls, whileAiming;
  void onFrame() override;
  // Shows both armies whole and clear of every control where the screen is wide enough, and this place in any case. The
  // view rests unless another one hides fewer.
  void survey(Vec2 place);
  // Lets the player press these cells: the view rests unless one of them is below the screen or under a control.
  void uncover(const std::vector<Vec2>& cells);
  // Moves the anchor so that the player sees what lies that way.
  static void pan(Object& anchor, Vec2 way);
  // Puts a place in the middle of what the bars above and below leave free.
  static void centre(Object& anchor, Vec2 place);
  // Goes there, as far as it has to, unless it is in sight: the next press shall not miss because the ground has moved.
  static void lookAt(Object& anchor, Vec2 place);
};
