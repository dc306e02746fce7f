// What was found in a battle and what the enemy took, as the settlement lists it: each thing with its picture.
#pragma once

#include <string>

#include "platform/controls.h"

class Finds : public Component {
 public:
  // Below a heading, a line that begins with dashes, stand things with blanks between them. Any other line is shown as
  // it is.
  void show(const std::string& list);

  Ref<Object> line, thing;  // templates
};
