#include "platform/sound/tones.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <stdexcept>

#include "platform/content.h"
#include "platform/log.h"
#include "platform/sound/room.h"
#include "platform/sound/score.h"

static_assert(Samples::rate == Tape::rate);

namespace {

double lengthOf(const Score& score, const Recipe& recipe) {
  return score.seconds + (recipe.room > 0 && !score.loops ? echoSeconds : 0);
}

}  // namespace

std::unordered_map<std::string, Recipe> readSoundTable() {
  std::unordered_map<std::string, Recipe> table;
  std::ifstream file(contentFile("data/sounds.tsv"));
  for (std::string line; std::getline(file, line);) {
    if (line.empty() || line[0] == '#' || line[0] == '@') continue;
    const std::vector<std::string_view> cells = partsOf(line, '\t');
    try {
      if (cells.size() != 4) throw std::runtime_error("a row has four cells");
      table[inSmallLetters(cells[0])] = {std::string(cells[3]), readNumber(cells[1]), readNumber(cells[2])};
    } catch (const std::runtime_error& fault) {
      diary::error("data/sounds.tsv, " + std::string(cells[0]) + ": " + fault.what());
    }
  }
  return table;
}

float secondsOf(const Recipe& recipe) { return static_cast<float>(lengthOf(readScore(recipe.notes), recipe)); }

Samples makeSamples(const Recipe& recipe) {
  const Score score = readScore(recipe.notes);
  Tape tape(lengthOf(score, recipe), score.loops);
  for (const Note& note : score.notes) play(note, tape);
  addRoom(tape, recipe.room);

  const float level = 32767 * recipe.loudness * evenLevel(tape);
  const size_t fade = score.loops ? 0 : std::min<size_t>(tape.size(), Tape::rate / 50);
  Samples samples;
  samples.values.resize(2 * tape.size());
  for (size_t i = 0; i < tape.size(); ++i) {
    const size_t left = tape.size() - i;
    const float end = left < fade ? static_cast<float>(left) / static_cast<float>(fade) : 1;
    const auto value = [&](float swing) {
      return static_cast<int16_t>(std::lround(std::clamp(swing * level * end, -32767.0f, 32767.0f)));
    };
    samples.values[2 * i] = value(tape.left[i]);
    samples.values[2 * i + 1] = value(tape.right[i]);
  }
  return samples;
}
