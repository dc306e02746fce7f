// What chapter 4 remembers of the places that can be visited again. Saves hold these numbers.
#pragma once

namespace story {

// The port of the mercenaries remembers the day on which it deals again, or that it never will.
inline constexpr int portClosed = 888;

// The mine of the refugees, once the player has been there.
struct Mine {
  enum State : int { destroyed = 10, hostile = 11, helped = 12, leftAlone = 13 };
};

}  // namespace story
