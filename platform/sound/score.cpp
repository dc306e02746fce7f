#include "platform/sound/score.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

#include "platform/numbers.h"
#include "platform/random.h"

std::vector<std::string_view> partsOf(std::string_view text, char mark) {
  std::vector<std::string_view> parts;
  for (size_t end = 0; end != std::string_view::npos;) {
    end = text.find(mark);
    parts.push_back(text.substr(0, end));
    if (end != std::string_view::npos) text.remove_prefix(end + 1);
  }
  return parts;
}

std::vector<std::string_view> wordsOf(std::string_view text) {
  std::vector<std::string_view> words = partsOf(text, ' ');
  std::erase(words, std::string_view());
  return words;
}

void unknownWord(std::string_view word, std::string_view expected) {
  throw std::runtime_error("\"" + std::string(word) + "\" is no " + std::string(expected));
}

float readNumber(std::string_view word) {
  const auto value = numberIn<float>(word);
  if (!value || !std::isfinite(*value)) unknownWord(word, "number");
  return *value;
}

float readPitch(std::string_view word) {
  float pitch = 0;
  if (!word.empty() && word[0] >= 'A' && word[0] <= 'G') {
    constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};  // of A to G above C
    int step = steps[word[0] - 'A'];
    std::string_view rest = word.substr(1);
    if (rest.starts_with('#') || rest.starts_with('b')) {
      step += rest[0] == '#' ? 1 : -1;
      rest.remove_prefix(1);
    }
    pitch = 440 * std::exp2((static_cast<float>(step) - 9) / 12 + readNumber(rest) - 4);
  } else {
    pitch = readNumber(word);
  }
  if (pitch < 20 || pitch > 16000) unknownWord(word, "pitch that can be heard");
  return pitch;
}

const Instrument& readInstrument(std::string_view word) {
  const Instrument* found = findInstrument(word);
  if (!found) unknownWord(word, "instrument");
  return *found;
}

std::optional<float> readOption(std::string_view word, std::string_view name) {
  if (!word.starts_with(name) || word.substr(name.size(), 1) != "=") return std::nullopt;
  return readNumber(word.substr(name.size() + 1));
}

namespace {

// "chime E6>A6 0.4 at=0.1 vol=0.5 times=3 every=0.1"
void readLayer(std::string_view text, Random& chance, std::vector<Note>& notes) {
  const std::vector<std::string_view> words = wordsOf(text);
  if (words.size() < 3) unknownWord(text, "sound: write an instrument, its pitch and how many seconds it lasts");
  const std::vector<std::string_view> pitches = partsOf(words[1], '>');
  const float seconds = readNumber(words[2]);
  if (seconds <= 0 || seconds > 30) unknownWord(words[2], "length from 0 to 30 seconds");

  Note note(readInstrument(words[0]), readPitch(pitches.front()), seconds);
  note.to = readPitch(pitches.back());
  float times = 1, every = 0.1f, vary = 0;
  for (size_t i = 3; i < words.size(); ++i) {
    if (const auto at = readOption(words[i], "at")) {
      note.at = std::max(0.0f, *at);
    } else if (const auto loud = readOption(words[i], "vol")) {
      note.loud = std::clamp(*loud, 0.0f, 10.0f);
    } else if (const auto rise = readOption(words[i], "rise")) {
      note.rise = std::clamp(*rise, 0.0f, seconds * 0.95f);
    } else if (const auto hold = readOption(words[i], "hold")) {
      note.hold = std::clamp(*hold, 0.0f, (seconds - note.rise) * 0.95f);
    } else if (const auto side = readOption(words[i], "side")) {
      note.side = std::clamp(*side, -1.0f, 1.0f);
    } else if (const auto wobble = readOption(words[i], "wobble")) {
      note.wobble = std::clamp(*wobble, 0.0f, 12.0f);
    } else if (const auto count = readOption(words[i], "times")) {
      times = std::clamp(*count, 1.0f, 1000.0f);
    } else if (const auto pause = readOption(words[i], "every")) {
      every = std::clamp(*pause, 0.001f, 30.0f);
    } else if (const auto range = readOption(words[i], "vary")) {
      vary = std::clamp(*range, 0.0f, 1.0f);
    } else {
      unknownWord(words[i], "word that a sound knows");
    }
  }
  note.fall = std::max(0.005f, seconds - note.rise - note.hold);

  const double begin = note.at;
  const float loud = note.loud, from = note.from, to = note.to;
  for (int i = 0; i < static_cast<int>(times); ++i) {
    note.at = std::max(
        0.0, begin + static_cast<double>(every * (static_cast<float>(i) + vary * chance.between(-0.5f, 0.5f))));
    if (i > 0 && vary > 0) {
      note.loud = loud * (1 - vary * chance.between(0.0f, 0.8f));
      const float other = std::exp2(vary * chance.between(-0.4f, 0.4f));
      note.from = from * other;
      note.to = to * other;
      note.side = vary * chance.between(-0.6f, 0.6f);
    }
    notes.push_back(note);
  }
}

}  // namespace

Score readScore(std::string_view recipe, bool onlyLength) {
  const std::vector<std::string_view> parts = partsOf(recipe, ';');
  const std::vector<std::string_view> head = wordsOf(parts.front());
  if (!head.empty() && head[0] == "song") return readSong(parts, onlyLength);

  Score score;
  score.loops = head.size() == 2 && head[0] == "loop";
  Random chance;
  for (size_t i = score.loops ? 1 : 0; i < parts.size(); ++i) readLayer(parts[i], chance, score.notes);
  for (const Note& note : score.notes) score.seconds = std::max(score.seconds, note.end());
  if (score.loops) score.seconds = std::clamp(static_cast<double>(readNumber(head[1])), 0.5, 60.0);
  return score;
}
