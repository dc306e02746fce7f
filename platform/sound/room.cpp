#include "platform/sound/room.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr float usual = 0.1f;    // the loudness that all sounds get
constexpr float highest = 0.6f;  // of a single swing; 1 is the limit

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

}  // namespace

void addRoom(Tape& tape, float share) {
  if (share <= 0) return;
  Side left(0), right(31);
  // A loop is full of its own echo from the start.
  const size_t size = tape.size();
  const size_t before = tape.loops ? std::min(size, static_cast<size_t>(2 * Tape::rate)) : 0;
  for (size_t i = size - before; i < size; ++i) {
    const float in = tape.left[i] + tape.right[i];
    left.pass(in);
    right.pass(in);
  }
  for (size_t i = 0; i < size; ++i) {
    const float in = tape.left[i] + tape.right[i];
    tape.left[i] += share * left.pass(in);
    tape.right[i] += share * right.pass(in);
  }
}

float evenLevel(const Tape& tape) {
  // Half a second is what counts of a sound, some seconds of a song.
  constexpr size_t part = Tape::rate / 40;
  const size_t span = tape.loops ? 120 : 6;
  std::vector<float> parts(tape.size() / part + 1);
  float low = 0, middle = 0, peak = 0;
  for (size_t i = 0; i < tape.size(); ++i) {
    peak = std::max({peak, std::abs(tape.left[i]), std::abs(tape.right[i])});
    const float in = tape.left[i] + tape.right[i];
    low += 0.014f * (in - low);      // below 100 Hz
    middle += 0.2f * (in - middle);  // below 1500 Hz
    const float heard = in - low + 0.6f * (in - middle);
    parts[i / part] += heard * heard;
  }
  float sum = 0, loudest = 0;
  for (size_t i = 0; i < parts.size(); ++i) {
    sum += parts[i];
    if (i >= span) sum -= parts[i - span];
    loudest = std::max(loudest, sum);
  }
  const float loudness = std::sqrt(loudest / static_cast<float>(span * part)) / 2;
  if (!(loudness > 1e-9f)) return 0;
  return std::min(usual / loudness, highest / peak);
}
