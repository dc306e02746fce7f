#include "platform/sound/recording.h"

#include <algorithm>
#include <cmath>

static_assert(Samples::rate == Tape::rate);

namespace {

double lengthOf(const Score& score, const Recipe& recipe) {
  return score.seconds + (recipe.room > 0 && !score.loops ? echoSeconds : 0);
}

}  // namespace

float secondsOf(const Recipe& recipe) { return static_cast<float>(lengthOf(readScore(recipe.notes, true), recipe)); }

Recording::Recording(const Recipe& recipe)
    : score_(readScore(recipe.notes)),
      tape_(std::max(lengthOf(score_, recipe), 0.001), score_.loops),
      loudness_(recipe.loudness),
      echo_(recipe.room),
      room_(echo_),
      next_(tape_.size()) {
  if (score_.level == 0) score_.level = measure();
}

float Recording::measure() {
  playNotes(0, size());
  enterRoom(0);
  next_ = size();
  Loudness loudness(tape_.loops);
  for (size_t i = 0; i < size(); ++i) {
    float left = tape_.left[i], right = tape_.right[i];
    if (echo_ > 0) room_.pass(left, right);
    loudness.hear(left, right);
  }
  return loudness.evenLevel();
}

void Recording::make(size_t from, size_t to, int16_t* samples) {
  if (from != next_) enterRoom(from);
  playNotes(from, to - from);
  next_ = to;

  const float level = 32767 * loudness_ * score_.level;
  const size_t fade = score_.loops ? 0 : std::min<size_t>(size(), Tape::rate / 50);
  for (size_t i = from; i < to; ++i) {
    float left = tape_.left[i], right = tape_.right[i];
    if (echo_ > 0) room_.pass(left, right);
    const size_t rest = size() - i;
    const float end = rest < fade ? static_cast<float>(rest) / static_cast<float>(fade) : 1;
    for (const float swing : {left, right}) {
      *samples++ = static_cast<int16_t>(std::lround(std::clamp(swing * level * end, -32767.0f, 32767.0f)));
    }
  }
}

// Whatever sounds there is on the tape afterwards, at least to the end of that span.
void Recording::playNotes(size_t from, size_t length) {
  std::erase_if(score_.notes, [&](const Note& note) {
    const size_t start = static_cast<size_t>(note.at * Tape::rate) % size();
    const auto rings = static_cast<size_t>((note.end() - note.at) * Tape::rate) + 1;
    // Around the loop: whether it begins there, or rings yet.
    if ((start + size() - from) % size() >= length && (from + size() - start) % size() >= rings) return false;
    begun_.push_back({start, rings, Tone(note)});
    return true;
  });
  std::erase_if(begun_, [&](Begun& note) {
    // In a short loop it may be heard there twice.
    const bool twice = note.rings + length >= size();
    const size_t untilEnd = (from + length + size() - note.start - 1) % size() + 1;
    return !note.tone.play(twice ? note.rings : untilEnd, tape_);
  });
}

// The room is full of the echo of the last second, a loop's also at its start. Of what was before, hardly any is left.
void Recording::enterRoom(size_t at) {
  room_ = Room(echo_);
  if (echo_ <= 0) return;
  const size_t before = std::min<size_t>(score_.loops ? size() : at, Tape::rate);
  const size_t start = (at + size() - before) % size();
  playNotes(start, before);
  for (size_t i = 0; i < before; ++i) {
    float left = tape_.left[(start + i) % size()], right = tape_.right[(start + i) % size()];
    room_.pass(left, right);
  }
}

Samples makeSamples(const Recipe& recipe) {
  Recording recording(recipe);
  Samples samples;
  samples.values.resize(2 * recording.size());
  recording.make(0, recording.size(), samples.values.data());
  return samples;
}
