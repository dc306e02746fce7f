// What recipes play on: instruments, and the tape that takes up their notes.
#pragma once

#include <cstddef>
#include <memory>
#include <string_view>

#include "platform/sound/stretch.h"

// Two channels on which notes are added up. What runs over the end of a loop goes on at its beginning.
struct Tape {
  static constexpr int rate = 44100;

  Tape(double seconds, bool loop) : left(static_cast<size_t>(seconds * rate)), right(left.size()), loops(loop) {}
  size_t size() const { return left.size(); }

  Stretch<float> left, right;
  bool loops;
};

struct Instrument;
const Instrument* findInstrument(std::string_view name);  // none for an unknown name

struct Note {
  // Struck instruments fade all the time, held ones only at the end.
  Note(const Instrument& instrument, float pitch, float seconds);

  const Instrument* instrument;
  float from, to;  // Hz: the pitch slides
  double at = 0;   // seconds from the beginning
  float rise, hold = 0, fall;
  float loud = 1;
  float side = 0;  // -1 left, 1 right
  float wobble;    // of the pitch, in semitones

  double end() const { return at + static_cast<double>(rise) + static_cast<double>(hold) + static_cast<double>(fall); }
};

// How long it sounds when a song holds a note for so long: struck instruments ring on, held ones die away.
float ringing(const Instrument& instrument, float pitch, float seconds);

// A note that sounds, as far as anybody wanted to hear it.
class Tone {
 public:
  explicit Tone(const Note& note);
  Tone(Tone&&) noexcept;
  Tone& operator=(Tone&&) noexcept;
  ~Tone();
  // Goes on until it has lasted so many samples, or a little longer. False when it has ended.
  bool play(size_t samples, Tape& tape);

 private:
  struct State;
  std::unique_ptr<State> state_;
};
