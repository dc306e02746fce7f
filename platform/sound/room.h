// The end of each recording: an echo, and the right loudness.
#pragma once

#include <array>
#include <cstddef>
#include <vector>

#include "platform/sound/instruments.h"

constexpr double echoSeconds = 1.1;

// Adds what comes back from the walls: a share of 0 to 1.
class Room {
 public:
  explicit Room(float share) : share_(share) {}
  void pass(float& left, float& right) {
    const float in = left + right;
    left += share_ * left_.pass(in);
    right += share_ * right_.pass(in);
  }

 private:
  // A way around the room: what comes back is softer and duller.
  class Wall {
   public:
    Wall(size_t length, float back) : line_(length), back_(back) {}
    float pass(float in) {
      const float out = line_[at_];
      dull_ += 0.55f * (out - dull_);
      line_[at_] = in + back_ * dull_;
      if (++at_ == line_.size()) at_ = 0;
      return out;
    }

   private:
    std::vector<float> line_;
    float back_, dull_ = 0;
    size_t at_ = 0;
  };

  // Scatters what comes back, without a colour of its own.
  class Corner {
   public:
    explicit Corner(size_t length) : line_(length) {}
    float pass(float in) {
      const float late = line_[at_];
      const float out = late - 0.5f * in;
      line_[at_] = in + 0.5f * out;
      if (++at_ == line_.size()) at_ = 0;
      return out;
    }

   private:
    std::vector<float> line_;
    size_t at_ = 0;
  };

  struct Side {
    explicit Side(size_t wider)
        : walls{Wall(1229 + wider, 0.80f), Wall(1433 + wider, 0.78f), Wall(1601 + wider, 0.76f),
                Wall(1867 + wider, 0.74f)},
          corners{Corner(229 + wider), Corner(563 + wider)} {}
    float pass(float in) {
      float out = 0;
      for (Wall& wall : walls) out += wall.pass(in);
      for (Corner& corner : corners) out = corner.pass(out);
      return out * 0.35f;
    }
    std::array<Wall, 4> walls;
    std::array<Corner, 2> corners;
  };

  float share_;
  Side left_{0}, right_{31};
};

// How much a sound has to be raised to be as loud as all others, as ears hear it: high sounds count more than low ones,
// short ones less than long ones. Nothing comes near the limit.
class Loudness {
 public:
  explicit Loudness(bool loops) : loops_(loops) {}
  void hear(float left, float right);
  float evenLevel() const;

 private:
  static constexpr size_t part = Tape::rate / 40;
  bool loops_;
  std::vector<float> parts_;
  size_t heard_ = 0;
  float low_ = 0, middle_ = 0, peak_ = 0;
};
