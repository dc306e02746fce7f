// Makes sounds and music from recipes: what a row of data/sounds.tsv says becomes samples here. The table explains its
// words.
#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

struct Recipe {
  std::string notes;
  float loudness = 1;  // against all other sounds
  float room = 0;      // how much of an echo, 0 to 1
};

struct Samples {
  static constexpr int rate = 44100;
  std::vector<int16_t> values;  // left, right, left, right, ...
};

// The rows of data/sounds.tsv, by their tags. A faulty one is logged and left out.
std::unordered_map<std::string, Recipe> readSoundTable();

// How long it plays, without making it. Both throw a std::runtime_error that says which word cannot be read.
float secondsOf(const Recipe& recipe);
// The same recipe always gives the same samples. A loop ends where it begins.
Samples makeSamples(const Recipe& recipe);
