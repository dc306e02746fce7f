// Reads recipes: from the words of a designer to the notes of instruments.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "platform/sound/instruments.h"

struct Score {
  std::vector<Note> notes;
  double seconds = 0;  // without the echo
  bool loops = false;
  float level = 0;  // how much it has to be raised to be as loud as others; 0 when nobody knows yet
};

// Throws a std::runtime_error that names the word it cannot read. Where only its length is asked for, a loop of a song
// comes without its notes.
Score readScore(std::string_view recipe, bool onlyLength = false);

// --- Between the readers of sounds and of songs -------------------------------------------------------------------

// The words of a text, parted by blanks.
std::vector<std::string_view> wordsOf(std::string_view text);
// The parts of a text between two marks.
std::vector<std::string_view> partsOf(std::string_view text, char mark);
[[noreturn]] void unknownWord(std::string_view word, std::string_view expected);
float readNumber(std::string_view word);
// "A4", "C#5", "Eb3" or a number of Hz.
float readPitch(std::string_view word);
const Instrument& readInstrument(std::string_view word);
// The value of "name=value".
std::optional<float> readOption(std::string_view word, std::string_view name);

Score readSong(const std::vector<std::string_view>& parts, bool onlyLength);
