// What the game wishes of the window: read by the window once a frame, plain values without one.
#pragma once

#include "platform/geometry.h"
#include "platform/pictures/pictures.h"

struct Display {
  bool fullScreen = false;
  Vec2 windowSize;             // when it is not full screen; none: as large as there is room
  int frameRate = 60;
  bool quit = false;           // leave the game at the end of this frame
  bool typing = false;         // an input field is open: the system's input method and keyboard are needed
  Vec2 typingPlace;            // where the text is typed, in pixels, for the input method's list
  bool touchesAsMouse = true;
  Picture cursor;              // instead of the system's; its upper left corner points
};
