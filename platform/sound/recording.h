// Plays a recipe, any part of it first: nobody has to wait for the rest of a song.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "platform/sound/instruments.h"
#include "platform/sound/room.h"
#include "platform/sound/score.h"
#include "platform/sound/tones.h"

class Recording {
 public:
  // Throws a std::runtime_error that says which word cannot be read. Where the recipe does not tell how loud it is, all
  // of it is played here, to find out.
  explicit Recording(const Recipe& recipe);

  // How many samples each ear gets.
  size_t size() const { return tape_.size(); }
  // Writes those from one to another: left, right, left, right, ...
  void make(size_t from, size_t to, int16_t* samples);
  // How much it is raised to be as loud as all others.
  float level() const { return score_.level; }

 private:
  float measure();
  void playNotes(size_t from, size_t length);
  void enterRoom(size_t at);

  Score score_;  // its notes are those that did not begin yet
  struct Begun {
    size_t start, rings;  // its place on the tape, and how long it lasts
    Tone tone;
  };
  std::vector<Begun> begun_;
  Tape tape_;
  float loudness_, echo_;
  Room room_;
  size_t next_;  // where the room is
};
