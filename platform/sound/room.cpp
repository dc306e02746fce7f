#include "platform/sound/room.h"

#include <algorithm>
#include <cmath>

void Loudness::hear(float left, float right) {
  if (heard_++ % part == 0) parts_.push_back(0);
  peak_ = std::max({peak_, std::abs(left), std::abs(right)});
  const float in = left + right;
  low_ += 0.014f * (in - low_);      // below 100 Hz
  middle_ += 0.2f * (in - middle_);  // below 1500 Hz
  const float heard = in - low_ + 0.6f * (in - middle_);
  parts_.back() += heard * heard;
}

float Loudness::evenLevel() const {
  constexpr float usual = 0.1f;    // the loudness that all sounds get
  constexpr float highest = 0.6f;  // of a single swing; 1 is the limit
  // 0.15 s are what counts of a sound, 3 s of a song.
  const size_t span = loops_ ? 120 : 6;
  float sum = 0, loudest = 0;
  for (size_t i = 0; i < parts_.size(); ++i) {
    sum += parts_[i];
    if (i >= span) sum -= parts_[i - span];
    loudest = std::max(loudest, sum);
  }
  const float loudness = std::sqrt(loudest / static_cast<float>(span * part)) / 2;
  return loudness > 1e-9f ? std::min(usual / loudness, highest / peak_) : 0;
}
